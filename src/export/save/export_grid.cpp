#include "export/save/export_grid.h"

#include "platform/grid/grid_fit.h"
#include "platform/grid/grid_scheme.h"
#include "reports/tools/column_widths.h"

namespace {

bool reads(const GridDocument& grid, int col, int row, const char* text)
{
    return !grid.isFigure(col, row) &&
           grid.text(col, row).compare(QLatin1String(text), Qt::CaseInsensitive) == 0;
}

bool isButtonRow(const GridDocument& grid, int row)
{
    if (reads(grid, 0, row, "SORT"))
        return true;
    for (int col = 1; col < grid.colCount(); ++col) {
        if (reads(grid, col, row, "NOTES +"))
            return true;
    }
    return false;
}

// What is there to click on, not to read.
void hideButtonRows(GridDocument& grid)
{
    for (int row = std::max(grid.fixedRows() - 1, 0); row < grid.rowCount(); ++row) {
        if (isButtonRow(grid, row))
            grid.setRowHeight(row, 0);
    }
}

QList<int> linesOf(int count, const std::function<bool(int)>& isShown)
{
    QList<int> lines;
    for (int line = 0; line < count; ++line) {
        if (isShown(line))
            lines << line;
    }
    return lines;
}

void removeHidden(GridDocument& grid)
{
    const GridDocument whole = grid;
    const QList<int> cols = linesOf(grid.colCount(), [&](int col) { return whole.isColShown(col); });
    const QList<int> rows = linesOf(grid.rowCount(), [&](int row) { return whole.isRowShown(row); });
    for (int row = grid.rowCount() - 1; row >= 0; --row) {
        if (!grid.isRowShown(row))
            grid.removeRows(row);
    }
    for (int col = grid.colCount() - 1; col >= 0; --col) {
        if (!grid.isColShown(col))
            grid.removeCols(col);
    }
    // A formula that counts on what is gone leaves its result.
    for (int row = 0; row < rows.size(); ++row) {
        for (int col = 0; col < cols.size(); ++col) {
            const int wholeCol = cols.at(col), wholeRow = rows.at(row);
            if (grid.formula(col, row).isEmpty() || grid.text(col, row) == whole.text(wholeCol, wholeRow))
                continue;
            if (const std::optional<double> result = whole.number(wholeCol, wholeRow))
                grid.setNumber(col, row, *result, *whole.numberPattern(wholeCol, wholeRow));
            else
                grid.setText(col, row, whole.text(wholeCol, wholeRow));
        }
    }
}

// Letters are higher in a file: a text that just fits into its merged rows needs more room.
void growMergedRows(GridDocument& grid)
{
    QFont font = GridScheme::standardFont();
    font.setPixelSize(15);
    for (int row = 0; row < grid.rowCount(); ++row) {
        const int height = grid.rowHeight(row);
        if (height <= grid.defaultRowHeight() || !grid.isJoinedToRowAbove(row))
            continue;
        fitRows(grid, row, row, font);
        grid.setRowHeight(row, std::max(height, grid.rowHeight(row)));
    }
}

} // namespace

void prepareForPaper(GridDocument& grid, const QFont& font)
{
    const GridDocument::Batch batch(grid);
    hideButtonRows(grid);
    for (int col = 0; col < grid.colCount(); ++col) {
        for (int row = 0; row < grid.rowCount(); ++row) {
            if (grid.mark(col, row) != CellMark::None)
                grid.setMark(col, row, CellMark::None);
        }
        if (!grid.look().isPlaced)
            fitColumn(grid, col, font);
    }
    if (!grid.look().isPlaced)
        fitMergedTexts(grid, font);
}

GridDocument exportGrid(const Printable& item)
{
    GridDocument grid = *std::get<const GridDocument*>(item.content);
    const GridDocument::Batch batch(grid);
    GridLook look = grid.look();
    look.isPlaced = look.isPlaced && item.place.isEmpty();
    grid.setLook(look);
    hideButtonRows(grid);
    removeHidden(grid);
    QFont font = GridScheme::standardFont();
    font.setPixelSize(14);
    prepareForPaper(grid, font);
    if (!look.isPlaced)
        fitRows(grid, 0, grid.rowCount() - 1, GridScheme::standardFont());
    else
        growMergedRows(grid);
    return grid;
}
