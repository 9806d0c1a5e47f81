#include "core/database/connection.h"
#include "core/figures/segment_figures.h"
#include "core/session/session.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"

namespace {

struct Tables
{
    QString figures;
    QString assets; // and what else has to do with capital
    QString layout;
    QString subItems;
};

const Tables Standalone{"FINSEG", "FINSEGCA", "SEGMENT_DISP_FMT", "SEGMENT_SUB_DISP_FMT"};
const Tables Consolidated{"CONSEG", "CONSEGCA", "CON_SEGMENT_DISP_FMT", "CON_SEGMENT_SUB_DISP_FMT"};

// One kind of segments of a company, year by year.
class SegmentYears
{
public:
    SegmentYears(int company, int kind, const Tables& tables)
        : m_figures(*g_Connection, company, {tables.figures, kind}),
          m_assets(*g_Connection, company, {tables.assets, kind}),
          m_subItems(readLayout(*g_Connection, tables.subItems, {.shown = {}}))
    {
    }

    QList<BookPeriod> latest(int count) const { return m_figures.periods().mid(0, count); }

    Figure figure(const LayoutRow& row, int year)
    {
        SegmentFigures& table = tableOf(row);
        if (!row.isSegment)
            return table.has(year) ? Figure(table.figure(row.field, year).value_or(0)) : "";
        const SegmentItem item = itemOf(row.parentField);
        const bool isThere = g_SplitScreens || table.has(item, row.caption, year);
        return isThere ? Figure(table.figure(item, row.caption, year).value_or(0)) : "";
    }

    // The segments of all these years; rows of the layout that stand for none follow as they are.
    QList<LayoutRow> subItems(const LayoutRow& parent, const QList<int>& years)
    {
        QList<LayoutRow> segments, others;
        for (const LayoutRow& item : std::as_const(m_subItems)) {
            if (item.parentField.compare(parent.field, Qt::CaseInsensitive) != 0)
                continue;
            if (!item.isSegment)
                others << item;
            else if (segments.isEmpty())
                segments = tableOf(item).rows(itemOf(parent.field), years, item);
        }
        return segments + others;
    }

private:
    SegmentFigures& tableOf(const LayoutRow& row) { return row.table.endsWith("CA") ? m_assets : m_figures; }

    SegmentItem itemOf(const QString& parentField) const
    {
        SegmentItem item;
        for (const LayoutRow& place : m_subItems) {
            if (place.isSegment && place.parentField.compare(parentField, Qt::CaseInsensitive) == 0)
                item << SegmentPlace{place.caption, place.field};
        }
        return item;
    }

    SegmentFigures m_figures;
    SegmentFigures m_assets;
    QList<LayoutRow> m_subItems;
};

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
ScreenResult showSegmentFinance(const ScreenRequest& request, Desk& desk)
{
    const bool isConsolidated = request.hChild.startsWith("CONSOLIDATED", Qt::CaseInsensitive);
    const Tables& tables = isConsolidated ? Consolidated : Standalone;
    const int kind = request.options.value("kind").toInt();
    const auto years = std::make_shared<SegmentYears>(request.code.trimmed().toInt(), kind, tables);

    StatementGrid grid{.rows = readLayout(*g_Connection, tables.layout, {})};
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
    for (LayoutRow& row : grid.rows) {
        if (row.field == "-")
            row.field.clear(); // a caption alone
    }
    grid.figure = [years](const LayoutRow& row, const StatementColumn& column) {
        return years->figure(row, column.period.period);
    };
    grid.subItems = [years, shown](const LayoutRow& row) { return years->subItems(row, shown); };
    grid.splitColumns = g_SplitScreens;

    TFrmBsPL* window = openStatement(request, desk, grid);
    offerKinds(*window, tables.figures, kind);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSegmentFinance",
                 reported("Error in Function Segment Finance in module Finance - ", showSegmentFinance));
});

} // namespace
