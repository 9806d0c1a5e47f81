#pragma once

#include "platform/chart/chart_document.h"

#include <QImage>
#include <QRectF>
#include <QSize>

class QPainter;

// Draws the chart into a rectangle of any painter. `pixel` is the size of a screen pixel in the painter's
// units: on a printer its resolution / 96, so that texts and lines keep their size on paper.
void drawChart(QPainter& painter, const QRectF& rect, const ChartDocument& document, double pixel = 1);

QImage chartImage(const ChartDocument& document, const QSize& size, double devicePixelRatio = 1);
