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

} // namespace
