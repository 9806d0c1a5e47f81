#pragma once

#include "core/session/session.h"
#include "finance/finance_screens.h"
#include "finance/statement_choices.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "reports/windows/frm_bs_pl.h"
#include "support/database/test_database.h"
#include "support/fake_desk.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

// Screens of the finance nodes on a copy of the sample database, with the settings of a new user.
class FinanceScreens : public testing::Test
{
protected:
    static void SetUpTestSuite() { database() = sampleDatabaseCopy(); }
    static void TearDownTestSuite() { database().reset(); }
    static std::unique_ptr<TestDatabase>& database()
    {
        static std::unique_ptr<TestDatabase> copy;
        return copy;
    }

    FinanceScreens()
    {
        g_Connection = &database()->connection();
        g_Session.settings = {};
        FinanceDetailMode = FinanceAnnualMode = FinanceViewMode = FinanceBaseYear = QString();
        desk.registry.addAll();
    }
    ~FinanceScreens() override
    {
        g_Connection = nullptr;
        g_Session.settings = {};
    }

    static ScreenRequest requestFor(int company, const QString& screen)
    {
        ScreenRequest request;
        request.module = "COMPANY";
        request.hParent = "FINANCE";
        request.hChild = screen;
        request.code = QString::number(company);
        request.coName = "Company " + request.code;
        request.dParent = "Finance";
        request.dChild = screen;
        return request;
    }
    TFrmBsPL* open(int company, const QString& screen, const QVariantMap& options = {})
    {
        ScreenRequest request = requestFor(company, screen);
        request.options = options;
        return open(request);
    }
    TFrmBsPL* open(const ScreenRequest& request)
    {
        const ScreenResult result = ShowFinanceScreen(request, desk);
        desk.present(result);
        return dynamic_cast<TFrmBsPL*>(result.window());
    }

    static void click(TFrmBsPL* window, const QString& caption)
    {
        const int row = window->document().findRow(caption, 0);
        ASSERT_GE(row, 0) << caption.toStdString();
        emit window->ProfGrid1->cellActivated(0, row);
    }
    static void choose(TFrmBsPL* window, const QString& list, const QString& entry)
    {
        ListCombo* combo = window->list(list);
        ASSERT_TRUE(combo->selectText(entry)) << entry.toStdString();
        emit combo->chosen(combo->index());
    }
    static void go(TFrmBsPL* window) { emit window->pnlBottom->entered(); }

    FakeDesk desk;
};
