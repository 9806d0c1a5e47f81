#pragma once

#include "reports/windows/grid_window.h"

// A user's or common template, filled for one company. Every figure can be typed over.
class TfrmTemplate : public GridWindow
{
    Q_OBJECT

public:
    explicit TfrmTemplate(Desk& desk);

    void setIdentity(const ScreenRequest& request, const QString& currencyCaption = {}) override;
};
