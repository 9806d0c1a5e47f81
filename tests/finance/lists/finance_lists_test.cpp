#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/tools/grid_statistics.h"
#include "reports/window_money.h"

namespace {

using FinanceLists = FinanceScreens;

TEST_F(FinanceLists, DeferredTaxYearByYear)
{
    GridWindow* window = ScreenTest::open(requestFor(6, "DEFERRED TAX"));
    ASSERT_TRUE(window);
    GridDocument& grid = window->document();
    const TRecordSet latest =
        database().select("SELECT FIRST 1 * FROM DEFTAX WHERE CO_CODE = 6 ORDER BY YRC DESC");
    const auto value = [&](const char* column) {
        return formatNumber(latest.FieldByNameAsFloat(column), u"0.00");
    };
    EXPECT_EQ(grid.dump().section('\n', 0, 4), "Liability\tValue\tAssets\tValue\n202603\n"
                                               "Depreciation\t" +
                                                   value("LVAL1") + "\tProvisions allowed when paid\t" +
                                                   value("AVAL1") + "\n\t\tRetirement benefits\t" +
                                                   value("AVAL2") + "\nTotal\t" + value("LTOTAL") +
                                                   "\tTotal\t" + value("ATOTAL"));

    const int total = grid.findRow(u"Total", 0, 5); // of the year before
    const double rupees = *grid.number(3, total);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    EXPECT_NEAR(*grid.number(3, total), rupees / *dollars.rateFor(202503) * 10, 0.005);
    EXPECT_EQ(grid.text(0, 1), "202603") << "a year is no money";

    window->ProfGrid1->sort(3, false);
    EXPECT_EQ(grid.text(0, 1), "202603");
    EXPECT_EQ(grid.text(2, 2), "Retirement benefits");
    EXPECT_EQ(grid.text(0, 4), "Total");

    addStatistics(grid, 0, Qt::white);
    EXPECT_EQ(grid.text(1, grid.findRow(u"Count", 0)), "6") << "headings and totals are not counted";
}

TEST_F(FinanceLists, DeferredTaxOfTheGroupAndWithoutRoomForATotal)
{
    const QString own = ScreenTest::open(requestFor(6, "DEFERRED TAX"))->document().dump();
    const QString group = ScreenTest::open(requestFor(6, "DEFERRED TAXATION"))->document().dump();
    EXPECT_NE(own, group);
    EXPECT_EQ(ScreenTest::open(requestFor(6, "CONSOLIDATED DEFERRED TAX"))->document().dump(), group);

    const GridDocument& full = ScreenTest::open(requestFor(71, "DEFERRED TAX"))->document();
    EXPECT_EQ(full.text(0, 22), "202503") << "twenty items, and the next year";
}

TEST_F(FinanceLists, PowerAndFuelOfEachProductInTheYearsThatTheUserWants)
{
    g_Session.setFinanceYears(2);
    g_FinSortOrder = "Asc";
    const GridWindow* window = ScreenTest::open(requestFor(6, "P & F (UNIT-WISE)"));
    ASSERT_TRUE(window);
    EXPECT_FALSE(window->windowTitle().contains("Curr"));
    QStringList headings;
    const GridDocument& grid = window->ProfGrid1->document();
    for (int row = 1; row < grid.rowCount(); ++row) {
        if (grid.rowData(row).isSummary)
            headings << (grid.isEmpty(0, row) ? grid.text(1, row) : grid.text(0, row));
    }
    const QStringList products{"Electric Motors", "Power Transformers", "Switchgear"};
    EXPECT_EQ(headings, QStringList("202503") + products + QStringList("202603") + products);
}

// Each figure takes the rate of its own period, and the periods stay what they are.
TEST_F(FinanceLists, FiguresFollowTheCurrencyOfTheirYear)
{
    struct Case
    {
        int company;
        const char* screen;
        const char* stored; // a figure of 202503
        const char* caption;
        QPoint figure, year;
    };
    const Case cases[] = {
        {6, "P & F CONSUMPTION", "TOTALCOST FROM PFDATABULK WHERE NAME = 'Coal' AND", "Coal", {4, 6}, {1, 5}},
        {6, "R & D", "CAPITAL + RECURRING FROM PFRD WHERE", "Total", {2, 3}, {2, 0}},
        {6, "SUBSIDIARIES", "STOSUB FROM SUBSIND WHERE SUBNAME LIKE '%FZE' AND", "Sales", {5, 15}, {5, 1}},
        {6, "FOREX DATA", "IMPGOODS FROM IMPEXP WHERE", "Imports of Goods", {2, 3}, {2, 0}},
        {11, "INDUSTRYWISE AGGREGATE EXPOSURE", "MIN(FUND) FROM INDAGGEXP WHERE", "202503", {2, 13}, {0, 13}},
    };
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    for (const Case& one : cases) {
        SCOPED_TRACE(one.screen);
        const QString parent = one.company == 11 ? "BASEL II DISCLOSURES (BANKS)" : "FINANCE";
        GridWindow* window = ScreenTest::open(ScreenTest::requestFor(one.company, parent, one.screen));
        ASSERT_TRUE(window);
        changeMoney(*window, dollars);
        const QString stored = QString("SELECT %1 YRC = 202503 AND CO_CODE = ?").arg(one.stored);
        const double rupees = database().selectValue(stored, {one.company}).toDouble();
        const GridDocument& grid = window->document();
        const auto [column, row] = std::pair(one.figure.x(), one.figure.y());
        EXPECT_EQ(grid.text(0, row).trimmed(), one.caption);
        EXPECT_NEAR(grid.number(column, row).value_or(0), rupees / *dollars.rateFor(202503) * 10, 0.006);
        EXPECT_EQ(grid.text(one.year.x(), one.year.y()), "202503");
        EXPECT_TRUE(window->windowTitle().endsWith("(Curr: US$ in Mn.)"));
    }
}

TEST_F(FinanceLists, ResearchOfTheLatestYearsOldestFirst)
{
    g_Session.setFinanceYears(2);
    g_FinSortOrder = "Asc";
    const GridWindow* window = ScreenTest::open(requestFor(6, "R & D"));
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().dump().section('\n', 0, 0), "Rs. in Cr.\t202503\t202603");
}

