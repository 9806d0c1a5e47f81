#pragma once

#include "platform/chart/chart_document.h"
#include "reports/windows/grid_window.h"
#include "sector/input_panel.h"

class ChartView;
class ToolButton;

// The window of commodities and sectors: a grid, its chart where it has one, and below them the controls that
// the view asks for.
class TISectorForm : public GridWindow
{
    Q_OBJECT

public:
    explicit TISectorForm(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 20}; }

    TProfGrid* const Grd;
    ChartView* const DBChart1;
    InputPanel* const panel;

    // What the grid shows, when it is laid out by the database.
    const SectorView& view() const { return m_view; }
    void setView(const SectorView& view) { m_view = view; }
    // Without points there is none. The user's choice of grid, chart or both stays.
    void setChart(ChartDocument chart);

    // The request's option "subName" names the series that the window shows of its commodity.
    void setIdentity(const ScreenRequest& request) override;
    void changeColours(const std::function<QColor(const QColor&)>& change) override;
    QStringList unavailableCommands(const TProfGrid* grid) const override;
    QString GetPrintHeader() const override { return windowTitle(); }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

private:
    enum class Parts { Grid, Chart, Both };
    void showParts(Parts parts);

    ToolButton* const sbChartChk;
    SectorView m_view;
    Parts m_parts = Parts::Both;
    mutable ChartDocument m_printed;
};
