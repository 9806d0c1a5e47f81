#pragma once

#include "platform/chart/chart_document.h"

#include <QStringList>

struct AxisRange
{
    double from = 0;
    double to = 1;

    double size() const { return to - from; }
    bool contains(double value) const { return value >= from && value <= to; }
    bool operator==(const AxisRange&) const = default;
};

// A point where it stands on the chart: categories have become numbers, stacked bars stand on each other.
struct PlacedPoint
{
    double x;
    double base;
    double value; // not finite: a gap
    int index;    // in its series
};

constexpr double barShare = 0.78; // of the room of one x; the rest keeps neighbours apart

// All arithmetic of a chart that needs no painter.
class ChartLayout
{
public:
    ChartLayout() = default;
    explicit ChartLayout(const ChartDocument& document);

    const ChartDocument& document() const { return m_document; }
    const QStringList& categories() const { return m_categories; }
    const std::vector<PlacedPoint>& points(int series) const { return m_points.at(series); } // ascending by x
    AxisRange xRange() const { return m_xRange; }
    bool hasAxis(int pane, AxisSide side) const;

    // The value axis that suits what stands within a stretch of x.
    AxisRange valueRange(int pane, AxisSide side, const AxisRange& x) const;

    // Where the bars of a series stand around their x, as fractions of the room that one x has.
    struct BarSlot
    {
        double offset = 0;
        double width = 0;
    };
    BarSlot barSlot(int series) const { return m_slots.at(series); }
    double barRoom(int pane) const { return m_barRoom.at(pane); } // in units of x
    double largestBubble() const { return m_largestBubble; }

private:
    void placeCategories();
    void placePoints();
    void stackBars();
    void placeBars();
    void findXRange();

    ChartDocument m_document;
    QStringList m_categories;
    std::vector<std::vector<PlacedPoint>> m_points;
    std::vector<BarSlot> m_slots;
    std::vector<double> m_barRoom;
    double m_largestBubble = 0;
    AxisRange m_xRange;
};

inline bool isBar(SeriesKind kind)
{
    return kind == SeriesKind::Bar || kind == SeriesKind::StackedBar;
}
