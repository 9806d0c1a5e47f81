#pragma once

#include "reports/windows/grid_window.h"

// The window of fact sheets. Its figures are shown as such or as shares of the row above them.
class TfrmFactsheet : public GridWindow
{
    Q_OBJECT

public:
    explicit TfrmFactsheet(Desk& desk);
    WindowTraits traits() const override { return {.hasStatistics = true}; }

    void setCaptions(const QString& title, const QString& caption);
    void showFigureChoice(); // after each fill
};
