#include "reports/screen_nodes.h"

namespace {

const ScreenNode ProductNodes[] = {
    {"", "", "FINISHED PRODUCTS", "ShowFinishedProducts"},
    {"", "", "RAW MATERIALS", "ShowRawMaterials"},
    {"", "", "", "ProductAnalysis"},
};

const ScreenFile screens([](ScreenRegistry& registry) { addNodes(registry, "ShowProducts", ProductNodes); });

} // namespace
