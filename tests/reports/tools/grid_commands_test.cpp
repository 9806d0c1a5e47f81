#include "reports/tools/grid_commands.h"

#include "platform/grid/prof_grid.h"
#include "reports/tools/grid_statistics.h"

#include <gtest/gtest.h>

TEST(GridCommands, LeaveTheArrowAboveTheColumnThatIsSorted)
{
    TProfGrid grid;
    GridDocument document(5, 3);
    document.setFixedRows(1);
    document.setFixedCols(1);
    grid.setDocument(document);
    grid.sort(3, true);
    grid.selectColumn(2);
    insertColumn(grid);
    EXPECT_EQ(grid.sortColumn(), 4);
    EXPECT_TRUE(grid.isSortDescending());
    for (const int left : {3, -1}) {
        const int deleted = left == 3 ? 1 : 3;
        grid.selectColumn(deleted);
        deleteColumns(grid, deleted);
        EXPECT_EQ(grid.sortColumn(), left);
    }
}

TEST(GridCommands, DeleteTheColumnThatWasClickedInAWholeRow)
{
    TProfGrid grid;
    grid.setDocument(GridDocument(5, 3));
    grid.document().setText(2, 0, "Sales");
    grid.selectRows(1, 1);
    deleteColumns(grid, 2);
    EXPECT_EQ(grid.document().colCount(), 4);
    EXPECT_EQ(grid.document().text(2, 0), "");
}

TEST(GridCommands, LeaveAllDataWhenStatisticsGoThatHadARowInserted)
{
    TProfGrid grid;
    GridDocument document(2, 12);
    document.setFixedRows(1);
    document.setNumber(1, 1, 70);
    grid.setDocument(document);
    addStatistics(grid.document(), 0, {});
    grid.select(QRect(1, 4, 1, 1));
    insertRow(grid);
    removeStatistics(grid.document());
    EXPECT_FALSE(hasStatistics(grid.document()));
    EXPECT_EQ(grid.document().rowCount(), 13);
    EXPECT_EQ(grid.document().number(1, 2), 70);
}
