#pragma once

#include "platform/chart/chart_document.h"
#include "reports/report_window.h"

class ChartView;

// A year of closing prices with their moving averages, as a chart. The figures stand in a grid that opens at
// the left edge.
class TQXA : public ReportWindow
{
    Q_OBJECT

public:
    explicit TQXA(Desk& desk);

    ChartView* const Chart1;
    TProfGrid* const ProfGrid1;

    // A figure of the latest day under its own name: "Label8", "MA (30) --", ...
    void addReadout(const QString& name, const QString& caption, const QString& value,
                    const QColor& colour = {});
    void clearReadouts();

    void setIdentity(const ScreenRequest& request) override;
    QList<TProfGrid*> grids() const override { return {ProfGrid1}; }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

private:
    QWidget* const Panel3; // the latest day
    mutable ChartDocument m_printed;
};
