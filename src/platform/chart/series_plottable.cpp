#include "platform/chart/series_plottable.h"

#include "platform/chart/solid_shapes.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double mostBarPixels = 64;
constexpr double markerRadius = 2.6;
constexpr double mostDepth = 10;

} // namespace

SeriesShape::SeriesShape(const ChartLayout& layout, int series, QCPAxis* xAxis, QCPAxis* valueAxis)
    : QCPAbstractPlottable(xAxis, valueAxis), m_layout(layout), m_series(series),
      m_colour(layout.document().colourOf(series))
{
}

QCPRange SeriesShape::getKeyRange(bool& found, QCP::SignDomain) const
{
    found = !points().empty();
    return found ? QCPRange(points().front().x, points().back().x) : QCPRange();
}

QCPRange SeriesShape::getValueRange(bool& found, QCP::SignDomain, const QCPRange&) const
{
    found = true;
    const AxisRange range = m_layout.valueRange(data().pane, data().axis, m_layout.xRange());
    return {range.from, range.to};
}

namespace {

QPen linePen(const ChartDocument& document, int series)
{
    QPen pen(document.colourOf(series), document.series[series].lineWidth, Qt::SolidLine, Qt::RoundCap,
             Qt::BevelJoin);
    const size_t colours = document.palette.empty() ? chartPalette().size() : document.palette.size();
    const bool colourRepeats = !document.series[series].colour.isValid() && size_t(series) >= colours;
    if (document.series[series].dashed || colourRepeats)
        pen.setDashPattern({4, 2.5});
    return pen;
}

bool isAlike(const QColor& a, const QColor& b)
{
    return std::abs(a.red() - b.red()) + std::abs(a.green() - b.green()) + std::abs(a.blue() - b.blue()) < 60;
}

} // namespace

void SeriesPlottable::drawLine(QPainter& painter, const ChartDocument& document, int series,
                               const QPolygonF& line)
{
    const QPen pen = linePen(document, series);
    if (isAlike(pen.color(), document.background)) {
        constexpr double edge = 0.7;
        painter.setPen(QPen(Qt::gray, pen.widthF() + 2 * edge, Qt::SolidLine, Qt::RoundCap, Qt::BevelJoin));
        painter.drawPolyline(line);
    }
    painter.setPen(pen);
    painter.drawPolyline(line);
}

SeriesPlottable::Place SeriesPlottable::placeOf(double x, double value) const
{
    return {mKeyAxis->coordToPixel(x), mValueAxis->coordToPixel(value)};
}

QPointF SeriesPlottable::pixel(const Place& place) const
{
    return mKeyAxis->orientation() == Qt::Horizontal ? QPointF(place.along, place.up)
                                                     : QPointF(place.up, place.along);
}

QRectF SeriesPlottable::rect(const Place& a, const Place& b) const
{
    return QRectF(pixel(a), pixel(b)).normalized();
}

std::pair<size_t, size_t> SeriesPlottable::shownPoints() const
{
    const QCPRange range = mKeyAxis->range();
    const auto before = [](const PlacedPoint& point, double x) { return point.x < x; };
    const auto after = [](double x, const PlacedPoint& point) { return x < point.x; };
    const auto first = std::lower_bound(points().begin(), points().end(), range.lower, before);
    const auto last = std::upper_bound(points().begin(), points().end(), range.upper, after);
    const size_t from = first - points().begin();
    const size_t to = last - points().begin();
    return {from > 0 ? from - 1 : 0, std::min(to + 1, points().size())};
}

// The points between two gaps each. Where several share a pixel, its lowest and its highest draw the same
// line.
std::vector<std::vector<SeriesPlottable::Place>> SeriesPlottable::lines() const
{
    const auto [from, to] = shownPoints();
    const QRect area = mKeyAxis->axisRect()->rect();
    const double pixels = mKeyAxis->orientation() == Qt::Horizontal ? area.width() : area.height();
    const bool dense = double(to - from) > 2 * pixels;

    std::vector<std::vector<Place>> result;
    std::vector<Place> run;
    std::vector<Place> column;
    const auto endColumn = [&] {
        if (column.empty())
            return;
        const auto [least, largest] = std::minmax_element(
            column.begin(), column.end(), [](const Place& a, const Place& b) { return a.up < b.up; });
        const auto [first, second] = std::minmax(least, largest);
        run.push_back(*first);
        if (first != second)
            run.push_back(*second);
        column.clear();
    };
    const auto endRun = [&] {
        endColumn();
        if (!run.empty())
            result.push_back(std::move(run));
        run.clear();
    };
    for (size_t i = from; i < to; ++i) {
        if (!std::isfinite(points()[i].value)) {
            endRun();
            continue;
        }
        const Place place = placeOf(points()[i].x, points()[i].value);
        if (!dense) {
            run.push_back(place);
            continue;
        }
        if (!column.empty() && std::floor(column.back().along) != std::floor(place.along))
            endColumn();
        column.push_back(place);
    }
    endRun();
    return result;
}

