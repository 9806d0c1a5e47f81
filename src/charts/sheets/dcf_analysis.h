#pragma once

#include "reports/windows/grid_window.h"

// A sheet that values a company by the free cash flows that its user expects. The grid's formulas follow each
// figure that is typed.
class TQXAnalysis : public GridWindow
{
    Q_OBJECT

public:
    explicit TQXAnalysis(Desk& desk);

    void showBeta(); // of the years chosen in the sheet
};
