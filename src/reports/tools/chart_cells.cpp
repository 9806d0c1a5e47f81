#include "reports/tools/chart_cells.h"

#include "platform/chart/chart_drawing.h"
#include "platform/grid/grid_document.h"

void placeChart(GridDocument& grid, int column, int row, const ChartDocument& chart)
{
    constexpr double finer = 4;
    const QRect cells = grid.span(column, row);
    QSize size(-1, -1); // a line of one pixel between two cells
    for (int col = cells.left(); col <= cells.right(); ++col)
        size.rwidth() += grid.colWidth(col) + 1;
    for (int line = cells.top(); line <= cells.bottom(); ++line)
        size.rheight() += grid.rowHeight(line) + 1;
    grid.setPicture(column, row, chartImage(chart, size, finer), PicturePlace::Fill);
}
