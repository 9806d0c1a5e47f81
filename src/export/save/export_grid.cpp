#include "export/save/export_grid.h"

#include "platform/grid/cell_painter.h"
#include "platform/grid/grid_scheme.h"

void prepareForPaper(GridDocument& grid, const QFont& font)
{
    const GridDocument::Batch batch(grid);
    for (int col = 0; col < grid.colCount(); ++col) {
        for (int row = 0; row < grid.rowCount(); ++row) {
            if (grid.mark(col, row) != CellMark::None)
                grid.setMark(col, row, CellMark::None);
        }
        if (!grid.look().isPlaced)
            fitColumn(grid, col, font);
    }
}

namespace {

bool reads(const GridDocument& grid, int col, int row, const char* text)
{
    return !grid.isFigure(col, row) &&
           grid.text(col, row).compare(QLatin1String(text), Qt::CaseInsensitive) == 0;
}

// Something to click on, not to read.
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

} // namespace

GridDocument exportGrid(const Printable& item)
{
    GridDocument grid = *std::get<const GridDocument*>(item.content);
    const GridDocument::Batch batch(grid);
    GridLook look = grid.look();
    look.isPlaced = look.isPlaced && item.place.isEmpty();
    grid.setLook(look);
    const int lastHeading = grid.fixedRows() - 1;
    for (int row = grid.rowCount() - 1; row >= 0; --row) {
        if (!grid.isRowShown(row) || (row >= lastHeading && isButtonRow(grid, row)))
            grid.removeRows(row);
    }
    for (int col = grid.colCount() - 1; col >= 0; --col) {
        if (!grid.isColShown(col))
            grid.removeCols(col);
    }
    QFont font = GridScheme::standardFont();
    font.setPixelSize(14);
    prepareForPaper(grid, font);
    if (!look.isPlaced)
        fitRows(grid, 0, grid.rowCount() - 1, GridScheme::standardFont());
    return grid;
}
