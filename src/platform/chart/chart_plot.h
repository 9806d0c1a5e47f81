#pragma once

#include "platform/chart/chart_texts.h"

// The one drawing of a chart document: the plot that the window shows and that pictures and printed pages are
// made of.
class ChartPlot : public QCustomPlot
{
public:
    explicit ChartPlot(QWidget* parent = nullptr);

    void setDocument(const ChartDocument& document);
    const ChartLayout& chart() const { return m_layout; }

    void showRange(const AxisRange& x); // the value axes follow
    AxisRange shownRange() const { return m_shown; }

    QRect plotArea(int pane) const;
    QPointF pixelOf(double x, double value, int pane, AxisSide side) const;
    QPointF valueAt(const QPointF& pixel, int pane, AxisSide side) const;
    int paneAt(const QPointF& pixel) const; // -1 outside the plotting areas

    const std::vector<SeriesShape*>& shapes() const { return m_shapes; } // by series
    int markAt(const QPointF& pixel) const { return m_notes->markAt(pixel); }
    const ChartInk& ink() const { return m_ink; }
    QString xText(double x) const;
    QString valueText(int series, double value) const;

protected:
    void updateLayout() override;

private:
    void addPanes();
    QCPAxisRect* addPane(QCPLayoutGrid& areas, int pane);
    void setUpXAxis(int pane);
    void setUpValueAxis(int pane, AxisSide side);
    void addSeries();
    void setUpAxis(QCPAxis* axis) const;
    void applyInk();
    void showFittingTitles();
    void turnLongNames();
    void makeRoomForFigures();
    QCPAxis* xAxisOf(int pane) const;
    QCPAxis* valueAxisOf(int pane, AxisSide side) const;

    ChartLayout m_layout;
    AxisRange m_shown;
    ChartInk m_ink;
    std::vector<QCPAxisRect*> m_panes;
    std::vector<SeriesShape*> m_shapes;
    ChartHeading* m_heading = nullptr;
    ChartLegend* m_legend = nullptr;
    ChartNotes* m_notes = nullptr;
};
