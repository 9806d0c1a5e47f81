#pragma once

#include "reports/windows/grid_window.h"

// The window for statements of a group: its companies beside each other, or over the years.
class TfrmBalFinProf : public GridWindow
{
    Q_OBJECT

public:
    using GridWindow::GridWindow;
};
