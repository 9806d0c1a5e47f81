#include "sector/views/display_chart.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "sector/views/display_query.h"

namespace {

// Years lie one above the other when all of them are shown as this one.
constexpr int CommonYear = 2005;

QColor lineColour(int line)
{
    static const QColor first[] = {Qt::red,   "#80ff00", Qt::blue,  Qt::white, "#ffff00",
                                   "#008080", "#000080", "#800000", "#00ff00", "#808000",
                                   "#800080", "#c0c0c0", "#00ffff", Qt::black};
    static const QColor others[] = {Qt::red,   "#008000", "#ffff00", Qt::blue,  Qt::white, "#808080",
                                    "#ff00ff", "#008080", "#000080", "#800000", "#00ff00", "#808000",
                                    "#800080", "#c0c0c0", "#00ffff", Qt::black};
    const int count = int(std::size(first));
    return line < count ? first[line] : others[(line - count) % int(std::size(others))];
}

struct Point
{
    QDate date;
    double value;
};

// What the database says about one chart.
class ChartFormat
{
public:
    explicit ChartFormat(int id)
        : m_row(g_Connection->select("SELECT * FROM GRAPHDISPFMT WHERE GRAPHID = ?", {id}))
    {
    }

    bool isEmpty() const { return m_row.RecordCount() == 0; }
    QString text(const char* column) const { return m_row.FieldByNameAsString(column).trimmed(); }
    bool hasDatesAcross() const { return text("DATEINXORYAXIS").toUpper() == "X"; }
    bool isByYear() const { return text("TIMESERIES").toUpper() == "T"; }

    // The field whose figures are drawn; -1: the view has none of that name.
    int fieldOf(const DisplayFormat& format) const
    {
        const QString wanted = suppliedSql(text(hasDatesAcross() ? "YAXIS" : "XAXIS"));
        for (int i = 0; i < format.fields.size(); ++i) {
            if (format.fields.at(i).expression.compare(wanted, Qt::CaseInsensitive) == 0)
                return i;
        }
        return -1;
    }

private:
    TRecordSet m_row;
};

std::vector<Point> pointsOf(const SectorView& view, const DisplayRecords& records, int field)
{
    std::vector<Point> points;
    for (const DisplayRow& row : records.rows) {
        for (auto value = row.values.cbegin(); value != row.values.cend(); ++value) {
            const auto& [of, period] = value.key();
            if (of != field || !period.isValid())
                continue;
            const bool isYear = view.step() == Step::Year;
            points.push_back(
                {isYear ? QDate(period.year(), row.period.month(), 1) : period, value->toDouble()});
        }
    }
    std::ranges::sort(points, {}, &Point::date);
    return points;
}

void addYears(ChartDocument& chart, const std::vector<Point>& points)
{
    std::map<int, std::vector<Point>, std::greater<>> years;
    for (const Point& point : points)
        years[point.date.year()].push_back(point);
    for (const auto& [year, ofYear] : years) {
        ChartSeries& line = chart.addSeries(QString::number(year));
        for (const Point& point : ofYear)
            line.add(point.date.addYears(CommonYear - year), point.value);
    }
}

} // namespace

ChartDocument displayChart(const SectorView& view, const DisplayFormat& format, const DisplayRecords& shown,
                           DisplayQuery& query)
{
    ChartDocument chart;
    if (view.sub.chart == 0)
        return chart;
    const ChartFormat wanted(view.sub.chart);
    const int field = wanted.isEmpty() ? -1 : wanted.fieldOf(format);
    if (field < 0)
        return chart;

    DisplayRecords records = shown;
    const bool isFirst = !view.from.isValid() && !view.to.isValid() && view.frequency.isNull();
    if (isFirst) {
        SectorView longer = view;
        longer.sub.periods = wanted.text("PERIOD");
        if (const QList<DateRange> times = shownTimes(longer, format, query.allTimes()); times != shown.times)
            records = query.read(times);
    }
    const std::vector<Point> points = pointsOf(view, records, field);

    const bool isDaily = view.step() == Step::Day || view.step() == Step::Week;
    if (wanted.isByYear() && !isDaily) {
        addYears(chart, points);
        chart.xReading = "MMM";
    } else {
        ChartSeries& line = chart.addSeries(wanted.text("YAXISVALUE"));
        for (const Point& point : points)
            line.add(point.date, point.value);
    }
    for (int i = 0; i < int(chart.series.size()); ++i) {
        chart.series[i].colour = lineColour(i);
        chart.series[i].lineWidth = 2;
    }
    chart.legend = chart.series.size() > 1 ? LegendPlace::Top : LegendPlace::None;
    chart.xVertical = !wanted.hasDatesAcross();
    chart.xFormat = isDaily ? QString("dd/MM/yyyy") : datePattern(wanted.text("DISPDATEFORMAT"));
    chart.xTitle = isDaily ? QString("Date") : wanted.text("XAXISVALUE");
    ValueAxis& axis = chart.panes[0].left;
    axis.title = wanted.text("YAXISVALUE");
    if (chart.xVertical)
        std::swap(chart.xTitle, axis.title);
    axis.format = "#,##0.##";
    axis.tenthOnBothSides = true;
    if (points.size() == 1) {
        axis.minimum = points.front().value;
        axis.maximum = 2 * points.front().value;
    }
    return chart;
}
