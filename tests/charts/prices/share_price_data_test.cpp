/*
 * Compares the share price screen with queries that derive the same rows from the price tables, by
 * day, month, calendar year and financial year. openPrices opens the window, expectRows runs the
 * query and walks grid and records side by side, and lastRow picks the cells of the latest period
 * for the currency test. The other tests press go on an open window and look at what a success or
 * a refusal leaves behind. Years depend on the global g_YearEnd, which has to be set before a
 * window opens.
 */
#include "charts/charts_fixture.h"

#include "core/currency/money_view.h"

namespace {

class SharePriceData : public ChartScreens
{
protected:
    TfrmSharePrice* openPrices(int company, const QVariantMap& options = {})
    {
        return open<TfrmSharePrice>(requestFor(company, "SHARE PRICE DATA", options));
    }
    // The rows below the headings against what the database gives. Averages may differ in the last digit: it
    // sums the days up in another order.
    static void expectRows(const TfrmSharePrice* window, const QString& sql, const SqlValues& values)
    {
        // A failed ASSERT leaves just this helper, which has to return void for it; the test that
        // called it goes on. The check for more than no records keeps an empty query from agreeing
        // with an empty grid.
        const GridDocument& grid = window->ProfGrid1->document();
        TRecordSet expected = database().select(sql, values);
        ASSERT_GT(expected.RecordCount(), 0);
        ASSERT_EQ(grid.rowCount(), expected.RecordCount() + 1);
        ASSERT_EQ(grid.colCount(), expected.FieldCount());
        for (int row = 1; !expected.Eof(); expected.MoveNext(), ++row) {
            EXPECT_EQ(grid.text(0, row), expected.FieldAsString(0).trimmed());
            for (int column = 1; column < grid.colCount(); ++column) {
                // Just over half of a hundredth: 12.345 from the database may stand as 12.34 or as
                // 12.35. A cell without a number counts as -1, which no price, volume or turnover
                // comes near.
                EXPECT_NEAR(grid.number(column, row).value_or(-1), expected.FieldAsFloat(column), 0.0051)
                    << grid.text(0, row).toStdString() << " column " << column;
            }
        }
    }
    static QStringList lastRow(const TfrmSharePrice* window)
    {
        // The dump ends with a line break, so it is trimmed before the last line is taken.
        // Trimming takes trailing tabs along: with an empty last cell the list would be shorter,
        // and last() would be another column.
        return window->ProfGrid1->document().dump().trimmed().section('\n', -1).split('\t');
    }
};

} // namespace

TEST_F(SharePriceData, DaysStandBesideTheIndex)
{
    // Over the split in the middle of 2023, as the prices were paid.
    const QDate from(2023, 6, 1);
    const QDate to(2023, 12, 29);
    auto* window = openPrices(6, {{"from", from}, {"to", to}, {"exchange", "NSE"}, {"prices", "Unadjusted"}});
    ASSERT_TRUE(window);
    // The stored prices are adjusted ones, and FACTOR leads back to the price paid: a stored 120
    // with a factor of 2 is expected as 240. Volume and trades stay as stored. The left join keeps
    // days of the NSE on which the index has no close.
    expectRows(window,
               "SELECT LPAD(EXTRACT(DAY FROM P.\"DATE\"), 2, '0') || '/' || LPAD(EXTRACT(MONTH FROM "
               "P.\"DATE\"), 2, '0') || '/' || EXTRACT(YEAR FROM P.\"DATE\"), P.\"OPEN\" * P.FACTOR, "
               "P.HIGH * P.FACTOR, P.LOW * P.FACTOR, P.\"CLOSE\" * P.FACTOR, P.VOLUME, "
               "P.TRADES, P.NET_TURNOV / 1000, P.DMCAP, X.\"CLOSE\" "
               "FROM DLYPRICENSE P LEFT JOIN DLYPRICEBSE X ON X.CO_CODE = 20558 AND X.\"DATE\" = "
               "P.\"DATE\" WHERE P.CO_CODE = 6 AND P.\"DATE\" BETWEEN ? AND ? ORDER BY P.\"DATE\"",
               {from, to});
    EXPECT_EQ(window->document().dump().section('\n', 0, 0),
              "Date\tOpen\tHigh\tLow\tClose\tVolume\tTrades\tNet Turnover ('000)\tMarket "
              "Capitalisation\tBSE_SENSEX");
    EXPECT_EQ(window->caption(), " SHARE PRICE  >>  SHARE PRICE DATA >> NSE >> Company 6 ");
}

