#include "platform/grid/prof_grid.h"
#include "reports/screen_registry.h"
#include "reports/tools/frm_graph_popup.h"
#include "reports/windows/frm_child.h"
#include "shell/commands/commands.h"
#include "shell/commands/grid_menu.h"
#include "shell/main_form.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/wait.h"

#include <QMenu>
#include <QPushButton>

#include <gtest/gtest.h>

// Two columns become a chart by the tool bar, which is kept and found again; rows become one by the grid's
// menu.
TEST(ChartCommands, SelectedCellsOfTheFrontWindow)
{
    const TestSession session;
    const FakeMessages messages;
    const ScreenRegistry screens;
    TMainForm form(screens);
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = "FINANCE";
    request.hChild = "BALANCE SHEET";
    auto* window = form.windowFor<TfrmChild>(request);
    GridDocument& grid = window->document();
    grid.setSize(3, 4);
    grid.setFixedRows(1);
    for (int row = 1; row < 4; ++row)
        grid.setRowTexts(row, {"Row", QString::number(row), QString::number(row * row)});
    form.present(ScreenResult::window(window));
    const auto charts = [window] { return window->findChildren<TfrmGraphPopup*>(); };
    const QAction* myGraph = form.commands().action("BtnMyGraph");

    window->ProfGrid1->select({1, 1, 2, 3});
    form.commands().action("TlBtnChart")->trigger();
    ASSERT_EQ(charts().size(), 1);
    EXPECT_FALSE(myGraph->isVisible());
    charts().first()->findChild<QPushButton*>("BtnSaveNote")->click();
    EXPECT_TRUE(waitFor([&] { return myGraph->isVisible(); }));
    form.commands().action("BtnMyGraph")->trigger();
    EXPECT_EQ(charts().size(), 2);

    form.gridMenu().popup(window->ProfGrid1, {});
    form.commands().menu("mainPopupmenu")->close();
    form.commands().action("ShowChart1")->trigger();
    EXPECT_EQ(charts().size(), 3);
}
