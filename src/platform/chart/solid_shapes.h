#pragma once

#include <QColor>
#include <QPainter>

// Bars and lines as bodies. The front face stays where the flat shape would be, so that the axis still
// measures it.
void drawBox(QPainter& painter, const QRectF& front, const QPointF& depth, const QColor& colour);
void drawRibbon(QPainter& painter, const QPolygonF& line, const QPointF& depth, const QColor& colour);
