#include "core/database/connection.h"
#include "core/figures/segment_figures.h"
#include "core/session/session.h"
#include "finance/results/result_window.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"

namespace {

constexpr int QuartersShown = 8;
constexpr int OthersShown = 4;

// Where a record has the segments of a row.
SegmentItem itemOf(const LayoutRow& row)
{
    static const QHash<QString, SegmentItem> items{{"STO", segmentItem("STOSEG", "STO")},
                                                   {"PBT", segmentItem("PBTSEG", "PBT")},
                                                   {"CAPEMP", segmentItem("CAPSEG", "CAP")}};
    return items.value(row.field.toUpper());
}

// The latest ones, each beside the same one a year before. None is shown twice.
QList<BookPeriod> withYearBefore(const QList<BookPeriod>& periods, int count)
{
    QList<BookPeriod> shown;
    for (const BookPeriod& latest : periods.mid(0, count)) {
        if (shown.contains(latest))
            continue;
        shown << latest;
        for (const BookPeriod& other : periods) {
            if (other.period == latest.period - 100)
                shown << other;
        }
    }
    return shown;
}

Figure figureOf(SegmentFigures& segments, const LayoutRow& row, int period)
{
    if (!row.isSegment)
        return segments.figure(row.field, period).value_or(0);
    const SegmentItem item = itemOf(row);
    if (const std::optional<double> figure = segments.figure(item, row.caption, period))
        return *figure;
    return segments.has(item, row.caption, period) ? "no" : "";
}

// What the segments of a company have earned in each quarter, half, year or nine months. Rows open into the
// single segments.
ScreenResult showSegmentResults(const ScreenRequest& request, Desk& desk)
{
    const bool isReported = request.hChild.compare("REPORTED", Qt::CaseInsensitive) == 0;
    const SegmentTable table{.name = isReported ? "SEGMENTRESULT" : "CONSEGMENTRESULT",
                             .kind = request.options.value("kind").toInt(),
                             .results = request.hParent.left(1).toUpper()};
    const auto segments =
        std::make_shared<SegmentFigures>(*g_Connection, request.code.trimmed().toInt(), table);
    const QList<BookPeriod> shown =
        withYearBefore(segments->periods(), table.results == "Q" ? QuartersShown : OthersShown);

    StatementGrid grid{.rows = readLayout(*g_Connection, isReported ? "SEGMENT_FMT" : "CON_SEGMENT_FMT", {})};
    QList<int> periods;
    for (const BookPeriod& period : shown) {
        const QString caption = PeriodCaption(period.number, request.hParent);
        grid.columns << StatementColumn{.heading = (caption + " " + QString::number(period.period)).trimmed(),
                                        .period = period};
        periods << period.period;
    }
    if (grid.isEmpty())
        return ScreenResult::noData();
    grid.figure = [segments](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(*segments, row, column.period.period);
    };
    grid.subItems = [segments, periods](const LayoutRow& row) {
        return segments->rows(itemOf(row), periods,
                              {.field = row.field, .currOpt = "B", .parentField = row.field});
    };
    grid.splitColumns = g_SplitScreens;

    TFrmBsPL* window = openStatement(request, desk, grid);
    offerSegments(*window, table);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSegmentResults",
                 reported("Error in Function Segment Quarterly in module Finance - ", showSegmentResults));
});

} // namespace
