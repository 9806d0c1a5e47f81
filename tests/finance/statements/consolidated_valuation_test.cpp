/*
 * Opens the consolidated valuation ratios by year and for twelve months, and checks the latest
 * period and the column count, which is the caption column plus eight periods or one.
 */
#include "finance/finance_fixture.h"

namespace {

TEST_F(FinanceScreens, ConsolidatedValuationOfYearsAndOfTwelveMonths)
{
    GridWindow* years = openBelow("RATIOS", "VALUATION RATIOS (CONSOLIDATED)", 6);
    ASSERT_TRUE(years);
    EXPECT_EQ(years->document().text(1, 0), "202603");
    EXPECT_EQ(years->document().colCount(), 9);
    GridWindow* latest = openBelow("RATIOS", "VALUATION RATIOS TTM (CONSOLIDATED)", 6);
    ASSERT_TRUE(latest);
    EXPECT_EQ(latest->document().text(1, 0), "202609");
    EXPECT_EQ(latest->document().colCount(), 2);
}

} // namespace
