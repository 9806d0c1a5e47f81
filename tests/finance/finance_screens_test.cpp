#include "finance/finance_fixture.h"

#include "support/fakes.h"

namespace {

TEST_F(FinanceScreens, FindTheRoutineOfEachNode)
{
    const struct
    {
        const char* module;
        const char* parent;
        const char* screen;
        const char* routine;
        const char* kind;
    } cases[] = {
        {"company", "Quarterly", "Reported", "ShowQuarterlyResults", ""},
        {"COMPANY", "9 MONTHS", "REPORTED", "ShowFullYearlyResults", ""},
        {"COMPANY", "MONTHLY", "REPORTED", "", ""},
        {"COMPANY", "QUARTERLY", "INDEXING CONSOLIDATED", "ShowQuarterlyIndexing", "CON"},
        {"COMPANY", "FULL YEARLY", "INDEXING", "ShowFullYearIndexing", ""},
        {"COMPANY", "QUARTERLY", "CONSOLIDATED RESULTS", "ShowConsolidatedQuarterlyResults", ""},
        {"COMPANY", "HALF YEARLY", "CONSOLIDATED RESULTS", "ShowConsolidatedResults", ""},
        {"COMPANY", "FINANCE", "FINANCIAL OVERVIEW (CONSOLIDATED)", "ShowFinancialOverview", ""},
        {"COMPANY", "RATIOS", "VALUATION RATIOS", "ShowKeyRatios", "value"},
        {"COMPANY", "FINANCE", "SEGMENT FINANCE", "ShowSegmentFinance", "1"},
        {"INDUSTRY", "ANY", "BALANCE SHEET", "ShowGroupBalanceSheet", ""},
        {"PEERSET", "RESULTS", "QUARTERLY", "ShowAggregateResults", ""},
        {"HOUSE", "FINANCE", "QUARTERLY", "", ""},
        {"BANKER", "FINANCE", "BALANCE SHEET", "", ""},
    };
    QString called;
    for (const auto& node : cases) {
        FakeDesk other;
        if (*node.routine) {
            other.registry.add(node.routine, [&called, routine = QString(node.routine)](
                                                 const ScreenRequest& request, Desk&) {
                called = routine + request.options.value("kind").toString();
                return ScreenResult::nothing();
            });
        }
        called.clear();
        ScreenRequest request = requestFor(6, node.screen);
        request.module = node.module;
        request.hParent = node.parent;
        EXPECT_TRUE(ShowFinanceScreen(request, other).message().isEmpty());
        EXPECT_EQ(called, QString(node.routine) + node.kind) << node.parent << ">" << node.screen;
    }
    EXPECT_EQ(ShowFinanceScreen(requestFor(-1, "SEGMENT FINANCE"), desk).message(), "No Data Found");
}

} // namespace
