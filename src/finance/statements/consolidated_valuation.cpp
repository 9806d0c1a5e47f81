#include "core/figures/company_figures.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/section_sheet.h"
#include "reports/blocks/valuation_ratios.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"

namespace {

// A company without consolidated accounts has the captions alone.
ScreenResult showConsolidatedValuation(const ScreenRequest& request, Desk& desk)
{
    CompanyFigures company(*g_Connection, request.code.trimmed().toInt(), Accounts::Consolidated);
    GridDocument grid(1, 0);
    SectionSheet sheet(grid, company);
    if (request.options.value("kind") == "conttmval")
        ShowTtmValuationSection(sheet);
    else
        ShowValuationRatioSection(sheet);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    return ScreenResult::window(openGrid(request, desk, std::move(grid)));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowConsolidatedValuation", [](const ScreenRequest& request, Desk& desk) {
        const QString complaint = "Error in Function " + request.hChild + " in module Finance - ";
        return reported(complaint, showConsolidatedValuation)(request, desk);
    });
});

} // namespace
