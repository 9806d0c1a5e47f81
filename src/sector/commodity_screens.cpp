#include "reports/screen_nodes.h"

namespace {

const ScreenNode nodes[] = {
    {"", "", "ALL COMMODITIES PRICE INDEX", "ShowAllCommoditiesPriceIndex"},
    {"", "", "ALL COMMODITIES PRODUCTION", "ShowAllCommoditiesProduction"},
    {"", "", "ALL COMMODITIES PRICE", "ShowAllCommoditiesPrices"},
    {"", "", "ALL COMMODITIES INTERNATIONAL PRICE", "ShowAllCommoditiesPrices", "INTERNATIONAL"},
    {"", "", "ALL COMMODITIES EXPORTS", "ShowAllCommoditiesExports"},
    {"", "", "ALL COMMODITIES IMPORTS", "ShowAllCommoditiesImports"},
    {"", "", "ALL COMMODITIES FACTSHEET", "ShowAllCommoditiesFactSheet"},
    {"", "", "ALL COMMODITIES EXPORTS COUNTRYWISE", "ShowAllCommoditiesCountrywise"},
    {"", "", "COMMODITY FACTSHEET", "ShowCommodityView"},
    {"", "COMMODITY SHEET", "", "BuildFormattedDisplay"},
    {"", "", "USERS|PRODUCERS", "ShowCommodityUsersProducers"},
    {"", "", "LINKED SECTORS", "ShowCommodityLinkedSectors"},
};

const ScreenFile screens([](ScreenRegistry& registry) {
    addNodes(registry, "ShowCommodityListScreen", nodes);
});

} // namespace
