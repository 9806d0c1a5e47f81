/*
 * Treats rows as a tree that is kept only as a level per row, where children follow their parent
 * with a higher level. openRow() inserts children below a row and closeRow() removes everything
 * beneath it; both then let setOpen() update the row's flag and its plus or minus marks.
 */
#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"

RowData GridDocument::rowData(int row) const
{
    if (row < 0 || row >= rowCount() || !d->rows[row] || !d->rows[row]->data)
        return {};
    return *d->rows[row]->data;
}

void GridDocument::setRowData(int row, const RowData& data)
{
    if (row >= 0 && row < rowCount())
        d->writeRow(row).data = std::make_shared<const RowData>(data);
}

ColumnData GridDocument::colData(int col) const
{
    return col >= 0 && col < colCount() ? d->cols[col].data : ColumnData();
}

void GridDocument::setColData(int col, const ColumnData& data)
{
    if (col >= 0 && col < colCount())
        d->cols[col].data = data;
}

int GridDocument::rowLevel(int row) const
{
    return row >= 0 && row < rowCount() && d->rows[row] && d->rows[row]->data ? d->rows[row]->data->level : 0;
}

// The parent is the nearest row above with a lower level: with levels 0, 1, 2, 2, row 3 has parent
// 1. A row of level 0 has none and gives -1.
int GridDocument::parentRow(int row) const
{
    const int level = rowLevel(row);
    while (level > 0 && --row >= 0) {
        if (rowLevel(row) < level)
            return row;
    }
    return -1;
}

// Returns the row itself when nothing deeper follows, which makes the count in closeRow() zero.
int GridDocument::lastChildRow(int row) const
{
    const int level = rowLevel(row);
    while (row + 1 < rowCount() && rowLevel(row + 1) > level)
        ++row;
    return row;
}

int GridDocument::openRow(int row, int count)
{
    if (row < 0 || row >= rowCount())
        return -1;
    const Batch batch(*this);
    insertApart(row + 1, count);
    RowData child;
    child.level = rowLevel(row) + 1;
    for (int i = 1; i <= count; ++i)
        setRowData(row + i, child);
    setOpen(row, true);
    return row + 1;
}

void GridDocument::closeRow(int row)
{
    if (row < 0 || row >= rowCount())
        return;
    const Batch batch(*this);
    removeRows(row + 1, lastChildRow(row) - row);
    setOpen(row, false);
}

void GridDocument::setOpen(int row, bool open)
{
    RowData data = rowData(row);
    data.open = open;
    setRowData(row, data);
    const CellMark before = open ? CellMark::Plus : CellMark::Minus;
    for (int col = 0; col < colCount(); ++col) {
        // Cells with another mark or none keep what they have.
        if (mark(col, row) == before)
            setMark(col, row, open ? CellMark::Minus : CellMark::Plus);
    }
}
