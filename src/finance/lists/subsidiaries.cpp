#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// A column for each subsidiary. Where its figures have changed it has several, each with the latest year in
// which they held.
const ListScreen Subsidiaries{
    .sql = R"(
        SELECT SUBNAME, MAX(YRC) AS YRC, NOOFSHARE, FV, INVCOST, PER_HOLD, SUB_YRC, DEALTNP, NDEALTNP, DEALTCNP,
               NDEALTCNP, EQCSUB, RESSUB, FIXASSETS, NCASSETS, STOSUB, PATSUB, PROD1SUB, PROD2SUB
        FROM SUBSIND WHERE CO_CODE = :CODE
        GROUP BY SUBNAME, NOOFSHARE, FV, INVCOST, PER_HOLD, SUB_YRC, DEALTNP, NDEALTNP, DEALTCNP, NDEALTCNP,
                 EQCSUB, RESSUB, FIXASSETS, NCASSETS, STOSUB, PATSUB, PROD1SUB, PROD2SUB
        ORDER BY 2 DESC, SUBNAME)",
    .fields = {{.column = "SUBNAME"},
               {.column = "YRC"},
               {.column = "NOOFSHARE"},
               {.column = "FV", .pattern = "0.00"},
               {.column = "INVCOST", .pattern = "0.00"},
               {.column = "PER_HOLD", .pattern = "0.00"},
               {.column = "SUB_YRC"},
               {.column = "DEALTNP", .pattern = "0.00"},
               {.column = "NDEALTNP", .pattern = "0.00"},
               {.column = "DEALTCNP", .pattern = "0.00"},
               {.column = "NDEALTCNP", .pattern = "0.00"},
               {.column = "EQCSUB", .pattern = "0.00"},
               {.column = "RESSUB", .pattern = "0.00"},
               {.column = "FIXASSETS", .pattern = "0.00"},
               {.column = "NCASSETS", .pattern = "0.00"},
               {.column = "STOSUB", .pattern = "0.00"},
               {.column = "PATSUB", .pattern = "0.00"},
               {.column = "PROD1SUB", .align = Qt::AlignLeft},
               {.column = "PROD2SUB", .align = Qt::AlignLeft}},
    .periodField = "YRC",
    .opensEmpty = true,
    .recordsAcross = true,
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowSubsidiaries", Subsidiaries); });

} // namespace
