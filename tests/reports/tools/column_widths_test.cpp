#include "reports/tools/column_widths.h"

#include "platform/grid/prof_grid.h"

#include <gtest/gtest.h>

// Of words, the one with the most letters needn't be the widest.
TEST(ColumnWidths, HaveRoomForTheWidestWord)
{
    const auto widthFor = [](const QStringList& texts) {
        GridDocument list(1, 0);
        for (const QString& text : texts)
            list.appendRow({text});
        list.setColWidth(0, 10);
        TProfGrid grid;
        grid.setDocument(list);
        widenColumns(grid);
        return grid.document().colWidth(0);
    };
    const int widest = widthFor({"MMMM WWWW"});
    EXPECT_GT(widest, widthFor({"illi illi i"}));
    EXPECT_EQ(widthFor({"illi illi i", "MMMM WWWW"}), widest);
}

TEST(ColumnWidths, ALongNameInAColumnOfGivenWidthStretchesNoYears)
{
    const auto widthBeside = [](const QString& name) {
        GridDocument grid(3, 1);
        for (int column = 1; column < 3; ++column)
            grid.setColData(column, {.period = 202603});
        grid.setRowTexts(0, {"Finished Product", name, "12.50"});
        grid.setColWidth(1, 175);
        fitColumns(grid, {});
        return grid.colWidth(2);
    };
    EXPECT_EQ(widthBeside("Transformers with on-load tap changers"), widthBeside("Oil"));
}
