#include "platform/controls/link_label.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/tree_nodes.h"
#include "reports/screen_registry.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "shell/trees/tree_search.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QTest>

TEST(Navigation, FromTheSearchLineToScreensAndBack)
{
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm mainForm(screens);
    TreePanel& trees = mainForm.trees();
    const auto open = [&](const char* words) {
        const FakeMessages messages;
        QTest::keyClicks(trees.companySearch, words);
        QTest::keyClick(trees.companySearch, Qt::Key_Return);
        EXPECT_EQ(messages.texts(), QStringList());
        return mainForm.activeWindow();
    };
    const auto marked = [&] { return trees.TreeView1->currentItem()->text(0); };
    const ReportWindow* sheet = open("finance balance");
    const ReportWindow* profit = open("finance profit");
    ASSERT_TRUE(sheet && profit);
    EXPECT_NE(sheet, profit);
    EXPECT_EQ(profit->identity().coName, "Indravanta Electricals Limited"); // the first company, unasked

    mainForm.commands().action("TlBtnHist_Prev")->trigger();
    EXPECT_EQ(mainForm.activeWindow(), sheet);
    EXPECT_EQ(marked(), "Balance Sheet");
    mainForm.commands().action("TlBtnHist_Prev")->trigger(); // the first one: stays
    EXPECT_EQ(mainForm.activeWindow(), sheet);
    mainForm.commands().action("TlBtnHist_Next")->trigger();
    EXPECT_EQ(mainForm.activeWindow(), profit);
    EXPECT_EQ(marked(), "Profit and Loss");

    EXPECT_EQ(open("finance balance"), sheet);
    EXPECT_EQ(mainForm.windows().size(), 2);
}

TEST(Navigation, MenusOpenScreensThatAreAboutNoSingleCompany)
{
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm mainForm(screens);
    const FakeMessages messages;
    const QString company = mainForm.selection().code;
    mainForm.commands().action("CRating1")->trigger();
    mainForm.commands().action("Comm1")->trigger();
    mainForm.commands().action("CRating1")->trigger();
    ASSERT_EQ(mainForm.windows().size(), 2);
    EXPECT_EQ(mainForm.windows().first()->caption(), "CREDIT RATING GENERAL");
    EXPECT_EQ(mainForm.windows().last()->caption(), "COMMODITIES");
    emit mainForm.windows().last()->findChild<LinkLabel*>("lblcaption")->clicked();
    EXPECT_EQ(mainForm.selection().code, company);
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST(Navigation, AnotherCommodityOpensOnTheSameScreen)
{
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm mainForm(screens);
    const FakeMessages messages;
    const NavTree& tree = *mainForm.trees().Sector_TreeView;
    const auto front = [&] {
        const ScreenRequest& shown = mainForm.activeWindow()->request();
        return shown.coName + " " + shown.hChild + ", " + tree.currentItem()->text(0);
    };
    mainForm.commands().action("TBrBtnTPCIS")->trigger();
    mainForm.chooseCompany({"COMMODITY", "STL", "Steel"});
    EXPECT_EQ(front(), "Steel PRICE, Price");
    mainForm.trees().Sector_TreeView->select(tree.at(SearchNode("Exports", tree)));
    const ReportWindow* steel = mainForm.activeWindow();
    mainForm.chooseCompany({"COMMODITY", "SUG", "Sugar"});
    EXPECT_EQ(front(), "Sugar EXPORTS, Exports");
    EXPECT_NE(mainForm.activeWindow(), steel);
    EXPECT_EQ(steel->request().coName, "Steel");

    // It has no exports, and no node for them.
    mainForm.chooseCompany({"COMMODITY", "CRU", "Crude Oil"});
    EXPECT_EQ(SearchNode("Exports", tree), -1);
    EXPECT_EQ(front(), "Crude Oil PRICE, Price");

    mainForm.commands().action("TlBtnHist_Prev")->trigger();
    EXPECT_EQ(front(), "Sugar EXPORTS, Exports");
    EXPECT_EQ(mainForm.selection().code, "SUG");

    mainForm.selector().chooseModule("    Production"); // lists the commodities that have it
    mainForm.selector().step(1);
    EXPECT_EQ(front(), "Aluminium PRODUCTION, Production");
    mainForm.trees().Sector_TreeView->select(tree.at(SearchNode("Exports", tree)));
    EXPECT_EQ(mainForm.selector().Combo_module->currentText(), "Commodity");
    mainForm.selector().step(1);
    EXPECT_EQ(front(), "Caustic Soda EXPORTS, Exports");
    EXPECT_EQ(messages.texts(), QStringList());
}
