#include "platform/grid/grid_sort.h"

#include <gtest/gtest.h>

#include <random>

namespace {

GridDocument gridOf(const QStringList& names, int fixedRows = 1)
{
    GridDocument grid(2, int(names.size()));
    for (int row = 0; row < grid.rowCount(); ++row)
        grid.setRowTexts(row, {names.at(row), QString::number(row)});
    grid.setFixedRows(fixedRows);
    return grid;
}

QString column(const GridDocument& grid, int col)
{
    QStringList texts;
    for (int row = 0; row < grid.rowCount(); ++row)
        texts.append(grid.text(col, row));
    return texts.join(' ');
}

} // namespace

TEST(GridSort, ComparesDatesNumbersAndTexts)
{
    const struct
    {
        const char *less, *more;
    } cases[] = {
        {"31/12/2008", "01/01/2009"},
        {"Dec 2008", "Apr 2009"},
        {"30-Nov-2008", "01-Dec-2008"},
        {"Nov 2008", "30/11/2008"},
        {"31-Dec-2008 09:30:00", "31-Dec-2008 18:00:00"},
        {"31-Dec-2008 18:00:00", "01-Jan-2009 09:30:00"},
        {"", "01/01/2009"},
        {"9.5", "10"},
        {"-5", "3"},
        {"1,000", "2,000.5"},
        {"NA", "-99999"},
        {"Akasha", "Zarina"},
        {"  Bela", "Chandra"},
        {"10", "200%"},
        {"31/02/2009", "x"},
        {"alpha", "Beta"},
    };
    for (const auto& [less, more] : cases) {
        EXPECT_LT(compareCellTexts(less, more), 0) << less << " / " << more;
        EXPECT_GT(compareCellTexts(more, less), 0) << less << " / " << more;
    }
    EXPECT_EQ(compareCellTexts("NA", "-100000000"), 0);
}

TEST(GridSort, EqualRowsKeepTheirOrderBothWays)
{
    GridDocument grid = gridOf({"Name", "b", "a", "b", "a", "c", "b"});
    sortByColumns(grid, {0});
    EXPECT_EQ(column(grid, 1), "0 2 4 1 3 6 5");
    sortByColumns(grid, {0}, true);
    EXPECT_EQ(column(grid, 1), "0 5 1 3 6 2 4");
    sortByColumns(grid, {0, 1}, true);
    EXPECT_EQ(column(grid, 1), "0 5 6 3 1 4 2");
}

TEST(GridSort, EachKeyHasItsOwnDirection)
{
    GridDocument grid = gridOf({"Name", "b", "a", "b", "a"});
    sortByKeys(grid, {{0}, {1, true}});
    EXPECT_EQ(column(grid, 1), "0 4 2 3 1");
    sortByKeys(grid, {{0, true}, {1}});
    EXPECT_EQ(column(grid, 1), "0 1 3 2 4");
}

TEST(GridSort, OpenedAndMergedRowsStayTogether)
{
    GridDocument grid = gridOf({"Name", "c", "a", "b"});
    grid.openRow(1, 2);
    grid.setText(0, 2, "z");
    grid.setText(0, 3, "0");
    grid.merge(1, 4, 1, 5); // a and b share a cell
    sortByColumns(grid, {0});
    EXPECT_EQ(column(grid, 0), "Name a b c z 0");
    EXPECT_EQ(grid.span(1, 2), QRect(1, 1, 1, 2));
    EXPECT_EQ(grid.text(1, 2), "23");
    EXPECT_EQ(grid.parentRow(5), 3);
}

TEST(GridSort, HeadingsAndTotalsStayWhereTheyAre)
{
    GridDocument grid = gridOf({"Name", "2026", "c", "a", "Total", "2025", "d", "b", "e", "Total"});
    for (const int row : {1, 4, 5, 9})
        grid.setRowData(row, {.isSummary = true});
    sortByColumns(grid, {0});
    EXPECT_EQ(column(grid, 0), "Name 2026 a c Total 2025 b d e Total");
    sortByColumns(grid, {0}, true);
    EXPECT_EQ(column(grid, 0), "Name 2026 c a Total 2025 e d b Total");
}

TEST(GridSort, AnyAnswersGiveAnOrderOfTheSameRows)
{
    GridDocument grid(1, 1000);
    for (int row = 0; row < 1000; ++row)
        grid.setNumber(0, row, row, "0");
    std::mt19937 random(1);
    sortRows(grid, [&](int, int) { return int(random() % 3) - 1; });
    QSet<QString> seen;
    for (int row = 0; row < 1000; ++row)
        seen.insert(grid.text(0, row));
    EXPECT_EQ(seen.size(), 1000);
}
