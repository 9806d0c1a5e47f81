#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// Bonus shares, with book value and earnings of a share before them. Some periods are years alone.
const ListScreen BonusHistory{
    .sql = "SELECT \"YEAR\", RATIO, BV, EPS, YRC FROM BONUS WHERE CO_CODE = :CODE "
           "ORDER BY IIF(YRC < 10000, YRC * 100 + 3, YRC) $ORDER",
    .fields = {{.column = "YEAR"},
               {.column = "RATIO", .align = Qt::AlignHCenter},
               {.column = "BV", .pattern = "0.00"},
               {.column = "EPS", .pattern = "0.00"},
               {.column = "YRC", .hidden = true}},
    .periodField = "YRC",
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowBonusHistory", BonusHistory); });

} // namespace
