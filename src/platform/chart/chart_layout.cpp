#include "platform/chart/chart_layout.h"

#include <QHash>

#include <algorithm>
#include <cmath>
#include <map>

namespace {

// A text may stand more than once in one series ("Jan" of two years): it is then as many categories.
using CategoryKey = std::pair<QString, int>;

std::vector<CategoryKey> categoryKeys(const ChartSeries& series)
{
    std::vector<CategoryKey> keys;
    QHash<QString, int> seen;
    for (const ChartPoint& point : series.points)
        keys.emplace_back(point.category, seen[point.category]++);
    return keys;
}

AxisRange padded(double least, double largest, double share)
{
    double pad = (largest - least) * share;
    if (pad == 0)
        pad = largest == 0 ? 1 : std::abs(largest) * share;
    return {least - pad, largest + pad};
}

} // namespace

ChartLayout::ChartLayout(const ChartDocument& document) : m_document(document)
{
    placePoints();
    if (document.xKind == XKind::Text)
        placeCategories();
    for (std::vector<PlacedPoint>& points : m_points) {
        std::stable_sort(points.begin(), points.end(),
                         [](const PlacedPoint& a, const PlacedPoint& b) { return a.x < b.x; });
    }
    stackBars();
    placeBars();
    findXRange();
}

void ChartLayout::placePoints()
{
    for (const ChartSeries& series : m_document.series) {
        std::vector<PlacedPoint>& placed = m_points.emplace_back();
        placed.reserve(series.points.size());
        for (int i = 0; i < int(series.points.size()); ++i) {
            placed.push_back({series.points[i].x, 0, series.points[i].y, i});
            m_largestBubble = std::max(m_largestBubble, series.points[i].size);
        }
    }
}

void ChartLayout::placeCategories()
{
    // What a later series adds goes behind its predecessor there, so that 2005, 2007 and 2005, 2006, 2007
    // stay in order.
    std::vector<CategoryKey> order;
    for (const ChartSeries& series : m_document.series) {
        auto place = order.begin();
        for (const CategoryKey& key : categoryKeys(series)) {
            auto found = std::find(place, order.end(), key);
            if (found == order.end())
                found = std::find(order.begin(), order.end(), key);
            if (found == order.end())
                found = order.insert(place, key);
            place = found + 1;
        }
    }
    std::map<CategoryKey, int> index;
    for (const CategoryKey& key : order) {
        index[key] = int(m_categories.size());
        m_categories << key.first;
    }
    for (size_t s = 0; s < m_points.size(); ++s) {
        const std::vector<CategoryKey> keys = categoryKeys(m_document.series[s]);
        for (size_t i = 0; i < keys.size(); ++i)
            m_points[s][i].x = index[keys[i]];
    }
}

void ChartLayout::stackBars()
{
    std::map<std::tuple<int, AxisSide, double, bool>, double>
        tops; // figures below zero hang down on their own
    for (size_t s = 0; s < m_points.size(); ++s) {
        const ChartSeries& series = m_document.series[s];
        if (series.kind != SeriesKind::StackedBar)
            continue;
        for (PlacedPoint& point : m_points[s]) {
            if (!std::isfinite(point.value))
                continue;
            double& top = tops[{series.pane, series.axis, point.x, point.value < 0}];
            point.base = top;
            top += point.value;
            point.value = top;
        }
    }
}

void ChartLayout::placeBars()
{
    m_slots.resize(m_points.size());
    m_barRoom.assign(m_document.panes.size(), 1);
    for (int pane = 0; pane < int(m_document.panes.size()); ++pane) {
        int count = 0;
        int stackOfSide[2] = {-1, -1}; // all stacked series of one axis share one slot
        std::vector<int> slotOf(m_points.size(), -1);
        std::vector<double> xs;
        for (size_t s = 0; s < m_points.size(); ++s) {
            const ChartSeries& series = m_document.series[s];
            if (series.pane != pane || !isBar(series.kind))
                continue;
            int& stack = stackOfSide[series.axis == AxisSide::Right];
            if (series.kind == SeriesKind::Bar)
                slotOf[s] = count++;
            else
                slotOf[s] = stack >= 0 ? stack : (stack = count++);
            for (const PlacedPoint& point : m_points[s])
                xs.push_back(point.x);
        }
        std::sort(xs.begin(), xs.end());
        xs.erase(std::unique(xs.begin(), xs.end()), xs.end());
        double& room = m_barRoom[pane];
        for (size_t i = 1; i < xs.size(); ++i)
            room = i == 1 ? xs[1] - xs[0] : std::min(room, xs[i] - xs[i - 1]);
        for (size_t s = 0; s < m_points.size(); ++s) {
            if (slotOf[s] < 0)
                continue;
            const double width = barShare / count;
            m_slots[s] = {(slotOf[s] + 0.5) * width - barShare / 2, width};
        }
    }
}

