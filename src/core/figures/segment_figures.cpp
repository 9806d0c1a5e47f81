#include "core/figures/segment_figures.h"

#include "core/database/connection.h"

#include <numeric>

namespace {

constexpr int MostSegments = 10;

} // namespace

QList<int> segmentKinds(TFIBXConnection& database, int company, const QString& table, const QString& results)
{
    QString sql = "SELECT DISTINCT SEGTYPE FROM " + sqlName(table) + " WHERE CO_CODE = ?";
    SqlValues values{company};
    if (!results.isEmpty()) {
        sql += " AND RTYPE = ?";
        values.add(results);
    }
    QList<int> kinds;
    for (TRecordSet found = database.select(sql + " ORDER BY SEGTYPE", values); !found.Eof();
         found.MoveNext())
        kinds << found.FieldAsInteger(0);
    return kinds;
}

SegmentItem segmentItem(const QString& names, const QString& figures)
{
    SegmentItem item;
    for (int i = 1; i <= MostSegments; ++i)
        item << SegmentPlace{names + QString::number(i), figures + QString::number(i)};
    return item;
}

SegmentFigures::SegmentFigures(TFIBXConnection& database, int company, const SegmentTable& table)
{
    QString sql = "SELECT * FROM " + sqlName(table.name) + " WHERE CO_CODE = ? AND SEGTYPE = ?";
    SqlValues values{company, table.kind};
    if (!table.results.isEmpty()) {
        sql += " AND RTYPE = ?";
        values.add(table.results);
    }
    m_records = database.select(sql + " ORDER BY YRC DESC", values);
    const auto whole = [this](const char* column) {
        return m_records.HasField(column) ? m_records.FieldByNameAsInteger(column) : 0;
    };
    for (; !m_records.Eof(); m_records.MoveNext())
        m_periods << BookPeriod{table.name, whole("YRC"), whole("NOOFMONTHS"), whole("NOM")};
}

bool SegmentFigures::has(int period) const
{
    return std::ranges::find(m_periods, period, &BookPeriod::period) != m_periods.end();
}

bool SegmentFigures::moveTo(int period)
{
    return has(period) && m_records.MoveTo({{"YRC", period}});
}

// In the order of their places. Some companies have "Others" twice.
const QList<SegmentFigures::Segment>& SegmentFigures::segments(const SegmentItem& item, int period)
{
    const auto [found, isNew] =
        m_segments.try_emplace({item.isEmpty() ? QString() : item.first().figure, period});
    QList<Segment>& segments = found->second;
    if (!isNew || !moveTo(period))
        return segments;
    for (const SegmentPlace& place : item) {
        const QString name = m_records.FieldByNameAsString(place.name).trimmed();
        if (name.isEmpty())
            continue;
        const Number figure = this->figure(place.figure, period);
        const auto same = std::find_if(segments.begin(), segments.end(), [&name](const Segment& segment) {
            return segment.name.compare(name, Qt::CaseInsensitive) == 0;
        });
        if (same == segments.end())
            segments << Segment{name, figure};
        else
            same->figure += figure;
    }
    return segments;
}

QStringList SegmentFigures::names(const SegmentItem& item, const QList<int>& periods)
{
    QStringList names;
    for (const int period : periods) {
        for (const Segment& segment : segments(item, period)) {
            if (!names.contains(segment.name, Qt::CaseInsensitive))
                names << segment.name;
        }
    }
    return names;
}

QList<LayoutRow> SegmentFigures::rows(const SegmentItem& item, const QList<int>& periods, LayoutRow like)
{
    QList<LayoutRow> rows;
    like.isSegment = true;
    for (const QString& name : names(item, periods)) {
        like.caption = name;
        rows << like;
    }
    return rows;
}

Number SegmentFigures::figure(const SegmentItem& item, const QString& segment, int period)
{
    for (const Segment& one : segments(item, period)) {
        if (one.name.compare(segment, Qt::CaseInsensitive) == 0)
            return one.figure;
    }
    return {};
}

Number SegmentFigures::total(const SegmentItem& item, int period)
{
    const QList<Segment>& all = segments(item, period);
    if (all.isEmpty())
        return {};
    return std::accumulate(all.begin() + 1, all.end(), all.first().figure,
                           [](const Number& sum, const Segment& segment) { return sum + segment.figure; });
}

Number SegmentFigures::figure(const QString& column, int period)
{
    return moveTo(period) ? m_records.FieldByNameAsNumber(column) : Number();
}