TEST_F(FinanceLists, ACompanyWithoutSubsidiariesHasAnEmptyListOfThem)
{
    const GridWindow* window = ScreenTest::open(requestFor(53, "SUBSIDIARIES"));
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->ProfGrid1->document().dump().startsWith("\nYear\nNumber of Shares Held\n"));
}

TEST_F(FinanceLists, DealingsWithRelatedPartiesStayInRupees)
{
    GridWindow* window = ScreenTest::open(requestFor(6, "RELATED PARTY TRANSACTION"));
    ASSERT_TRUE(window);
    const QString rupees = window->document().dump();
    EXPECT_TRUE(rupees.startsWith("Year\tNature of Transaction\tAssociates\t"));
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    EXPECT_EQ(window->document().dump(), rupees);
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: Rs. in Cr.)"));
}

// In the latest year; totals add up what stands above them, in any currency and order.
TEST_F(FinanceLists, CreditRiskByKindOfAsset)
{
    GridWindow* window = ScreenTest::open(
        ScreenTest::requestFor(11, "BASEL II DISCLOSURES (BANKS)", "CREDIT RISK EXPOSURE WITH RWA"));
    ASSERT_TRUE(window);
    GridDocument& grid = window->document();
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    changeMoney(*window, dollars);
    window->ProfGrid1->sort(9, false);
    QStringList captions;
    for (int row = 2; row < grid.rowCount(); ++row)
        captions << grid.text(0, row);
    EXPECT_EQ(captions, QStringList({"Other Assets", "Investments", "Advances", "Total Fund Based",
                                     "Non-fund Based", "Market Related", "Non-market Related",
                                     "Total Non-fund Based", "Total Credit Exposure"}));
    const double weighted =
        database()
            .selectValue("SELECT FIRST 1 AHRWAINV FROM CRERWA WHERE CO_CODE = 11 ORDER BY YRC DESC")
            .toDouble();
    EXPECT_NEAR(*grid.number(7, 3), weighted / *dollars.rateFor(202603), 0.005);
    for (int column = 2; column < grid.colCount(); ++column) {
        const auto figure = [&](int row) { return grid.number(column, row).value_or(0); };
        EXPECT_NEAR(figure(5), figure(2) + figure(3) + figure(4), 0.02);
        EXPECT_NEAR(figure(9), figure(7) + figure(8), 0.02);
        EXPECT_NEAR(figure(10), figure(5) + figure(9), 0.02);
    }
}

} // namespace
