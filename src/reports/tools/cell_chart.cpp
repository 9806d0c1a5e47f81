#include "reports/tools/cell_chart.h"

#include "platform/grid/grid_document.h"
#include "platform/grid/grid_selection.h"
#include "platform/text/format_number.h"
#include "reports/tools/column_names.h"

#include <algorithm>
#include <cmath>

namespace {

// The lowest heading over a column.
QString headingOf(const GridDocument& grid, int column)
{
    for (int row = grid.fixedRows() - 1; row >= 0; --row) {
        const QString text = grid.text(column, row).simplified();
        if (!text.isEmpty() && isHeadingRow(grid, row))
            return text;
    }
    return {};
}

// With those above it where several columns have the same, as kinds of holders have on one date.
QMap<int, QString> headingsOf(const GridDocument& grid, const QList<int>& columns)
{
    QMap<int, QString> headings;
    QSet<QString> different;
    for (const int column : columns) {
        headings[column] = headingOf(grid, column);
        different << headings[column];
    }
    if (different.size() == headings.size())
        return headings;
    for (const NamedColumn& column : namedColumns(grid)) {
        if (headings.contains(column.column))
            headings[column.column] = column.name;
    }
    return headings;
}

// The first column, unless it only counts the rows: found companies go by their names.
int captionColumn(const GridDocument& grid)
{
    int row = grid.fixedRows();
    while (row < grid.rowCount() && grid.isEmpty(0, row))
        ++row;
    if (!headingOf(grid, 0).isEmpty() || !grid.isNumber(0, row))
        return 0;
    for (int column = 1; column < grid.colCount(); ++column) {
        if (grid.isColShown(column) && !grid.isEmpty(column, row) && !grid.isNumber(column, row))
            return column;
    }
    return 0;
}

QString captionOf(const GridDocument& grid, int row)
{
    return grid.text(captionColumn(grid), row).simplified();
}

struct Cells
{
    QList<int> rows;
    QList<int> columns;
};

// Rows and columns with selected figures that are seen.
Cells figuresIn(const GridDocument& grid, const GridSelection& selected)
{
    Cells cells{selected.rows(), selected.columns()};
    cells.rows.removeIf([&](int row) { return !grid.isRowShown(row); });
    // Statistics, which stand above the data, only where they alone are marked.
    const bool hasData = !cells.rows.isEmpty() && cells.rows.last() >= grid.fixedRows();
    cells.rows.removeIf(
        [&](int row) { return row < grid.fixedRows() && (hasData || isHeadingRow(grid, row)); });
    const int captions = captionColumn(grid);
    cells.columns.removeIf([&](int column) {
        return column < std::max(1, grid.fixedCols()) || column == captions || !grid.isColShown(column);
    });
    return cells;
}

// Time runs to the right, whatever the user's order of years is.
void sortByPeriod(QList<int>& columns, const GridDocument& grid)
{
    const auto period = [&](int column) { return grid.colData(column).period; };
    if (std::all_of(columns.begin(), columns.end(), period))
        std::stable_sort(columns.begin(), columns.end(), [&](int a, int b) { return period(a) < period(b); });
}

double valueAt(const GridDocument& grid, const GridSelection& selected, int column, int row)
{
    return selected.contains(column, row) ? grid.number(column, row).value_or(noValue) : noValue;
}

bool hasValue(const ChartSeries& series)
{
    return std::any_of(series.points.begin(), series.points.end(),
                       [](const ChartPoint& point) { return std::isfinite(point.y); });
}

void addColumn(ChartDocument& chart, const GridDocument& grid, const GridSelection& selected, int column,
               const QString& heading, const QList<int>& rows, SeriesKind kind)
{
    const auto dayOf = [&](int row) { return QDate::fromString(captionOf(grid, row), "dd/MM/yyyy"); };
    const bool areDays = std::all_of(rows.begin(), rows.end(), [&](int row) { return dayOf(row).isValid(); });
    chart.xKind = areDays ? XKind::Date : XKind::Text;
    ChartSeries& series = chart.addSeries(heading, kind);
    for (const int row : rows) {
        const double value = valueAt(grid, selected, column, row);
        if (areDays)
            series.add(dayOf(row), value);
        else
            series.add(captionOf(grid, row), value);
    }
}

QString plain(QString text)
{
    return text.replace('|', '/').replace('~', '-').replace('`', '\'');
}

} // namespace

