#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// Dividends, and what they yielded on the price at the end of their year.
const ListScreen DividendHistory{
    .sql = R"(
        SELECT A.YRC, A.DIVR, A.ANNDIVP, A.ANNDIVP * B.FV / NULLIF(H."CLOSE", 0) AS YIELD
        FROM AG A JOIN BS1 B ON B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC
        LEFT JOIN HILOW H ON H.CO_CODE = A.CO_CODE AND H.YRC = A.YRC
        WHERE A.CO_CODE = :CODE AND A.YRC <> 0 ORDER BY A.YRC $ORDER)",
    .fields = {{.column = "YRC"},
               {.column = "DIVR", .pattern = "0.00"},
               {.column = "ANNDIVP", .pattern = "0.00"},
               {.column = "YIELD", .pattern = "0.00"}},
    .periodField = "YRC",
};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowDividendHistory", DividendHistory);
});

} // namespace