// A few bars at irregular places may lie close together once: that must not make hairlines of all.
double SeriesPlottable::leastBarPixels() const
{
    constexpr double visible = 3;
    const QRect area = mKeyAxis->axisRect()->rect();
    const double pixels = mKeyAxis->orientation() == Qt::Horizontal ? area.width() : area.height();
    const auto [from, to] = shownPoints();
    return double(to - from) * visible * 3 < pixels ? visible : 0;
}

QRectF SeriesPlottable::barRect(const PlacedPoint& point) const
{
    const ChartLayout::BarSlot slot = m_layout.barSlot(m_series);
    const double room = m_layout.barRoom(data().pane);
    const Place base = placeOf(point.x, point.base);
    const Place top = placeOf(point.x, point.value);
    double roomPixels = std::abs(mKeyAxis->coordToPixel(point.x + room) - base.along);
    roomPixels = std::clamp(roomPixels, leastBarPixels() / slot.width, mostBarPixels / slot.width);
    const double left = base.along + (mKeyAxis->rangeReversed() ? -1 : 1) * slot.offset * roomPixels;
    const double half = slot.width * roomPixels / 2;
    return rect({left - half, base.up}, {left + half, top.up});
}

double SeriesPlottable::figureRoom() const
{
    if (!isBar(data().kind))
        return INFINITY;
    const double room = m_layout.barRoom(data().pane);
    const double pixels = std::abs(mKeyAxis->coordToPixel(room) - mKeyAxis->coordToPixel(0));
    const double width = m_layout.barSlot(m_series).width;
    return pixels * (width < barShare ? width : 1) + 2;
}

double SeriesPlottable::bubbleRadius(const PlacedPoint& point) const
{
    const double largest = m_layout.largestBubble();
    const QSize area = mKeyAxis->axisRect()->size();
    const double most = std::min(area.width(), area.height()) / 13.0;
    const double size = data().points[point.index].size;
    return largest > 0 && size > 0 ? std::max(2.0, most * std::sqrt(size / largest)) : 3;
}

QPointF SeriesPlottable::anchor(const PlacedPoint& point) const
{
    if (!isBar(data().kind))
        return pixel(placeOf(point.x, point.value));
    const QRectF bar = barRect(point);
    const double end = mValueAxis->coordToPixel(point.value);
    return mKeyAxis->orientation() == Qt::Horizontal ? QPointF(bar.center().x(), end)
                                                     : QPointF(end, bar.center().y());
}

SeriesShape::Hit SeriesPlottable::pointAt(const QPointF& pixel) const
{
    Hit nearest;
    const auto [from, to] = shownPoints();
    for (size_t i = from; i < to; ++i) {
        const PlacedPoint& point = points()[i];
        if (!std::isfinite(point.value))
            continue;
        double distance = QLineF(anchor(point), pixel).length();
        if (isBar(data().kind) && barRect(point).adjusted(-1, -1, 1, 1).contains(pixel))
            distance = 0;
        else if (data().kind == SeriesKind::Bubble)
            distance = std::max(0.0, distance - bubbleRadius(point));
        if (nearest.index < 0 || distance < nearest.distance)
            nearest = {point.index, distance};
    }
    return nearest;
}

void SeriesPlottable::draw(QCPPainter* painter)
{
    switch (data().kind) {
    case SeriesKind::Line:
    case SeriesKind::Area:
        drawLines(painter);
        break;
    case SeriesKind::Bar:
    case SeriesKind::StackedBar:
        drawBars(painter);
        break;
    case SeriesKind::Points:
        drawMarkers(painter);
        break;
    case SeriesKind::Bubble:
        drawBubbles(painter);
        break;
    case SeriesKind::Pie:
        break;
    }
}

void SeriesPlottable::drawLines(QCPPainter* painter) const
{
    painter->setAntialiasing(true);
    for (const std::vector<Place>& line : lines()) {
        if (data().kind == SeriesKind::Area)
            drawArea(painter, line);
        if (line.size() == 1) { // alone between two gaps: no line would show it
            painter->setPen(Qt::NoPen);
            painter->setBrush(m_colour);
            painter->drawEllipse(pixel(line.front()), markerRadius, markerRadius);
            continue;
        }
        QPolygonF polygon;
        polygon.reserve(qsizetype(line.size()));
        for (const Place& place : line)
            polygon << pixel(place);
        if (m_layout.document().depth)
            drawRibbon(*painter, polygon, QPointF(mostDepth, -mostDepth * 0.6), m_colour);
        painter->setBrush(Qt::NoBrush);
        drawLine(*painter, m_layout.document(), m_series, polygon);
    }
    if (data().markers)
        drawMarkers(painter);
}

