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

// Of a merged cell: seven lines in rows 1 to 4, the last of which is hidden.
TEST(GridFit, TheLastShownRowTakesWhatAMergedCellLacks)
{
    GridDocument grid(4, 6);
    grid.merge(0, 1, 2, 4);
    grid.setColWidth(0, 0);
    grid.setText(0, 1, "1\n2\n3\n4\n5\n6\n7");
    grid.setRowHeight(4, 0);
    const int needed = CellPainter().contentSize(grid, 0, 1, 0).height();
    const auto heights = [&grid] {
        QList<int> all;
        for (int row = 0; row < grid.rowCount(); ++row)
            all << grid.rowHeight(row);
        return all;
    };
    constexpr int usual = GridDocument::DefaultRowHeight, line = 1;
    fitRows(grid, 0, 5);
    EXPECT_EQ(heights(), (QList{usual, usual, usual, needed - 2 * (usual + line), 0, usual}));
    grid.setText(0, 1, "1");
    fitRows(grid, 0, 5);
    EXPECT_EQ(heights(), (QList{usual, usual, usual, usual, 0, usual}));
}

TEST(GridFit, CaptionsWithAndWithoutMarkNeedTheSameWidth)
{
    GridDocument grid(2, 1);
    grid.setRowTexts(0, {"      Sales", "      Sales"});
    grid.setMark(0, 0, CellMark::Plus);
    const CellPainter painter;
    EXPECT_EQ(painter.contentSize(grid, 0, 0, 0).width(), painter.contentSize(grid, 1, 0, 0).width());
}
