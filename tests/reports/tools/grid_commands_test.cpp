#include "reports/tools/grid_commands.h"

#include "platform/grid/prof_grid.h"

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
        grid.selectColumn(left == 3 ? 1 : 3);
        deleteColumns(grid);
        EXPECT_EQ(grid.sortColumn(), left);
    }
}
