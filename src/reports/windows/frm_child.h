#pragma once

#include "reports/windows/grid_window.h"

// The generic report window, for screens that need no window of their own.
class TfrmChild : public GridWindow
{
    Q_OBJECT

public:
    using GridWindow::GridWindow;
    WindowTraits traits() const override { return {.hasStatistics = true}; }

    QString DisplayType; // of the company or group: "GEN", "BANK", ...
};
