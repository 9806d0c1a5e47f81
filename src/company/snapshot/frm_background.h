#pragma once

#include "company/page_window.h"
#include "core/prices/price_chart.h"

class ChartView;
class QButtonGroup;
class QLabel;

// A company's snapshot: its prices with a chart of the year, what counts of its figures, news and events.
class TfrmBackground : public PageWindow
{
    Q_OBJECT

public:
    explicit TfrmBackground(Desk& desk);
    WindowTraits traits() const override { return {.whyNotSaved = "Sorry could not save"}; }

    TProfGrid* const GrdQuote;
    TProfGrid* const grdFinData;
    TProfGrid* const grdAnnouncements; // news
    TProfGrid* const grdevents;
    ChartView* const DBChart1;

    void setFormerName(const QString& name);
    void drawChart();

private:
    QWidget* makeChartPanel();
    QWidget* makeLegend();
    ScreenResult openChart();

    QLabel* const lblOldname;
    QButtonGroup* const m_below; // what stands below the prices
    PriceChart m_chart;
};