TEST_F(SharePriceData, LongerPeriodsSumUpTheirDays)
{
    // The label is SQL, pasted both into the select list and into each PARTITION BY, so it must
    // depend on nothing but the day's date.
    struct Case
    {
        const char* period;
        const char* yearEnd;
        const char* label; // of a day's period
        QDate from;        // first and last day that the range takes in
        QDate to;
    };
    // By month the 15th of August 2024 becomes 2024 * 100 + 8 = 202408. In the financial year it
    // is 2024-2025, as three months earlier is May 2024 and nine months later May 2025. Calendar
    // periods are cut at the dates asked for, while the financial year widens them to the 1st of
    // April 2024 and the 31st of March 2026.
    const Case cases[] = {
        {"Monthly",
         "C",
         "EXTRACT(YEAR FROM \"DATE\") * 100 + EXTRACT(MONTH FROM \"DATE\")",
         {2024, 8, 15},
         {2026, 2, 10}},
        {"Yearly", "C", "EXTRACT(YEAR FROM \"DATE\")", {2024, 8, 15}, {2026, 2, 10}},
        {"Yearly",
         "F",
         "EXTRACT(YEAR FROM DATEADD(-3 MONTH TO \"DATE\")) || '-' || EXTRACT(YEAR FROM DATEADD(9 MONTH TO "
         "\"DATE\"))",
         {2024, 4, 1},
         {2026, 3, 31}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.period);
        g_YearEnd = each.yearEnd;
        auto* window = openPrices(6, {{"from", QDate(2024, 8, 15)},
                                      {"to", QDate(2026, 2, 10)},
                                      {"period", each.period},
                                      {"index", "20559"}});
        ASSERT_TRUE(window);
        // Gives every day the first open and the last close, capitalisation and index of its
        // period, so that MAX in the query around it merely picks a value that is the same on all
        // rows. With opens of 10, 12 and 11 the result is 10. The last values come from
        // FIRST_VALUE in descending order because the default window of LAST_VALUE ends at the
        // current row.
        const QString all =
            "SELECT D.*, " + QString(each.label) +
            " AS LABEL, "
            "FIRST_VALUE(\"OPEN\") OVER (PARTITION BY " +
            each.label +
            " ORDER BY \"DATE\") AS F, "
            "FIRST_VALUE(\"CLOSE\") OVER (PARTITION BY " +
            each.label +
            " ORDER BY \"DATE\" DESC) AS L, "
            "FIRST_VALUE(DMCAP) OVER (PARTITION BY " +
            each.label +
            " ORDER BY \"DATE\" DESC) AS M, "
            "FIRST_VALUE((SELECT X.\"CLOSE\" FROM DLYPRICENSE X WHERE X.CO_CODE = 20559 AND X.\"DATE\" = "
            "D.\"DATE\")) OVER (PARTITION BY " +
            each.label +
            " ORDER BY \"DATE\" DESC) AS X "
            "FROM DLYPRICEBSE D WHERE CO_CODE = 6 AND \"DATE\" BETWEEN ? AND ?";
        expectRows(window,
                   "SELECT LABEL, MAX(F), MAX(HIGH), MIN(LOW), MAX(L), SUM(VOLUME), SUM(TRADES) "
                   "AS N_2, SUM(NET_TURNOV) / 1000, MAX(M), AVG(\"CLOSE\"), AVG(VOLUME), "
                   "AVG(NET_TURNOV) / 1000, MAX(X) FROM (" +
                       all + ") GROUP BY LABEL ORDER BY 1",
                   {each.from, each.to});
    }
}

TEST_F(SharePriceData, OpensOnTheLastYearOfTheCompanysExchange)
{
    auto* window = openPrices(41); // listed five weeks ago
    ASSERT_TRUE(window);
    EXPECT_EQ(window->document().text(0, 1), "23/11/2026");
    EXPECT_EQ(window->document().text(0, window->document().rowCount() - 1), "30/12/2026");
    // The year asked for by default is cut to the first price, and the date control shows the cut
    // date too.
    EXPECT_EQ(window->DateTimePickerFrom->date(), QDate(2026, 11, 23));

    for (const int company : {35, 47, 999999}) { // unlisted; without prices; unknown
        const ScreenResult result = desk.run("ShowSharePriceModule", requestFor(company, "SHARE PRICE DATA"));
        EXPECT_FALSE(result) << company;
        EXPECT_EQ(result.message(), "No Data Found") << company;
    }
    // The one window is that of company 41; the three refusals have left none behind.
    EXPECT_EQ(desk.windows().size(), 1);
}

