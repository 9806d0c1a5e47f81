#pragma once

#include <QColor>
#include <QDate>
#include <QString>

#include <deque>
#include <limits>
#include <optional>
#include <vector>

// A chart as a plain value. Window, picture, printed page and PDF all show the same document
// (chart_drawing.h).

enum class SeriesKind { Line, Area, Bar, StackedBar, Points, Bubble, Pie };
enum class AxisSide { Left, Right };
enum class PointLabels { None, Value, Own };

constexpr double noValue =
    std::numeric_limits<double>::quiet_NaN(); // a gap in the line, a bar that is not there

struct ChartPoint
{
    double x = 0; // of a date: its Julian day
    double y = noValue;
    QString category; // where x is text
    double size = 0;  // of a bubble, as its area
    QString label;    // shown with PointLabels::Own
};

struct ChartSeries
{
    QString name;
    SeriesKind kind = SeriesKind::Line;
    AxisSide axis = AxisSide::Left;
    int pane = 0;
    QColor colour; // not given: the next one of the palette
    double lineWidth = 1.6;
    bool dashed = false;
    bool markers = false;
    PointLabels labels = PointLabels::None;
    std::vector<ChartPoint> points;

    void add(const QDate& date, double value); // an invalid date adds nothing
    void add(double x, double value);
    void add(const QString& category, double value);
};

struct ValueAxis
{
    QString title;
    QString format;                // as formatNumber takes it; empty: as short as the figures allow ("1.5 M")
    QString unit;                  // written after each figure, as "%"
    std::optional<double> minimum; // what is not given follows the data
    std::optional<double> maximum;
    bool tenthOnBothSides =
        false; // the data's range and a tenth of it above and below, also where bars stand on zero
    bool grid = true;
};

// One plotting area. Several stand one below the other on the same x axis, as price above volume.
struct ChartPane
{
    ValueAxis left;
    ValueAxis right;
    double share = 1; // of the height
};

// An event or remark at a date and value: a small mark with its text beside it.
struct ChartMark
{
    double x = 0;
    double value = 0;
    QString text;
    int pane = 0;
    AxisSide axis = AxisSide::Left;
    QColor colour{};
};

enum class XKind { Date, Number, Text };
enum class LegendPlace { None, Top, Bottom };

struct ChartDocument
{
    QString title;
    QString subtitle;
    XKind xKind = XKind::Date;
    QString xTitle;
    // Of dates as formatDate takes it, of numbers as formatNumber; empty: what suits the range.
    QString xFormat;
    QString xReading = "d MMM yyyy"; // of the date beside the values that are read
    std::optional<double> xMinimum;
    std::optional<double> xMaximum;
    bool xVertical = false; // x runs upwards and the values to the right
    std::vector<ChartPane> panes = std::vector<ChartPane>(1);
    std::deque<ChartSeries> series; // a reference from addSeries stays good while others are added
    std::vector<ChartMark> marks;
    LegendPlace legend = LegendPlace::Bottom; // a single series that the title names needs none
    std::vector<QColor> palette;              // empty: chartPalette()
    QColor background = Qt::white;
    QColor backgroundEnd; // when given, the background runs from it at the top to `background` at the bottom
    QColor wall;          // behind the plotting area
    bool depth = false;   // bars, areas and lines drawn as bodies

    ChartSeries& addSeries(const QString& name, SeriesKind kind = SeriesKind::Line);
    int seriesNamed(const QString& name) const; // -1 when absent
    bool isEmpty() const;                       // no point with a value
    QColor colourOf(int series) const;
};

// Eight calm colours that stay apart for colour-blind readers too; more series have shades of them, and
// dashed lines.
const std::vector<QColor>& chartPalette();
// For what belongs in the background, as the volume below a price.
QColor mutedChartColour();

double chartX(const QDate& date);
QDate chartDate(double x);

// Replaces every value by its change from the first one in percent. Without a first value other than zero
// there is no such change: all values become gaps.
void toPercentChange(ChartSeries& series);
