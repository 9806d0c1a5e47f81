#pragma once

#include "platform/chart/chart_document.h"
#include "platform/chart/chart_reading.h"

#include <QWidget>

class QToolButton;

// Shows a chart. Drag to the right over a stretch to zoom into it, to the left to go back; wheel, +, - and
// Escape do the same, and a button leads back to the whole. Left and right arrow keys move the reading from
// point to point, Enter clicks the point.
class ChartView : public QWidget
{
    Q_OBJECT

public:
    explicit ChartView(QWidget* parent = nullptr);
    ~ChartView() override;

    void setDocument(const ChartDocument& document); // shows all of it
    // The same chart with other texts or marks; the stretch that is shown stays.
    void updateDocument(const ChartDocument& document);
    const ChartDocument& document() const;

    std::optional<ChartReading> reading() const;

    bool isZoomed() const;
    void zoomTo(double xFrom, double xTo);
    void showAll();

    QRect plotArea(int pane = 0) const;
    QPointF pixelOf(double x, double value, int pane = 0, AxisSide axis = AxisSide::Left) const;
    QPointF valueAt(const QPointF& pixel, int pane = 0, AxisSide axis = AxisSide::Left) const; // x and value

    // With the stretch that is shown now: what to print, save or put on the clipboard.
    ChartDocument shownDocument() const;
    QImage image() const;    // of that, at the size of the widget
    QSize shownSize() const; // on the screen; empty: it isn't there

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void pointClicked(int series, int index);
    void markClicked(int mark);
    void doubleClicked();
    void zoomChanged();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    class Plot;
    void showWayBack();

    Plot* m_plot;
    QToolButton* m_showAll;
};