TEST_F(SharePriceData, GoWithoutDataLeavesWhatIsShown)
{
    auto* window = openPrices(53); // on the BSE only
    ASSERT_TRUE(window);
    const QString before = window->document().dump();
    choose(window->cmbAdjustment, "NSE");
    go(window);
    EXPECT_EQ(messages.texts(), QStringList{"No Data Found"});
    EXPECT_EQ(window->document().dump(), before);
    // After a refusal the choice goes back as well, so that it still names the exchange of the
    // prices on show.
    EXPECT_EQ(window->cmbAdjustment->currentText(), "BSE");

    window->DateTimePickerFrom->setDate(QDate(2026, 6, 2));
    window->DateTimePickerTo->setDate(QDate(2026, 6, 1));
    go(window);
    EXPECT_EQ(messages.texts().last(), "From Date Greater than To Date.");
    EXPECT_EQ(window->document().dump(), before);
}

TEST_F(SharePriceData, GoFillsTheSameWindow)
{
    ScreenRequest request = requestFor(6, "SHARE PRICE DATA");
    request.dChild = "Share Price Data";
    auto* window = open<TfrmSharePrice>(request);
    ASSERT_TRUE(window);
    choose(window->cmbAdjustment, "NSE");
    choose(window->cmbPeriod, "Monthly");
    choose(window->cmbTemp2, "NSE_NIFTY");
    go(window);
    EXPECT_EQ(desk.windows(), QList<ReportWindow*>{window});
    EXPECT_EQ(window->document().text(0, window->document().rowCount() - 1), "202612");
    // Twelve is the last column: the period, eight figures, three averages and then the index.
    EXPECT_EQ(window->document().text(12, 0), "NSE_NIFTY");
    EXPECT_TRUE(window->caption().contains(">> NSE >>"));
    EXPECT_EQ(window->property("tabText"), "Company 6\nShare Price Data");
    EXPECT_TRUE(messages.texts().isEmpty());
}

TEST_F(SharePriceData, PricesFollowTheCurrencyOfTheirMonth)
{
    const QVariantMap options{{"from", QDate(2026, 1, 1)}, {"to", QDate(2026, 12, 30)}, {"period", "Yearly"}};
    const QStringList rupees = lastRow(openPrices(6, options));
    ScreenRequest request = requestFor(6, "SHARE PRICE DATA", options);
    request.currency = "S17";
    request.unit = "Mn.";
    const QStringList millions = lastRow(open<TfrmSharePrice>(request));
    EXPECT_EQ(millions.at(4), rupees.at(4)); // a price per share has no unit
    // A crore is ten millions, so 125.40 becomes 1254.00. Rounding to a hundredth of a crore can
    // make .05 here, hence the wider tolerance.
    EXPECT_NEAR(millions.at(8).toDouble(), rupees.at(8).toDouble() * 10, 0.1);
    EXPECT_EQ(millions.last(), rupees.last()); // an index has no currency

    // Any foreign currency will do as long as it has a rate above 1; with a rate of 1 a forgotten
    // conversion would go unnoticed.
    request.currency =
        database()
            .selectValue("SELECT FIRST 1 CURR_CODE FROM CURRENCYRATES WHERE CURR_CODE STARTING 'S' AND "
                         "CURR_CODE <> 'S17' AND CURR_RATE > 1")
            .toString();
    const MoneyView money = loadMoneyView(database(), request.currency, "Cr.");
    request.unit = "Cr.";
    const QStringList foreign = lastRow(open<TfrmSharePrice>(request));
    // The close of a year is that of its last day, so it is converted at the rate of December and
    // not at a mean of the year. Column 5, the volume, counts shares and has no currency.
    EXPECT_NEAR(foreign.at(4).toDouble(), rupees.at(4).toDouble() / money.rateFor(202612).value(), 0.01);
    EXPECT_EQ(foreign.at(5), rupees.at(5));
}
