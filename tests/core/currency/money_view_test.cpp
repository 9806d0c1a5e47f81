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

TEST(ShowMoney, KnowsSharesFaceValuesPricesAndCellsOfTheirOwnKind)
{
    const MoneyView money("S5", "US $", "Mn.", RateTable({{QDate(2000, 1, 1), 50}}, QDate(2000, 1, 1)));
    const struct
    {
        const char *caption, *currOpt, *stored, *shown;
    } cases[] = {
        {"Number of Equity Shares", "B", "1000", "1000"},
        {"Face Value of Equity Shares", "B", "10", "0.20"},
        {"Equity Capital", "B", "10", "2.00"},
        {"52 Week High/Low", "S", "250/100.5", "5.00/2.01"},
        {"High", "S", "250.00 (12 Mar)", "5.00 (12 Mar)"},
        {"Loss", "B", "(10)", "-2.00"},
        {"Listed", "S", "BSE/NSE", "BSE/NSE"},
    };
    GridDocument grid(2, int(std::size(cases)));
    for (int row = 0; row < grid.rowCount(); ++row) {
        grid.setRowTexts(row, {cases[row].caption, cases[row].stored});
        grid.setRowData(row, {.currOpt = cases[row].currOpt});
    }
    grid.setFixedCols(1);
    showMoney(grid, money);
    for (int row = 0; row < grid.rowCount(); ++row)
        EXPECT_EQ(grid.text(1, row), cases[row].shown) << cases[row].caption;
    showMoney(grid, MoneyView());
    for (int row = 0; row < grid.rowCount(); ++row)
        EXPECT_EQ(grid.text(1, row), cases[row].stored) << cases[row].caption;

    GridDocument pairs(4, 1);
    pairs.setRowTexts(0, {"Sales", "100", "EPS", "100"});
    pairs.setRowData(0, {.currOpt = MoneyByCell});
    setCellMoney(pairs, 1, 0, {"B"});
    setCellMoney(pairs, 3, 0, {"S"});
    showMoney(pairs, money);
    EXPECT_EQ(pairs.dump(), "Sales\t20.00\tEPS\t2.00\n");
    EXPECT_TRUE(hasMoney(pairs));
}

TEST(ShowMoney, ConvertsTotalsAmongHeadingsAndNoFormula)
{
    const MoneyView money("S5", "US $", "Cr.", RateTable({{QDate(2000, 1, 1), 50}}, QDate(2000, 1, 1)));
    GridDocument grid(4, 3);
    grid.setFixedRows(2);
    grid.setRowTexts(0, {"Company", "202603", "202503 (12)", "Change"});
    grid.setRowTexts(1, {"Total"});
    for (int column = 1; column < 3; ++column) {
        grid.setColData(column, {.currOpt = "B"});
        for (int row = 1; row < 3; ++row)
            grid.setNumber(column, row, column * 500);
    }
    grid.setColData(3, {.currOpt = "B"});
    grid.setFormula(3, 2, "C3-B3", "0.00");
    for (int i = 0; i < 2; ++i) {
        showMoney(grid, money);
        EXPECT_EQ(grid.dump(),
                  "Company\t202603\t202503 (12)\tChange\nTotal\t10.00\t20.00\n\t10.00\t20.00\t10.00\n");
    }
}

TEST(ShowMoney, TypedFiguresAreMeantInTheCurrencyShown)
{
    const MoneyView money("S5", "US $", "Mn.", RateTable({{QDate(2000, 1, 1), 50}}, QDate(2000, 1, 1)));
    GridDocument grid(1, 1);
    grid.setRowData(0, {.currOpt = "B"});
    grid.setNumber(0, 0, 10);
    showMoney(grid, money);
    EXPECT_EQ(grid.text(0, 0), "2.00");
    grid.setText(0, 0, "4");
    keepTypedMoney(grid, 0, 0, money);
    EXPECT_EQ(grid.text(0, 0), "4.00");
    showMoney(grid, MoneyView());
    EXPECT_EQ(grid.text(0, 0), "20.00");
}

} // namespace
