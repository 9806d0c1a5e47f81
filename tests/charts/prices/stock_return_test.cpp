/*
 * Checks the returns over a day, a week, a month, three and six months and a year, first through
 * returnSince alone and then in the grid. A return compares a day's close with the close at the
 * earlier date or, failing that, with the latest one up to three days before it. If there is none,
 * the grid says NA. Two heading rows come first, so the latest day stands in row 2, with its price
 * in column 1 and the returns in columns 2 to 7.
 */
#include "charts/charts_fixture.h"

#include "platform/text/format_number.h"

TEST(ReturnSince, LooksBackUpToThreeDays)
{
    // Against 150, the 5th of March still reaches the 100 of the 2nd: 50%. The 10th is four days
    // after the 6th and finds nothing. The 23rd reaches the 200 of the 20th, which makes -25%, and
    // the 24th is a day too late. An empty result isn't the same as a return of 0.
    const DayPrices closes{{{2026, 3, 2}, 100}, {{2026, 3, 6}, 0}, {{2026, 3, 20}, 200}};
    const std::tuple<QDate, std::optional<double>> cases[] = {
        {{2026, 3, 1}, {}},                                            // before the first price
        {{2026, 3, 2}, 50},   {{2026, 3, 5}, 50},  {{2026, 3, 6}, {}}, // nothing to divide by
        {{2026, 3, 10}, {}},                                           // too long ago
        {{2026, 3, 23}, -25}, {{2026, 3, 24}, {}},
    };
    for (const auto& [day, expected] : cases)
        EXPECT_EQ(returnSince(closes, day, 150), expected) << day.toString(Qt::ISODate).toStdString();
}

using StockReturn = ChartScreens;

// Day by day what the database says, over the split of 2023.
TEST_F(StockReturn, ReturnsOfEveryDay)
{
    auto* window = open<TfrmSharePrice>(
        requestFor(6, "STOCK RETURN",
                   {{"from", QDate(2023, 6, 1)}, {"to", QDate(2023, 12, 29)}, {"prices", "Unadjusted"}}));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.dump().section('\n', 0, 1), "Trading Date\tClosing Price\tStock Return %\n"
                                               "\t\t1 day\t1 Week\t1 Month\t3 Months\t6 Months\t1 Year");
    // The returns use the adjusted closes, without FACTOR, so the split doesn't look like a loss;
    // just the price shown is multiplied back. Descending order with FIRST 1 takes the nearest day
    // within the three. arg() fills in both places of %1.
    const QString back = "(SELECT FIRST 1 (P.\"CLOSE\" - B.\"CLOSE\") * 100 / B.\"CLOSE\" FROM DLYPRICEBSE B "
                         "WHERE B.CO_CODE = 6 AND "
                         "B.\"DATE\" BETWEEN DATEADD(-3 DAY TO %1) AND %1 ORDER BY B.\"DATE\" DESC)";
    QString sql = "SELECT P.\"CLOSE\" * P.FACTOR, P.\"RETURN\"";
    for (const char* earlier : {"DATEADD(-7 DAY TO P.\"DATE\")", "DATEADD(-1 MONTH TO P.\"DATE\")",
                                "DATEADD(-3 MONTH TO P.\"DATE\")", "DATEADD(-6 MONTH TO P.\"DATE\")",
                                "DATEADD(-1 YEAR TO P.\"DATE\")"})
        sql += ", " + back.arg(earlier);
    TRecordSet expected =
        database().select(sql + " FROM DLYPRICEBSE P WHERE P.CO_CODE = 6 AND P.\"DATE\" BETWEEN "
                                "'2023-06-01' AND '2023-12-29' ORDER BY P.\"DATE\" DESC");
    // Two rows of headings. The fields begin in column 1, as the date in column 0 isn't among
    // them.
    ASSERT_EQ(grid.rowCount(), expected.RecordCount() + 2);
    for (int row = 2; !expected.Eof(); expected.MoveNext(), ++row) {
        for (int i = 0; i < expected.FieldCount(); ++i) {
            EXPECT_EQ(grid.text(i + 1, row),
                      expected.FieldIsNull(i) ? "NA" : formatNumber(expected.FieldAsFloat(i), u"0.00"))
                << grid.text(0, row).toStdString() << " column " << i + 1;
        }
    }
}

// Nobody bought or sold on the 23rd of December: neither has it returns, nor does another day count from it.
TEST_F(StockReturn, DayWithoutPrice)
{
    auto* window = open<TfrmSharePrice>(requestFor(53, "STOCK RETURN"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const int quiet = grid.findRow(u"23/12/2026", 0);
    ASSERT_GE(quiet, 0);
    for (int column = 1; column <= 7; ++column)
        EXPECT_EQ(grid.text(column, quiet), "NA");
    const double now = *grid.number(1, grid.findRow(u"30/12/2026", 0));
    const double before = *grid.number(1, grid.findRow(u"22/12/2026", 0));
    // A week before the 30th is the 23rd, which has no price, so the return counts from the 22nd.
    // Half a hundredth allows for the rounding of the figure shown.
    EXPECT_NEAR(*grid.number(3, grid.findRow(u"30/12/2026", 0)), (now / before - 1) * 100, .005);
    EXPECT_TRUE(window->GetPrintHeader().endsWith("Exchange : BSE\r\nPrices : Adjusted\r\nPeriod : "
                                                  "30/12/2025 - 30/12/2026"));
}

TEST_F(StockReturn, RefusesReversedDates)
{
    EXPECT_FALSE(open<TfrmSharePrice>(
        requestFor(6, "STOCK RETURN", {{"from", QDate(2023, 12, 29)}, {"to", QDate(2023, 6, 1)}})));
    auto* window = open<TfrmSharePrice>(requestFor(6, "STOCK RETURN"));
    ASSERT_TRUE(window);
    window->DateTimePickerTo->setDate(window->DateTimePickerFrom->date().addDays(-1));
    go(window);
    // One message comes from the request that opened no window, the other from go in the window
    // opened afterwards.
    EXPECT_EQ(messages.texts(), QStringList(2, "From Date Should not Exceed To Date"));
}

TEST_F(StockReturn, NewcomersHaveNoLongReturns)
{
    auto* window = open<TfrmSharePrice>(requestFor(41, "STOCK RETURN"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_TRUE(grid.isNumber(3, 2)); // a week
    EXPECT_TRUE(grid.isNumber(4, 2)); // a month
    // Three months before the 30th of December is September, and the first price is of the 23rd of
    // November. A week and a month back still fall after it.
    for (int column = 5; column <= 7; ++column)
        EXPECT_EQ(grid.text(column, 2), "NA");
    EXPECT_EQ(window->caption(), " SHARE PRICE >>  STOCK RETURN >> BSE >> Company 41>>ADJUSTED");
}