void ChartLayout::findXRange()
{
    double least = INFINITY;
    double largest = -INFINITY;
    double room = 0; // half a bar beyond the outermost ones
    bool scattered = false;
    for (size_t s = 0; s < m_points.size(); ++s) {
        const ChartSeries& series = m_document.series[s];
        if (series.kind == SeriesKind::Pie || m_points[s].empty())
            continue;
        least = std::min(least, m_points[s].front().x);
        largest = std::max(largest, m_points[s].back().x);
        scattered = scattered || series.kind == SeriesKind::Points || series.kind == SeriesKind::Bubble ||
                    (isBar(series.kind) && m_document.xKind == XKind::Number);
        if (isBar(series.kind))
            room = std::max(room, m_barRoom.at(series.pane) / 2);
    }
    if (least > largest)
        return;
    if (m_document.xKind == XKind::Text) {
        m_xRange = {least - 0.5, largest + 0.5};
    } else if (least == largest) {
        m_xRange = m_document.xKind == XKind::Number ? padded(least, largest, 0.1)
                                                     : AxisRange{least - 15, largest + 15};
    } else {
        const double pad = std::max(room, scattered ? (largest - least) * 0.08 : 0);
        m_xRange = {least - pad, largest + pad};
    }
    m_xRange.from = m_document.xMinimum.value_or(m_xRange.from);
    m_xRange.to = m_document.xMaximum.value_or(m_xRange.to);
    if (m_xRange.to <= m_xRange.from)
        m_xRange.to = m_xRange.from + 1;
}

bool ChartLayout::hasAxis(int pane, AxisSide side) const
{
    return std::any_of(m_document.series.begin(), m_document.series.end(), [&](const ChartSeries& series) {
        return series.pane == pane && series.axis == side && series.kind != SeriesKind::Pie;
    });
}

AxisRange ChartLayout::valueRange(int pane, AxisSide side, const AxisRange& x) const
{
    double least = INFINITY;
    double largest = -INFINITY;
    bool onZero = false;
    const auto include = [&](double value) {
        if (!std::isfinite(value))
            return;
        least = std::min(least, value);
        largest = std::max(largest, value);
    };
    for (size_t s = 0; s < m_points.size(); ++s) {
        const ChartSeries& series = m_document.series[s];
        if (series.pane != pane || series.axis != side || series.kind == SeriesKind::Pie)
            continue;
        onZero = onZero || isBar(series.kind);
        for (const PlacedPoint& point : m_points[s]) {
            if (x.contains(point.x))
                include(point.value);
        }
    }
    for (const ChartMark& mark : m_document.marks) {
        if (mark.pane == pane && mark.axis == side && x.contains(mark.x))
            include(mark.value);
    }

    if (least > largest && x != m_xRange) // between two points: the axis of the whole chart
        return valueRange(pane, side, m_xRange);

    const ValueAxis& axis =
        side == AxisSide::Left ? m_document.panes.at(pane).left : m_document.panes.at(pane).right;
    AxisRange range;
    if (least <= largest) {
        range = padded(least, largest, 0.1);
        if (onZero && !axis.tenthOnBothSides) {
            range.from = least >= 0 ? 0 : range.from;
            range.to = largest <= 0 ? 0 : range.to;
        }
    }
    range.from = axis.minimum.value_or(range.from);
    range.to = axis.maximum.value_or(range.to);
    if (range.to <= range.from)
        range.to = range.from + 1;
    return range;
}
