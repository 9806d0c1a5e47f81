#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// The power and fuel that go into one unit of each product.
const ListScreen PerProduct{
    .sql = R"(
        SELECT P.YRC, P.PRNAME, P.NAME, P.RATE, U.NAME AS UNIT
        FROM PFDATAUNIT P JOIN PFUM U ON U.UOM = P.UOM
        WHERE P.CO_CODE = :CODE AND P."YEAR" IN
            (SELECT FIRST $YEARS DISTINCT "YEAR" FROM PFDATAUNIT WHERE CO_CODE = :CODE ORDER BY "YEAR" DESC)
        ORDER BY P.YRC $ORDER, P.PRNAME, P.NAME)",
    .fields = {{"Products/Energy Type", "NAME"}, {"Quantity", "RATE", "0.00####"}, {"Units", "UNIT"}},
    .periodField = "YRC",
    .sections = {"YRC", "PRNAME"},
};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowPowerFuelUnitwise",
                 reported("Error in Function Power And Fuel Product in module Finance - ", PerProduct));
});

} // namespace
