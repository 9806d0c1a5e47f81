/*
 * Keeps and combines the formats of a grid. The look of a cell comes from three layers, the grid,
 * its column and the cell itself, where a later one wins in the fields it sets. Cells hold only an
 * id into a shared table of formats, with 0 for none of their own. The setters change one layer
 * each, and setting a column also clears the same fields, except the alignment, from its cells.
 */
#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"

namespace {

void overlay(CellStyle& style, const CellFormat& format)
{
    // Only fields that are set are copied; an unset one lets the layer below show through.
    const auto take = [](auto& field, const auto& value) {
        if (value)
            field = *value;
    };
    take(style.fontName, format.fontName);
    take(style.fontSize, format.fontSize);
    take(style.bold, format.bold);
    take(style.italic, format.italic);
    take(style.underline, format.underline);
    take(style.colour, format.colour);
    take(style.background, format.background);
    take(style.wrap, format.wrap);
    take(style.readOnly, format.readOnly);
    take(style.borderColour, format.borderColour);
    take(style.borderWidth, format.borderWidth);
    if (format.align) {
        // Each direction is taken on its own: AlignRight laid over left and centred vertically
        // gives right and still centred vertically.
        for (const Qt::Alignment part : {Qt::AlignHorizontal_Mask, Qt::AlignVertical_Mask}) {
            if (*format.align & part)
                style.align = (style.align & ~part) | (*format.align & part);
        }
    }
}

// The fields of `format` that `change` does not set; the alignment stays in any case.
CellFormat without(CellFormat format, const CellFormat& change)
{
    const auto drop = [](auto& field, const auto& value) {
        if (value)
            field.reset();
    };
    drop(format.fontName, change.fontName);
    drop(format.fontSize, change.fontSize);
    drop(format.bold, change.bold);
    drop(format.italic, change.italic);
    drop(format.underline, change.underline);
    drop(format.colour, change.colour);
    drop(format.background, change.background);
    drop(format.wrap, change.wrap);
    drop(format.readOnly, change.readOnly);
    drop(format.borderColour, change.borderColour);
    drop(format.borderWidth, change.borderWidth);
    return format;
}

} // namespace

// Outside the grid this is the format of the grid alone. A merged cell takes the column format of
// its leftmost column, whichever of its columns is asked for.
CellStyle GridDocument::style(int col, int row) const
{
    CellStyle style;
    overlay(style, d->gridFormat);
    if (!contains(col, row))
        return style;
    overlay(style, d->cols[span(col, row).left()].format);
    if (const GridCell* cell = d->cell(col, row); cell && cell->format)
        overlay(style, d->formats.at(cell->format));
    return style;
}

// Gives only what the cell sets itself; style() has the outcome of all layers.
CellFormat GridDocument::format(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell ? d->formats.at(cell->format) : CellFormat();
}

CellFormat GridDocument::columnFormat(int col) const
{
    return col >= 0 && col < colCount() ? d->cols[col].format : CellFormat();
}

void GridDocument::setFormat(int col, int row, const CellFormat& format)
{
    if (!contains(col, row))
        return;
    GridCell& cell = d->writeCell(col, row);
    cell.format = d->formats.changed(cell.format, format);
    cellChanged(col, row);
}

void GridDocument::setFormat(const QRect& cells, const CellFormat& format)
{
    const Batch batch(*this);
    // Cells outside the grid are dropped here. If nothing is left, the rectangle is empty and the
    // loops do not run.
    const QRect inside = cells & QRect(0, 0, colCount(), rowCount());
    for (int row = inside.top(); row <= inside.bottom(); ++row) {
        for (int col = inside.left(); col <= inside.right(); ++col)
            setFormat(col, row, format);
    }
}

void GridDocument::setColumnFormat(int col, const CellFormat& format)
{
    if (col < 0 || col >= colCount())
        return;
    // The cells' own formats lie above the column's and would hide the change, so the fields set
    // here are taken out of them below. A cell that is italic and not bold stays italic when the
    // column becomes bold, but no longer says anything about bold.
    GridFormats::apply(d->cols[col].format, format);
    // The index is the old id and the value the new one, with UINT_MAX for not yet worked out. If
    // 500 cells share format 3, its fields are stripped and added once.
    std::vector<quint32> stripped; // by the old format
    for (int row = 0; row < rowCount(); ++row) {
        const GridCell* cell = std::as_const(d)->ownCell(col, row);
        if (!cell || !cell->format)
            continue;
        if (cell->format >= stripped.size())
            stripped.resize(cell->format + 1, UINT_MAX);
        // Taken after the resize, which may move the elements, and used only for this row.
        quint32& id = stripped[cell->format];
        if (id == UINT_MAX)
            id = d->formats.add(without(d->formats.at(cell->format), format));
        // Cells whose format had none of these fields keep their id and are not written.
        if (id != cell->format)
            d->writeOwnCell(col, row).format = id;
    }
    changed({col, 0, 1, rowCount()});
}

void GridDocument::setRowFormat(int row, const CellFormat& format)
{
    // Rows have no layer of their own: the format goes into each cell. A row outside the grid
    // changes nothing.
    setFormat({0, row, colCount(), 1}, format);
}

void GridDocument::setGridFormat(const CellFormat& format)
{
    // This is the lowest layer, so columns and cells that set the same field keep theirs.
    GridFormats::apply(d->gridFormat, format);
    layoutChanged();
}

void GridDocument::changeColours(const std::function<QColor(const QColor&)>& change)
{
    // Together these are the three places that style() reads. The cells themselves need no change,
    // since they refer to the table by id. The colours of look() stay.
    d->formats.changeColours(change);
    GridFormats::changeColours(d->gridFormat, change);
    for (GridColumn& column : d->cols)
        GridFormats::changeColours(column.format, change);
    changed({0, 0, colCount(), rowCount()});
}

GridLook GridDocument::look() const
{
    return d->look;
}

void GridDocument::setLook(const GridLook& look)
{
    d->look = look;
    changed({});
}
