#pragma once

#include "reports/windows/grid_window.h"

// A user's or common template, filled for one company. Every figure can be typed over, also with a formula
// ("=B2*1.1").
class TfrmTemplate : public GridWindow
{
    Q_OBJECT

public:
    explicit TfrmTemplate(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 20}; }

    // Names keep their letter case.
    void setIdentity(const ScreenRequest& request) override;
};
