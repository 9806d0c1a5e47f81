#include "platform/chart/solid_shapes.h"

void drawBox(QPainter& painter, const QRectF& front, const QPointF& depth, const QColor& colour)
{
    painter.setPen(Qt::NoPen);
    painter.setBrush(colour.lighter(128));
    painter.drawPolygon(
        QPolygonF{front.topLeft(), front.topRight(), front.topRight() + depth, front.topLeft() + depth});
    painter.setBrush(colour.darker(128));
    painter.drawPolygon(QPolygonF{front.topRight(), front.bottomRight(), front.bottomRight() + depth,
                                  front.topRight() + depth});
    painter.fillRect(front, colour);
}

void drawRibbon(QPainter& painter, const QPolygonF& line, const QPointF& depth, const QColor& colour)
{
    for (int i = 1; i < line.size(); ++i) {
        const QPointF &from = line[i - 1], &to = line[i];
        const bool towardsLight = to.y() >= from.y(); // falling parts show their upper side
        const QColor shade = towardsLight ? colour.lighter(130) : colour.darker(115);
        painter.setPen(QPen(shade, 0.6)); // closes the seams
        painter.setBrush(shade);
        painter.drawPolygon(QPolygonF{from, to, to + depth, from + depth});
    }
}
