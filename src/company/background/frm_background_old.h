#pragma once

#include "company/page_window.h"

// A company at a glance: its offices, who runs it, where its shares are listed and who registers them.
class TfrmBackgroundOld : public PageWindow
{
    Q_OBJECT

public:
    explicit TfrmBackgroundOld(Desk& desk);
    WindowTraits traits() const override { return {.whyNotSaved = "Sorry could not save"}; }

    TProfGrid* const GrdBackData;  // registered office and profile
    TProfGrid* const grdStockData; // head office and shares
    TProfGrid* const grdListings;
    TProfGrid* const grdRegistrar;
};
