#include "finance/company_books.h"
#include "reports/screen_registry.h"

namespace {

// Ratios are shown as they are stored, year by year, whatever the currency.
struct RatioSet
{
    const char* kind; // as the node names it
    const char* figures;
    const char* layout;
    const char* unit = ""; // of those that are amounts
};

const RatioSet Sets[] = {
    {"kfr", "KEYFINRATIOS", "KEYFINRATIOS_FMT"},
    {"conkey", "CONKEYFINRATIOS", "KEYFINRATIOS_FMT"},
    {"value", "RATIOS", "VALUATION_RATIO"},
    {"dupont", "RATIOS", "DUPONT_RATIO"},
    {"ttm", "TTMRATIOS", "VALUATION_RATIO_TTM"},
    {"TIER", "TIERICAP", "TIER_FMT", "Rs. in Cr."},
    {"CRAR", "CRAR", "CRAR_FMT"},
    {"GRO", "GCRE", "GRO_FMT", "Rs. in Cr."},
};

ScreenResult showKeyRatios(const ScreenRequest& request, Desk& desk)
{
    const QString kind = request.options.value("kind").toString();
    const auto* set = std::find_if(std::begin(Sets), std::end(Sets),
                                   [&kind](const RatioSet& set) { return kind == QLatin1String(set.kind); });
    if (set == std::end(Sets))
        return ScreenResult::nothing();

    StatementGrid ratios = yearStatement(booksOf(request, {.figures = set->figures, .layout = set->layout}));
    if (ratios.isEmpty())
        return ScreenResult::noData();
    ratios.isMoney = false;
    ratios.unit = set->unit;
    TfrmChild* window = openStatement<TfrmChild>(request, desk, ratios);
    if (!ratios.unit.isEmpty())
        window->stayInRupees();
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowKeyRatios", [](const ScreenRequest& request, Desk& desk) {
        const QString complaint = "Error in Function " + request.hChild + " in module Finance - ";
        return reported(complaint, showKeyRatios)(request, desk);
    });
});

} // namespace
