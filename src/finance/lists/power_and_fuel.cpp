#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// What a company buys in a year.
const ListScreen InBulk{
    .sql = R"(
        SELECT P.YRC, P.NAME, P.QUANTITY, U.NAME AS UNIT, P.RATE, P.TOTALCOST
        FROM PFDATABULK P JOIN PFUM U ON U.UOM = P.UOM
        WHERE P.CO_CODE = :CODE AND P."YEAR" IN
            (SELECT FIRST $YEARS DISTINCT "YEAR" FROM PFDATABULK WHERE CO_CODE = :CODE ORDER BY "YEAR" DESC)
        ORDER BY P.YRC $ORDER, P.NAME)",
    .fields = {{.column = "NAME"},
               {.column = "QUANTITY", .pattern = "0.00"},
               {.column = "UNIT"},
               {.column = "RATE", .pattern = "0.00"},
               {.column = "TOTALCOST", .pattern = "0.00"}},
    .periodField = "YRC",
    .sections = {"YRC"},
};

// What goes into one unit of each product.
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
    registry.add("ShowPowerFuelConsumption",
                 reported("Error in Function Power And Fuel Consumption in module Finance - ", InBulk));
    registry.add("ShowPowerFuelUnitwise",
                 reported("Error in Function Power And Fuel Product in module Finance - ", PerProduct));
});

} // namespace
