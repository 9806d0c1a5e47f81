#pragma once

#include "charts/chart_screens.h"
#include "charts/frm_graph.h"
#include "platform/chart/chart_view.h"
#include "platform/controls/date_picker.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "reports/windows/frm_share_price.h"
#include "support/database/test_session.h"
#include "support/fake_desk.h"
#include "support/fakes.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

// Screens of the share-price nodes on a copy of the sample database.
class ChartScreens : public testing::Test
{
protected:
    static void SetUpTestSuite() { session() = std::make_unique<TestSession>(); }
    static void TearDownTestSuite() { session().reset(); }
    static std::unique_ptr<TestSession>& session()
    {
        static std::unique_ptr<TestSession> open;
        return open;
    }
    static TFIBXConnection& database() { return session()->connection(); }

    ChartScreens() { desk.registry.addAll(); }
    ~ChartScreens() override { g_Session.settings = {}; }

    static ScreenRequest requestFor(int company, const QString& screen, const QVariantMap& options = {})
    {
        ScreenRequest request;
        request.module = "COMPANY";
        request.hParent = request.dParent = "SHARE PRICE";
        request.hChild = request.dChild = screen;
        request.code = QString::number(company);
        request.coName = "Company " + request.code;
        request.options = options;
        return request;
    }
    template <class Window>
    Window* open(const ScreenRequest& request)
    {
        const ScreenResult result = ShowSharePriceModule(request, desk);
        desk.present(result);
        return dynamic_cast<Window*>(result.window());
    }

    // As the user does it
    static void choose(ListCombo* list, const QString& entry)
    {
        ASSERT_TRUE(list->selectText(entry)) << entry.toStdString();
        emit list->chosen(list->index());
    }
    static void go(GridWindow* window) { emit window->pnlBottom->entered(); }
    template <class Button>
    static void click(QWidget* window, const QString& name)
    {
        auto* button = window->findChild<Button*>(name);
        ASSERT_TRUE(button) << name.toStdString();
        button->click();
    }

    FakeMessages messages;
    FakeDesk desk;
};
