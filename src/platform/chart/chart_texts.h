#pragma once

#include "platform/chart/series_plottable.h"

// A part of the plot that is as high as its texts need.
class ChartText : public QCPLayoutElement
{
public:
    ChartText(QCustomPlot* plot, const ChartLayout& layout) : QCPLayoutElement(plot), m_layout(layout) {}
    void setInk(const ChartInk& ink) { m_ink = ink; }

    QSize maximumOuterSizeHint() const override { return {QWIDGETSIZE_MAX, minimumOuterSizeHint().height()}; }

protected:
    const ChartLayout& m_layout;
    ChartInk m_ink;
};

// Title and subtitle, to the left above the chart.
class ChartHeading : public ChartText
{
public:
    using ChartText::ChartText;
    QSize minimumOuterSizeHint() const override;

protected:
    void draw(QCPPainter* painter) override;
};

// One entry per series, in as many lines as the width asks for.
class ChartLegend : public ChartText
{
public:
    using ChartText::ChartText;
    QSize minimumOuterSizeHint() const override;

protected:
    void draw(QCPPainter* painter) override;

private:
    struct Entry
    {
        int series;
        double width;
    };
    std::vector<std::vector<Entry>> lines(double width) const;
    double lineHeight() const;
};

// Event marks and the labels of points, above all series. Each text takes a free place beside its point;
// where there is none, the reading under the mouse still tells it.
class ChartNotes : public QCPLayerable
{
public:
    ChartNotes(QCustomPlot* plot, const ChartLayout& layout) : QCPLayerable(plot, "legend"), m_layout(layout)
    {
    }
    void setInk(const ChartInk& ink) { m_ink = ink; }
    void setShapes(const std::vector<SeriesShape*>& shapes) { m_shapes = shapes; }

    int markAt(const QPointF& pixel) const; // -1 when there is none

    struct Label
    {
        QString text;
        QSizeF size = {};
        bool isUpright = false;
    };
    Label labelOf(const SeriesShape& shape, const PlacedPoint& point) const;

protected:
    void applyDefaultAntialiasingHint(QCPPainter*) const override {}
    void draw(QCPPainter* painter) override;

private:
    QPointF pixelOf(const ChartMark& mark) const;
    bool isShown(const ChartMark& mark) const;
    void drawMarks(QCPPainter* painter);
    void drawPointLabels(QCPPainter* painter, const SeriesShape& shape);
    std::optional<QRectF> freePlace(const QSizeF& size, const QPointF& point, const QRectF& area,
                                    const std::vector<double>& distances);
    void drawReadable(QCPPainter* painter, const QRectF& place, const QString& text, const QColor& colour,
                      bool isUpright = false) const;

    const ChartLayout& m_layout;
    ChartInk m_ink;
    std::vector<SeriesShape*> m_shapes; // by series
    std::vector<QRectF> m_taken;
};
