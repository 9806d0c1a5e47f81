#include "reports/statement/segment_statement.h"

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
        return segments.figure(row.field, period) + 0;
    const SegmentItem item = itemOf(row);
    const Number figure = segments.figure(item, row.caption, period);
    return figure ? Figure(figure) : figure.isMissing() ? "" : "no";
}

} // namespace

StatementGrid segmentStatement(TFIBXConnection& database, int company, const SegmentTable& table,
                               const QString& length)
{
    const auto segments = std::make_shared<SegmentFigures>(database, company, table);
    const QList<BookPeriod> shown =
        withYearBefore(segments->periods(), table.results == "Q" ? QuartersShown : OthersShown);

    const QString layout = table.name == "SEGMENTRESULT" ? "SEGMENT_FMT" : "CON_SEGMENT_FMT";
    StatementGrid grid{.rows = readLayout(database, layout, {})};
    QList<int> periods;
    for (const BookPeriod& period : shown) {
        const QString caption = PeriodCaption(period.number, length);
        grid.columns << StatementColumn{.heading = (caption + " " + QString::number(period.period)).trimmed(),
                                        .period = period};
        periods << period.period;
    }
    grid.figure = [segments](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(*segments, row, column.period.period);
    };
    grid.subItems = [segments, periods](const LayoutRow& row) {
        return segments->rows(itemOf(row), periods,
                              {.field = row.field, .currOpt = row.currOpt, .parentField = row.field});
    };
    return grid;
}
