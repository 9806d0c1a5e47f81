#include "reports/column_headings.h"
#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// What a bank has at stake in each industry.
const ListScreen ByIndustry{
    .sql = R"(
        SELECT YRC, SECT_NAME, FUND, NONFUND, CAPS, AGGEXP, TOTAGGEXP
        FROM INDAGGEXP WHERE CO_CODE = :CODE ORDER BY YRC DESC, SECT_NAME)",
    .fields = {{.column = "YRC"},
               {.column = "SECT_NAME"},
               {.column = "FUND", .pattern = "0.00"},
               {.column = "NONFUND", .pattern = "0.00"},
               {.column = "CAPS", .pattern = "0.00"},
               {.column = "AGGEXP", .pattern = "0.00"},
               {.column = "TOTAGGEXP", .pattern = "0.00"}},
    .periodField = "YRC",
};

// What a bank has at stake by the weight of the risk, in the latest year. Each kind of asset has a line.
const ListScreen ByRisk{
    .sql = "SELECT FIRST 1 * FROM CRERWA WHERE CO_CODE = :CODE ORDER BY YRC DESC",
    .fields = {{},
               {"Year End", "YRC"},
               {"Book Value", "LHBV*", "0.00", "B", "Below 100% RWA"},
               {"RWA Value", "LHRWA*", "0.00", "B", "Below 100% RWA"},
               {"Book Value", "EHBV*", "0.00", "B", "100% RWA"},
               {"RWA Value", "EHRWA*", "0.00", "B", "100% RWA"},
               {"Book Value", "AHBV*", "0.00", "B", "Above 100% RWA"},
               {"RWA Value", "AHRWA*", "0.00", "B", "Above 100% RWA"},
               {"Book Value", "GTBV*", "0.00", "B", "Grand Total"},
               {"RWA Value", "GTRWA*", "0.00", "B", "Grand Total"}},
    .periodField = "YRC",
    .lines = {{"ADV"},
              {"INV"},
              {"OA"},
              {.key = "TF", .isTotal = true},
              {},
              {"MR"},
              {"NMR"},
              {.key = "NF", .isTotal = true},
              {},
              {.key = "TC", .isTotal = true}},
};

// The captions of its lines are those of the display format, below that of the heading.
ScreenResult showByRisk(const ScreenRequest& request, Desk& desk)
{
    ListScreen list = ByRisk;
    const QList<ColumnHeading> captions = columnHeadings(request);
    list.fields.first().heading = captions.value(1).text;
    for (int i = 0; i < list.lines.size(); ++i) {
        ListLine& line = list.lines[i];
        line.caption = captions.value(i + 2, {line.key, {}}).text;
    }
    return list(request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowIndustrywiseExposure", ByIndustry);
    registry.add("ShowCreditRiskExposure", showByRisk);
});

} // namespace