void SeriesPlottable::drawArea(QCPPainter* painter, const std::vector<Place>& line) const
{
    const QCPRange range = mValueAxis->range();
    const double base = mValueAxis->coordToPixel(std::clamp(0.0, range.lower, range.upper));
    QPolygonF polygon;
    polygon << pixel({line.front().along, base});
    for (const Place& place : line)
        polygon << pixel(place);
    polygon << pixel({line.back().along, base});
    QColor fill = m_colour;
    fill.setAlpha(m_layout.document().depth ? 200 : 56);
    painter->setPen(Qt::NoPen);
    painter->setBrush(fill);
    painter->drawPolygon(polygon);
}

void SeriesPlottable::drawMarkers(QCPPainter* painter) const
{
    constexpr double leastDistance = 7; // closer ones would hide the line
    const auto [from, to] = shownPoints();
    const double span = std::abs(mKeyAxis->coordToPixel(mKeyAxis->range().upper) -
                                 mKeyAxis->coordToPixel(mKeyAxis->range().lower));
    if (data().kind != SeriesKind::Points && double(to - from) * leastDistance > span)
        return;
    painter->setAntialiasing(true);
    painter->setPen(QPen(m_ink.ground, 1));
    painter->setBrush(m_colour);
    const double radius = data().kind == SeriesKind::Points ? markerRadius + 1 : markerRadius;
    for (size_t i = from; i < to; ++i) {
        if (std::isfinite(points()[i].value))
            painter->drawEllipse(anchor(points()[i]), radius, radius);
    }
}

void SeriesPlottable::drawBars(QCPPainter* painter) const
{
    const double room = m_layout.barRoom(data().pane) * m_layout.barSlot(m_series).width;
    const double width = std::abs(mKeyAxis->coordToPixel(mKeyAxis->range().lower + room) -
                                  mKeyAxis->coordToPixel(mKeyAxis->range().lower));
    if (width < 1 && leastBarPixels() == 0) {
        drawDenseBars(painter);
        return;
    }
    const bool exact = painter->modes().testFlag(QCPPainter::pmVectorized);
    const bool across = mKeyAxis->orientation() == Qt::Horizontal;
    painter->setAntialiasing(exact || m_layout.document().depth);
    const auto [from, to] = shownPoints();
    for (size_t i = from; i < to; ++i) {
        if (!std::isfinite(points()[i].value))
            continue;
        QRectF bar = barRect(points()[i]);
        if (!exact) { // whole pixels and one width for all
            const double thick = std::max(1.0, std::round(across ? bar.width() : bar.height()));
            const QPointF centre = bar.center();
            if (across)
                bar = QRectF(std::round(centre.x() - thick / 2), std::round(bar.top()), thick,
                             std::round(bar.bottom()) - std::round(bar.top()));
            else
                bar = QRectF(std::round(bar.left()), std::round(centre.y() - thick / 2),
                             std::round(bar.right()) - std::round(bar.left()), thick);
        }
        if (m_layout.document().depth) {
            const double depth = std::min(mostDepth, (across ? bar.width() : bar.height()) / 2);
            drawBox(*painter, bar, {depth, -depth * 0.6}, m_colour);
        } else {
            painter->fillRect(bar, m_colour);
        }
    }
}

// More bars than pixels: each pixel shows its largest one.
void SeriesPlottable::drawDenseBars(QCPPainter* painter) const
{
    painter->setAntialiasing(false);
    const double base = mValueAxis->coordToPixel(0);
    std::map<int, double> ends;
    const auto [from, to] = shownPoints();
    for (size_t i = from; i < to; ++i) {
        if (!std::isfinite(points()[i].value))
            continue;
        const Place place = placeOf(points()[i].x, points()[i].value);
        const auto [found, isNew] = ends.try_emplace(int(std::floor(place.along)), place.up);
        if (!isNew && std::abs(place.up - base) > std::abs(found->second - base))
            found->second = place.up;
    }
    for (const auto& [along, up] : ends)
        painter->fillRect(rect({double(along), std::round(base)}, {double(along + 1), std::round(up)}),
                          m_colour);
}

void SeriesPlottable::drawBubbles(QCPPainter* painter) const
{
    std::vector<PlacedPoint> shown;
    std::copy_if(points().begin(), points().end(), std::back_inserter(shown),
                 [](const PlacedPoint& point) { return std::isfinite(point.value); });
    std::stable_sort(shown.begin(), shown.end(), [this](const PlacedPoint& a, const PlacedPoint& b) {
        return data().points[a.index].size > data().points[b.index].size; // small ones stay visible
    });
    painter->setAntialiasing(true);
    QColor fill = m_colour;
    fill.setAlpha(120);
    painter->setPen(QPen(m_colour, 1));
    painter->setBrush(fill);
    for (const PlacedPoint& point : shown) {
        const double radius = bubbleRadius(point);
        painter->drawEllipse(anchor(point), radius, radius);
    }
}
