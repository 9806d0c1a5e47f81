#include "platform/chart/pie_plottable.h"

#include "platform/text/format_number.h"

#include <algorithm>
#include <cmath>
#include <numbers>

PiePlottable::PiePlottable(const ChartLayout& layout, int series, QCPAxis* xAxis, QCPAxis* valueAxis,
                           int place, int count)
    : SeriesShape(layout, series, xAxis, valueAxis), m_place(place), m_count(count)
{
    double sum = 0;
    for (const ChartPoint& point : data().points) {
        if (point.y < 0)
            return;
        sum += std::isfinite(point.y) ? point.y : 0;
    }
    double start = 0;
    for (int i = 0; i < int(data().points.size()); ++i) {
        const double value = data().points[i].y;
        if (!(value > 0) || !std::isfinite(sum))
            continue;
        m_slices.push_back({i, start, value / sum});
        start += value / sum;
    }
}

QRectF PiePlottable::room() const
{
    const QRectF area = mKeyAxis->axisRect()->rect();
    const double width = area.width() / m_count;
    const double title = m_count > 1 ? QFontMetricsF(m_ink.titleFont).height() * 1.4 : 0;
    return {area.left() + m_place * width, area.top() + title, width, area.height() - title};
}

PiePlottable::Circle PiePlottable::circle() const
{
    constexpr double between = 26; // for the line from slice to text
    const QFontMetricsF metrics(m_ink.font);
    double left = 0;
    double right = 0;
    for (const Slice& slice : m_slices) {
        double& side = slice.start + slice.share / 2 < 0.5 ? right : left;
        side = std::max(side,
                        metrics.horizontalAdvance(data().points[slice.index].category + "  00.0%") + between);
    }
    const QRectF area = room();
    left = std::min(left, area.width() * 0.33);
    right = std::min(right, area.width() * 0.33);
    const double radius = std::max(10.0, std::min((area.width() - left - right) / 2, area.height() * 0.42));
    return {{area.left() + left + (area.width() - left - right) / 2, area.center().y()}, radius};
}

QPointF PiePlottable::onCircle(const Circle& circle, double share, double distance)
{
    const double angle = share * 2 * std::numbers::pi;
    return circle.centre + QPointF(std::sin(angle), -std::cos(angle)) * distance;
}

QColor PiePlottable::sliceColour(int index) const
{
    const ChartDocument& document = m_layout.document();
    const std::vector<QColor>& colours = document.palette.empty() ? chartPalette() : document.palette;
    const int round = index / int(colours.size());
    return round == 0 ? colours[index]
                      : colours[index % colours.size()].lighter(100 + 30 * std::min(round, 3));
}

QPointF PiePlottable::anchor(const PlacedPoint& point) const
{
    const Circle pie = circle();
    for (const Slice& slice : m_slices) {
        if (slice.index == point.index)
            return onCircle(pie, slice.start + slice.share / 2, pie.radius * 0.65);
    }
    return pie.centre;
}

SeriesShape::Hit PiePlottable::pointAt(const QPointF& pixel) const
{
    const Circle pie = circle();
    const QPointF from = pixel - pie.centre;
    const double distance = std::hypot(from.x(), from.y());
    double share = std::atan2(from.x(), -from.y()) / (2 * std::numbers::pi);
    share += share < 0 ? 1 : 0;
    for (const Slice& slice : m_slices) {
        if (share >= slice.start && share <= slice.start + slice.share)
            return {slice.index, std::max(0.0, distance - pie.radius)};
    }
    return {};
}

void PiePlottable::draw(QCPPainter* painter)
{
    painter->setAntialiasing(true);
    const Circle pie = circle();
    const double r = pie.radius;
    const QRectF around(pie.centre - QPointF(r, r), QSizeF(2 * r, 2 * r));
    std::vector<Label> left, right;
    for (const Slice& slice : m_slices) {
        painter->setPen(QPen(m_ink.ground, m_slices.size() > 1 ? 1.5 : 0));
        painter->setBrush(sliceColour(slice.index));
        if (m_slices.size() == 1)
            painter->drawEllipse(around);
        else
            painter->drawPie(around, int(std::round((0.25 - slice.start) * 5760)),
                             -int(std::round(slice.share * 5760)));
        const double middle = slice.start + slice.share / 2;
        const Label label{onCircle(pie, middle, r), onCircle(pie, middle, r + 12).y(),
                          data().points[slice.index].category,
                          "  " + formatNumber(slice.share * 100, u"0.0") + "%"};
        (middle < 0.5 ? right : left).push_back(label);
    }
    drawLabels(painter, std::move(left), false);
    drawLabels(painter, std::move(right), true);

    painter->setPen(m_ink.text);
    if (m_slices.empty()) {
        painter->setFont(m_ink.font);
        painter->drawText(room(), Qt::AlignCenter, "No shares to show");
    }
    if (m_count > 1) {
        painter->setFont(m_ink.axisTitleFont);
        const QRectF top(room().left(), mKeyAxis->axisRect()->top(), room().width(), 20);
        painter->drawText(top, Qt::AlignCenter, data().name);
    }
}

// One below the other, as near to their slices as they can be.
void PiePlottable::drawLabels(QCPPainter* painter, std::vector<Label> labels, bool right) const
{
    const QFontMetricsF metrics(m_ink.font);
    const double line = metrics.height() * 1.15;
    const QRectF area = room();
    const Circle pie = circle();
    std::sort(labels.begin(), labels.end(), [](const Label& a, const Label& b) { return a.y < b.y; });
    double least = area.top() + line / 2;
    for (Label& label : labels) {
        label.y = std::max(label.y, least);
        least = label.y + line;
    }
    double most = area.bottom() - line / 2;
    for (auto label = labels.rbegin(); label != labels.rend(); ++label) {
        label->y = std::min(label->y, most);
        most = label->y - line;
    }
    painter->setFont(m_ink.font);
    const double turn = pie.centre.x() + (right ? 1 : -1) * (pie.radius + 14);
    const double start = turn + (right ? 1 : -1) * 8;
    const double width = right ? area.right() - start : start - area.left();
    for (const Label& label : labels) {
        if (label.y < area.top())
            continue; // more texts than lines
        painter->setPen(QPen(m_ink.axis, 0.8));
        painter->setBrush(Qt::NoBrush);
        painter->drawPolyline(
            QPolygonF{label.edge, QPointF(turn, label.y), QPointF(start - (right ? 3 : -3), label.y)});
        painter->setPen(m_ink.text);
        const QRectF place(right ? start : start - width, label.y - line / 2, width, line);
        painter->drawText(
            place, Qt::AlignVCenter | (right ? Qt::AlignLeft : Qt::AlignRight),
            metrics.elidedText(label.name, Qt::ElideRight, width - metrics.horizontalAdvance(label.share)) +
                label.share);
    }
}
