#include "reports/screen_nodes.h"

namespace {

const ScreenNode nodes[] = {
    {"", "", "ALL SECTORS MCAP", "ShowSectorMcapNames"},
    {"", "", "MARKET CAP", "ShowSectorCompaniesMcap"},
    {"", "", "BALANCE SHEET|P & L", "SectorAggregateFinance"},
    {"", "", "KEY RATIOS", "SectorAggregateRatios"},
    {"", "", "CASH FLOW", "SectorAggregateCashFlow"},
    {"", "", "RAW MATERIALS|FINISHED PRODUCTS", "ShowSectorProducts"},
    {"", "", "COMMODITY PRICE", "ShowSectorCommodityPrices"},
};

const ScreenFile screens([](ScreenRegistry& registry) { addNodes(registry, "ShowSectorListScreen", nodes); });

} // namespace
