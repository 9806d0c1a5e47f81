#pragma once

#include "finance/finance_screens.h"
#include "finance/statements/statement_choices.h"
#include "reports/windows/frm_bs_pl.h"
#include "support/screen_test.h"

// Screens of the finance nodes, with the choices of a new user.
class FinanceScreens : public ScreenTest
{
protected:
    FinanceScreens()
    {
        FinanceDetailMode = FinanceAnnualMode = FinanceViewMode = FinanceBaseYear = QString();
    }

    static ScreenRequest requestFor(int company, const QString& screen)
    {
        return ScreenTest::requestFor(company, "FINANCE", screen);
    }
    TFrmBsPL* open(int company, const QString& screen, const QVariantMap& options = {})
    {
        ScreenRequest request = requestFor(company, screen);
        request.options = options;
        return open(request);
    }
    TFrmBsPL* open(const ScreenRequest& request) { return ScreenTest::open<TFrmBsPL>(request); }
};
