#include "support/print_text.h"
#include "support/routing_desk.h"

#include <gtest/gtest.h>

// Nodes of the same name, and those that come with the data, find their own screens.
TEST(Screens, EachNodeHasItsRoutine)
{
    const std::pair<const char*, const char*> cases[] = {
        {"COMPANY|9 MONTHS|REPORTED", "ShowFullYearlyResults"},
        {"COMPANY|QUARTERLY|REPORTED", "ShowQuarterlyResults"},
        {"HOUSE|RESULTS|QUARTERLY", "ShowAggregateResults"},
        {"COMPANY|MOVING AVERAGE|BSE", "ShowMovingAverageGrid"},
        {"COMPANY|QX ANALYTICAL TOOL|DCF ANALYSIS", "ShowDCFAnalysis"},
        {"COMPANY|SHARE PRICE|CHART", "ShowPriceChart"},
        {"COMPANY|AVERAGES|VOLUME", "PeriodVolumeSummary"},
        {"PEERSET|GENERAL|FACT SHEET", "ShowFactSheet_Modulewise"},
        {"INDUSTRY|GENERAL|FACT SHEET", "ShowFactSheet_Modulewise"},
        {"FACT SHEET|FACT SHEET|ACTUAL", "ShowFactSheet_Modulewise"},
        {"FACT SHEET|FACT SHEET|BALANCE SHEET", "TfrmBalFinProf.ShowFactSheet"},
        {"COMPANY|NEWS|NEWS", "ShowNewsReport"},
        {"PEERSET|PEERSET|NEWS", "ShowNewsReport"},
        {"COMPANY|CUSTOMISED SCREENS|X~Y", "ShowCustomScreen"},
        {"COMPANY|USER TEMPLATES|Mine", "RunTemplate"},
        {"COMPANY|CORPORATE ACTION|BONUS", "ShowBulletin"},
        {"COMPANY|NOWHERE|BALANCE SHEET", ""},
        {"PRODUCT|FINANCE|cost", "Costs"},
        {"PRODUCT|Y|Balance Sheet", "ShowTPBalanceSheet"},
        {"COMMODITY|COMMODITY SHEET|PRICE", "BuildFormattedDisplay"},
        {"COMMODITY|REPORTSC|NEWS", "ShowReportPages"},
        {"SECTOR|SECTOR SHEET|P & L", "SectorAggregateFinance"},
        {"SECTOR|REPORTSS|SECTOR TREND", "ShowReportPages"},
        {"BOTH|ALL REPORTS|LATEST 30 DAYS", "OpenKIVReports"},
    };
    const RoutingDesk desk;
    for (const auto& [request, routine] : cases) {
        const ScreenNode* node = desk.registry.find(requestFrom(request)).node;
        EXPECT_EQ(QString(node ? node->routine : ""), routine) << request;
    }
}
