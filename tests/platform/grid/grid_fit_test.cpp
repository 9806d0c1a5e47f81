#include "platform/grid/cell_painter.h"
#include "platform/grid/grid_fit.h"

#include <gtest/gtest.h>

TEST(GridFit, HiddenStaysHiddenAndHeadingsOverOneShownColumnCount)
{
    GridDocument grid(5, 4);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"a key that nobody sees", "Year ended March 2009", "", "1"});
    grid.merge(1, 0, 2, 0);
    grid.setColWidth(0, 4);
    grid.setColWidth(1, 0);
    grid.setColVisible(3, false);
    grid.setRowTexts(2, {"", "", "", "a longer text than any column is wide at first"});
    grid.setRowHeight(2, 36);
    grid.setRowHeight(3, 3);
    autoSizeGrid(grid);
    EXPECT_EQ(grid.colWidth(0), 0);
    EXPECT_EQ(grid.colWidth(1), 0);
    EXPECT_GT(grid.colWidth(2), 100);
    EXPECT_EQ(grid.colWidth(3), 0);
    EXPECT_EQ(grid.rowHeight(2), grid.defaultRowHeight());
    EXPECT_EQ(grid.rowHeight(3), 3);
    grid.setColVisible(3, true);
    EXPECT_GT(grid.colWidth(3), 150) << "sized while it was invisible";
}

TEST(GridFit, CaptionsWithAndWithoutMarkNeedTheSameWidth)
{
    GridDocument grid(2, 1);
    grid.setRowTexts(0, {"      Sales", "      Sales"});
    grid.setMark(0, 0, CellMark::Plus);
    const CellPainter painter;
    EXPECT_EQ(painter.contentSize(grid, 0, 0, 0).width(), painter.contentSize(grid, 1, 0, 0).width());
}
