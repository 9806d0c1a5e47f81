#include "core/currency/money_view.h"

#include "platform/grid/grid_document.h"

#include <gtest/gtest.h>

namespace {

RateTable dollars()
{
    return RateTable({{QDate(2000, 1, 15), 40}, {QDate(2000, 4, 10), 50}, {QDate(2000, 4, 20), 99}},
                     QDate(2000, 6, 30));
}

TEST(RateTable, FillsMonthsWithoutARate)
{
    const RateTable rates = dollars();
    const std::pair<int, double> cases[] = {{200001, 40}, {200002, 50}, {200004, 50}, {200006, 50},
                                            {199912, 40}, {200101, 50}, {0, 50}};
    for (const auto& [period, rate] : cases)
        EXPECT_EQ(rates.rateFor(period), rate) << period;
}

TEST(RateTable, AMonthOfZeroTakesTheNearestEarlierRate)
{
    const RateTable rates({{QDate(2000, 1, 1), 40}, {QDate(2000, 2, 1), 0}}, QDate(2000, 3, 1));
    EXPECT_EQ(rates.rateFor(200002), 40);
    EXPECT_EQ(rates.rateFor(0), 40);
    EXPECT_FALSE(RateTable({}, QDate(2000, 3, 1)).rateFor(0));
}

TEST(ShowMoney, ConvertsByPeriodAndKindAndComesBackExactly)
{
    GridDocument grid(4, 5);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    grid.setColData(1, {.period = 200001});
    grid.setColData(2, {.period = 200004});
    grid.setColData(3, {.currOpt = "N"}); // change in per cent
    const QStringList kinds = {"", "B", "S", "R", ""};
    for (int row = 1; row < 5; ++row) {
        grid.setRowData(row, {.currOpt = kinds.at(row)});
        for (int col = 1; col < 4; ++col)
            grid.setNumber(col, row, 1234.567);
    }
    const QString before = grid.dump();

    const MoneyView money("S5", "US $", "Mn.", dollars());
    EXPECT_EQ(showMoney(grid, money), 0);
    EXPECT_EQ(grid.text(1, 1), "308.64");
    EXPECT_EQ(grid.text(2, 1), "246.91");
    EXPECT_EQ(grid.text(3, 1), "1234.57");
    EXPECT_EQ(grid.text(1, 2), "30.86");
    EXPECT_EQ(grid.text(1, 3), "1234.57");
    EXPECT_EQ(grid.text(1, 4), "1234.57");

    showMoney(grid, money);
    showMoney(grid, MoneyView());
    EXPECT_EQ(grid.dump(), before);
}

TEST(ShowMoney, SaysWhereARateIsMissing)
{
    GridDocument grid(1, 1);
    grid.setRowData(0, {.currOpt = "B"});
    grid.setNumber(0, 0, 10);
    EXPECT_EQ(showMoney(grid, MoneyView("S9", "Yen", "Cr.", {})), 1);
    EXPECT_EQ(grid.text(0, 0), "NA");
}

} // namespace
