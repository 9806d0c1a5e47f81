#include "core/database/connection.h"
#include "core/figures/segment_years.h"
#include "core/session/session.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"

namespace {

// Go shows the kind of segments chosen.
void offerKinds(TFrmBsPL& window, const QString& table, int shown)
{
    QStringList entries;
    for (const int kind : segmentKinds(*g_Connection, window.identity().code.trimmed().toInt(), table))
        entries << SegmentCaption(kind);
    window.setEntries("CmbDetail", entries)->selectText(SegmentCaption(shown));
    window.setViewCaption(SegmentCaption(shown));
    window.setGo(
        [&window] {
            ScreenRequest request = window.request();
            request.options.insert("kind", QString::number(SegmentKind(window.choice("CmbDetail"))));
            return window.desk().run("ShowSegmentFinance", request);
        },
        "Button1");
    window.showLists({"CmbDetail"});
}

// Sales, profits, assets and liabilities of a company's segments in its latest years.
ScreenResult showSegmentFinance(ScreenRequest request, Desk& desk)
{
    const Accounts accounts = request.hChild.startsWith("CONSOLIDATED", Qt::CaseInsensitive)
                                  ? Accounts::Consolidated
                                  : Accounts::Standalone;
    if (!request.options.contains("kind")) {
        const QList<int> kinds =
            segmentKinds(*g_Connection, request.code.trimmed().toInt(), SegmentYears::table(accounts));
        if (kinds.isEmpty())
            return ScreenResult::noData();
        request.options.insert("kind", QString::number(kinds.first()));
    }
    const int kind = request.options.value("kind").toInt();
    const auto years =
        std::make_shared<SegmentYears>(*g_Connection, request.code.trimmed().toInt(), kind, accounts);

    StatementGrid grid{.rows = years->rows()};
    QList<int> shown;
    for (const BookPeriod& year : years->latest(g_FinanceYears)) {
        grid.columns << StatementColumn{.heading = QString("%1(%2)").arg(year.period).arg(year.months),
                                        .period = year};
        shown << year.period;
    }
    if (grid.isEmpty())
        return ScreenResult::noData();
    if (!g_Session.settings.newestYearFirst())
        std::reverse(grid.columns.begin(), grid.columns.end());
    grid.figure = [years](const LayoutRow& row, const StatementColumn& column) -> Figure {
        if (const Number figure = years->figure(row, column.period.period))
            return figure;
        return row.isSegment && g_SplitScreens ? Figure(0.0) : Figure("");
    };
    grid.subItems = [years, shown](const LayoutRow& row) { return years->subItems(row, shown); };
    grid.splitColumns = g_SplitScreens;

    TFrmBsPL* window = openStatement(request, desk, grid);
    offerKinds(*window, SegmentYears::table(accounts), kind);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSegmentFinance",
                 reported("Error in Function Segment Finance in module Finance - ", showSegmentFinance));
});

} // namespace
