#include "company/lists/all_companies.h"

#include "reports/list/list_grid.h"
#include "reports/open_grid.h"

ScreenResult openForAllCompanies(const QString& caption, const ScreenRequest& request, Desk& desk,
                                 const GridDocument& grid, const QList<ChainedChoice>& choices)
{
    ScreenRequest own;
    own.hChild = own.dChild = caption;
    own.options = request.options;
    own.currency = request.currency;
    own.unit = request.unit;
    auto* window = openGrid(own, desk, grid);
    window->setProperty("tabText", caption);
    window->setTitles(caption, caption);
    showChoices(*window, choices);
    return ScreenResult::window(window);
}

GridDocument foundGrid(const ListScreen& list, const ScreenRequest& request, const TRecordSet& records)
{
    if (records.RecordCount() > 0)
        return listGrid(list, request, records);
    GridDocument grid(1, 1);
    grid.setText(0, 0, "Data not found");
    return grid;
}
