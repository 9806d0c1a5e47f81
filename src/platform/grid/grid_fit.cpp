#include "platform/grid/grid_fit.h"

#include "platform/grid/cell_painter.h"

#include <algorithm>

namespace {

constexpr int WidestColumn = 600;
constexpr int NarrowestColumn = 24;

int shownColumns(const GridDocument& grid, const QRect& span)
{
    int count = 0;
    for (int col = span.left(); col <= span.right(); ++col)
        count += grid.isColShown(col);
    return count;
}

void fitColumn(GridDocument& grid, int col, const CellPainter& painter)
{
    int width = 0;
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (!grid.isRowShown(row) || shownColumns(grid, grid.span(col, row)) > 1)
            continue;
        width = std::max(width, painter.contentSize(grid, col, row, grid.colWidth(col)).width());
    }
    grid.setColWidth(col, std::clamp(width + 3, NarrowestColumn, WidestColumn));
}

} // namespace

void fitColumn(GridDocument& grid, int col, const QFont& font)
{
    if (grid.isColShown(col))
        fitColumn(grid, col, CellPainter(font));
}

void fitRows(GridDocument& grid, int first, int last, const QFont& font)
{
    const GridDocument::Batch batch(grid);
    const CellPainter painter(font);
    for (int row = first; row <= last; ++row) {
        if (!grid.isRowShown(row))
            continue;
        int height = grid.defaultRowHeight();
        for (int col = 0; col < grid.colCount(); ++col) {
            const QRect span = grid.span(col, row);
            if (!grid.isColShown(col) || span.height() > 1)
                continue;
            int width = 0;
            for (int member = span.left(); member <= span.right(); ++member)
                width += grid.colWidth(member);
            height = std::max(height, painter.contentSize(grid, col, row, width).height());
        }
        if (height != grid.rowHeight(row))
            grid.setRowHeight(row, height);
    }
}

void autoSizeGrid(GridDocument& grid, const QFont& font)
{
    const GridDocument::Batch batch(grid);
    const CellPainter painter(font);
    for (int col = 0; col < grid.colCount(); ++col) {
        const bool visible = grid.isColVisible(col);
        if (visible && !grid.isColShown(col)) {
            grid.setColWidth(col, 0);
            continue;
        }
        fitColumn(grid, col, painter);
        grid.setColVisible(col, visible);
    }
    for (int row = grid.fixedRows() + 1; row < grid.rowCount(); ++row) {
        if (grid.isRowShown(row))
            grid.setRowHeight(row, grid.defaultRowHeight());
    }
}
