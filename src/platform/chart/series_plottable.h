#pragma once

#include "platform/chart/chart_ink.h"
#include "platform/chart/chart_layout.h"

#include <qcustomplot.h>

// What the plot asks of everything that shows a series.
class SeriesShape : public QCPAbstractPlottable
{
public:
    SeriesShape(const ChartLayout& layout, int series, QCPAxis* xAxis, QCPAxis* valueAxis);

    int series() const { return m_series; }
    void setInk(const ChartInk& ink) { m_ink = ink; }

    struct Hit
    {
        int index = -1; // of the point in its series
        double distance = 0;
    };
    virtual Hit pointAt(const QPointF& pixel) const = 0;
    virtual QPointF anchor(const PlacedPoint& point) const = 0; // where a marker and the point's label belong
    // How wide a figure may be without standing over the next bar, where it would be read as that one's.
    virtual double figureRoom() const { return INFINITY; }

    double selectTest(const QPointF&, bool, QVariant*) const override { return -1; }
    QCPRange getKeyRange(bool& found, QCP::SignDomain) const override;
    QCPRange getValueRange(bool& found, QCP::SignDomain, const QCPRange&) const override;

protected:
    void drawLegendIcon(QCPPainter*, const QRectF&) const override {}

    const ChartSeries& data() const { return m_layout.document().series[m_series]; }
    const std::vector<PlacedPoint>& points() const { return m_layout.points(m_series); }

    const ChartLayout& m_layout;
    const int m_series;
    const QColor m_colour;
    ChartInk m_ink;
};

// Lines, areas, bars, points and bubbles.
class SeriesPlottable : public SeriesShape
{
public:
    using SeriesShape::SeriesShape;

    Hit pointAt(const QPointF& pixel) const override;
    QPointF anchor(const PlacedPoint& point) const override;
    double figureRoom() const override;

    // One in the colour of its background gets a thin grey edge.
    static void drawLine(QPainter& painter, const ChartDocument& document, int series, const QPolygonF& line);

protected:
    void draw(QCPPainter* painter) override;

private:
    // Pixels along the x axis and along the value axis, whichever of them is the horizontal one.
    struct Place
    {
        double along;
        double up;
    };
    Place placeOf(double x, double value) const;
    QPointF pixel(const Place& place) const;
    QRectF rect(const Place& a, const Place& b) const;

    std::pair<size_t, size_t> shownPoints() const; // with one neighbour on each side
    std::vector<std::vector<Place>> lines() const;
    QRectF barRect(const PlacedPoint& point) const;
    double leastBarPixels() const;
    double bubbleRadius(const PlacedPoint& point) const;

    void drawLines(QCPPainter* painter) const;
    void drawArea(QCPPainter* painter, const std::vector<Place>& line) const;
    void drawMarkers(QCPPainter* painter) const;
    void drawBars(QCPPainter* painter) const;
    void drawDenseBars(QCPPainter* painter) const;
    void drawBubbles(QCPPainter* painter) const;
};
