#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// What a company spends on research, a column for each year.
const ListScreen Research{
    .sql = R"(
        SELECT YRC, CAPITAL, RECURRING, CAPITAL + RECURRING AS TOTAL, PERCENTAGE
        FROM PFRD WHERE CO_CODE = :CODE AND YRC IN
            (SELECT FIRST $YEARS YRC FROM PFRD WHERE CO_CODE = :CODE ORDER BY YRC DESC)
        ORDER BY YRC $ORDER)",
    .fields = {{.column = "YRC"},
               {.column = "CAPITAL", .pattern = "0.00"},
               {.column = "RECURRING", .pattern = "0.00"},
               {.column = "TOTAL", .pattern = "0.00"},
               {.column = "PERCENTAGE", .pattern = "0.00"}},
    .periodField = "YRC",
    .recordsAcross = true,
};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowResearchAndDevelopment", Research);
});

} // namespace