ChartDocument chartOfCells(const GridDocument& grid, const GridSelection& selected, SeriesKind kind)
{
    auto [rows, columns] = figuresIn(grid, selected);
    sortByPeriod(columns, grid);
    const QMap<int, QString> headings = headingsOf(grid, columns);
    ChartDocument chart;
    chart.xKind = XKind::Text;
    constexpr qsizetype mostNames = 20; // a legend of more leaves no room for the figures
    if ((columns.size() == 1 && rows.size() > 1) || rows.size() > mostNames) {
        for (const int column : std::as_const(columns))
            addColumn(chart, grid, selected, column, headings[column], rows, kind);
        std::erase_if(chart.series, [](const ChartSeries& series) { return !hasValue(series); });
    } else {
        for (const int row : rows) {
            ChartSeries series;
            series.name = captionOf(grid, row);
            series.kind = kind;
            for (const int column : columns)
                series.add(headings[column], valueAt(grid, selected, column, row));
            if (hasValue(series))
                chart.series.push_back(series);
        }
    }
    for (ChartSeries& series : chart.series)
        series.lineWidth = 2;
    return chart;
}

Comparison compareColumns(const GridDocument& grid, const GridSelection& selected)
{
    const auto [rows, columns] = figuresIn(grid, selected);
    Comparison comparison;
    if (columns.size() < 2) {
        comparison.message = "Need atleast two columns for comparison";
        return comparison;
    }
    const int x = columns.at(0);
    const int y = columns.at(1);
    const QMap<int, QString> headings = headingsOf(grid, {x, y});
    comparison.xTitle = headings[x];
    comparison.yTitle = headings[y];
    for (const int row : rows) {
        if (selected.contains(x, row) != selected.contains(y, row)) {
            comparison.points.clear();
            comparison.message = "Improper Selection";
            return comparison;
        }
        const double first = valueAt(grid, selected, x, row);
        const double second = valueAt(grid, selected, y, row);
        if (std::isfinite(first) && std::isfinite(second)) {
            comparison.points.push_back(
                {first, second,
                 captionOf(grid, row) + " [" + grid.text(x, row) + "," + grid.text(y, row) + "]"});
        }
    }
    if (comparison.points.size() < 2) {
        comparison.points.clear();
        comparison.message = "Not enough values for comparison";
    } else if (columns.size() > 2) {
        comparison.message = "Chart shows the comparision of first and second columns selected only";
    }
    return comparison;
}

ChartDocument chartOfComparison(const Comparison& comparison, SeriesKind kind)
{
    ChartDocument chart;
    chart.xKind = XKind::Number;
    chart.xTitle = comparison.xTitle;
    chart.panes[0].left.title = comparison.yTitle;
    chart.panes[0].left.tenthOnBothSides = true;
    chart.legend = LegendPlace::None;
    ChartSeries& series = chart.addSeries(comparison.yTitle, kind);
    double least = INFINITY;
    double largest = -INFINITY;
    for (const Comparison::Point& point : comparison.points) {
        series.add(point.x, point.y);
        series.points.back().label = point.text;
        least = std::min(least, point.x);
        largest = std::max(largest, point.x);
    }
    if (least < largest) {
        chart.xMinimum = least - (largest - least) / 10;
        chart.xMaximum = largest + (largest - least) / 10;
    }
    return chart;
}

QString comparisonText(const Comparison& comparison)
{
    QStringList points;
    for (const Comparison::Point& point : comparison.points)
        points << QStringList{QString::number(point.x, 'g', 15), QString::number(point.y, 'g', 15),
                              plain(point.text)}
                      .join('`');
    return QStringList{plain(comparison.xTitle), plain(comparison.yTitle), points.join('~'), {}}.join('|');
}

Comparison comparisonFrom(const QString& text)
{
    const QStringList parts = text.split('|');
    Comparison comparison{parts.value(0), parts.value(1), {}, {}};
    for (const QString& point : parts.value(2).split('~')) {
        const QStringList values = point.split('`');
        const std::optional<double> x = cellNumber(values.value(0));
        const std::optional<double> y = cellNumber(values.value(1));
        if (x && y)
            comparison.points.push_back({*x, *y, values.value(2)});
    }
    return comparison;
}
