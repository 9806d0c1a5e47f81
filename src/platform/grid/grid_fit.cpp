#include "platform/grid/grid_fit.h"

#include "platform/grid/cell_painter.h"
#include "platform/grid/grid_geometry.h"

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

bool isLastShownRow(const GridDocument& grid, const QRect& span, int row)
{
    for (int below = row + 1; below <= span.bottom(); ++below) {
        if (grid.isRowShown(below))
            return false;
    }
    return true;
}

// What a cell needs of this row, beside the rows above it that it shares.
int heightNeeded(const GridDocument& grid, const QRect& span, int row, const CellPainter& painter)
{
    int width = 0;
    for (int col = span.left(); col <= span.right(); ++col)
        width += grid.colWidth(col);
    int height = painter.contentSize(grid, span.left(), span.top(), width).height();
    for (int above = span.top(); above < row; ++above) {
        if (const int own = grid.rowHeight(above); own > 0)
            height -= own + GridGeometry::Line;
    }
    return height;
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
            if (shownColumns(grid, span) > 0 && isLastShownRow(grid, span, row))
                height = std::max(height, heightNeeded(grid, span, row, painter));
            col = span.right();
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
