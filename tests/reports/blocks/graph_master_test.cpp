#include "reports/blocks/graph_master.h"

#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

TEST(GraphMaster, ComparesPricesAndPutsVolumesBesideThem)
{
    TestSession session;
    const ChartDocument comparison = graphMasterChart(session.connection(), 5, 6);
    ASSERT_EQ(comparison.series.size(), 2u);
    const std::vector<ChartPoint>& prices = comparison.series.front().points;
    EXPECT_EQ(prices.front().y, 0);
    EXPECT_NEAR(
        prices.back().y,
        session
            ->selectValue(
                "SELECT (L.\"CLOSE\" / F.\"CLOSE\" - 1) * 100 FROM DLYPRICEBSE F JOIN DLYPRICEBSE L ON "
                "L.CO_CODE = F.CO_CODE WHERE F.CO_CODE = 6 AND F.\"DATE\" = ? AND L.\"DATE\" = ?",
                {chartDate(prices.front().x), chartDate(prices.back().x)})
            .toDouble(),
        1e-9);
    EXPECT_EQ(chartDate(prices.back().x).addYears(-1).year(), chartDate(prices.front().x).year());

    const ChartDocument volumes = graphMasterChart(session.connection(), 15, 6);
    ASSERT_EQ(volumes.series.size(), 2u);
    EXPECT_NE(volumes.series[0].axis, volumes.series[1].axis);

    EXPECT_TRUE(graphMasterChart(session.connection(), 5, 47).seriesNamed("Shilpakunda Ceramics Ltd") <
                0);                                                             // no price
    EXPECT_EQ(graphMasterChart(session.connection(), 5, 77).series.size(), 2u); // on the NSE alone
    EXPECT_TRUE(graphMasterChart(session.connection(), 99, 6).isEmpty());
}

} // namespace
