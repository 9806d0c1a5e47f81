#include "sector/lists/sector_list.h"

#include "core/database/record_set.h"
#include "platform/grid/grid_fit.h"
#include "platform/grid/prof_grid.h"
#include "sector/sector_links.h"

namespace {

// What the short names of spans stand for.
void addHints(GridDocument& grid)
{
    static const QHash<QString, QString> spans{{"WTD", "Week To Date"},
                                               {"MTD", "Month To Date"},
                                               {"QTD", "Quarter To Date"},
                                               {"YTD", "Year To Date"}};
    const int row = grid.fixedRows() - 1;
    for (int column = 0; column < grid.colCount(); ++column) {
        if (const QString span = spans.value(grid.text(column, row).left(3)); !span.isEmpty())
            grid.setHint(column, row, span);
    }
}

} // namespace

TISectorForm* openSectorList(const ListScreen& list, const ScreenRequest& request, Desk& desk)
{
    auto* window = openList<TISectorForm>(list, request, desk);
    if (!window)
        return nullptr;
    GridDocument& grid = window->document();
    addHints(grid);
    fitRows(grid, 0, grid.fixedRows() - 1, window->Grd->scheme().font);
    return window;
}

ScreenResult showSectorList(const ListScreen& list, const ScreenRequest& request, Desk& desk)
{
    TISectorForm* window = openSectorList(list, request, desk);
    return window ? ScreenResult::window(window) : ScreenResult::noData();
}

Selection subjectOf(const FieldReader& record, const QString& module, const QString& codeColumn,
                    const QString& nameColumn)
{
    return {module, record.FieldByNameAsString(codeColumn).trimmed(),
            record.FieldByNameAsString(nameColumn).trimmed()};
}

ListField commodityName(const QString& heading, const QString& column)
{
    const auto open = [column](GridWindow& window, const FieldReader& record) {
        return openFactSheet(window.desk(), subjectOf(record, "COMMODITY", "COMMODITYCODE", column));
    };
    return {.heading = heading, .column = column, .open = open, .hint = linkHint("Commodity FactSheet")};
}

ListField sectorName(const QString& heading)
{
    const auto open = [](GridWindow& window, const FieldReader& record) {
        return openMarketValues(window.desk(), subjectOf(record, "SECTOR", "SECTORCODE", "SECTORNAME"));
    };
    return {.heading = heading, .column = "SECTORNAME", .open = open, .hint = linkHint("Market Cap")};
}

ListField companyName()
{
    const auto open = [](GridWindow& window, const FieldReader& record) {
        return openCompanyOf(window, subjectOf(record, "COMPANY", "CO_CODE", "CO_NAME"));
    };
    return {.heading = "Company", .column = "CO_NAME", .open = open};
}

ListField figure(const QString& heading, const QString& column, const QString& over)
{
    return {.heading = heading, .column = column, .pattern = "0.00", .over = over};
}
