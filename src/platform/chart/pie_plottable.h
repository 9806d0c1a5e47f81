#pragma once

#include "platform/chart/series_plottable.h"

// One pie with its texts around it; several pies share the plotting area side by side. The x axis and the
// value axis only lend it their place.
class PiePlottable : public SeriesShape
{
public:
    PiePlottable(const ChartLayout& layout, int series, QCPAxis* xAxis, QCPAxis* valueAxis, int place,
                 int count);

    Hit pointAt(const QPointF& pixel) const override;
    QPointF anchor(const PlacedPoint& point) const override;

protected:
    void draw(QCPPainter* painter) override;

private:
    struct Slice
    {
        int index;
        double start; // as shares of the circle, clockwise from the top
        double share;
    };
    struct Label
    {
        QPointF edge; // of its slice
        double y;
        QString name;
        QString share;
    };
    QRectF room() const;
    struct Circle
    {
        QPointF centre;
        double radius;
    };
    Circle circle() const; // as large as the texts on both sides leave it
    static QPointF onCircle(const Circle& circle, double share, double distance);
    QColor sliceColour(int index) const;
    void drawLabels(QCPPainter* painter, std::vector<Label> labels, bool right) const;

    const int m_place;
    const int m_count;
    std::vector<Slice> m_slices; // empty where a value is below zero: shares of it would mean nothing
};
