#include "platform/controls/link_label.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/tree_nodes.h"
#include "shell/commands/commands.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "shell/trees/tree_search.h"
#include "shell/whole_program.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QTest>

using Navigation = WholeProgram;

TEST_F(Navigation, FromTheSearchLineToScreensAndBack)
{
    TreePanel& trees = form.trees();
    const auto open = [&](const char* words) {
        const FakeMessages messages;
        QTest::keyClicks(trees.companySearch, words);
        QTest::keyClick(trees.companySearch, Qt::Key_Return);
        EXPECT_EQ(messages.texts(), QStringList());
        return form.activeWindow();
    };
    const auto marked = [&] { return trees.TreeView1->currentItem()->text(0); };
    const ReportWindow* sheet = open("finance balance");
    const ReportWindow* profit = open("finance profit");
    ASSERT_TRUE(sheet && profit);
    EXPECT_NE(sheet, profit);
    EXPECT_EQ(profit->identity().coName, "Indravanta Electricals Limited"); // the first company, unasked

    form.commands().action("TlBtnHist_Prev")->trigger();
    EXPECT_EQ(form.activeWindow(), sheet);
    EXPECT_EQ(marked(), "Balance Sheet");
    form.commands().action("TlBtnHist_Prev")->trigger(); // the first one: stays
    EXPECT_EQ(form.activeWindow(), sheet);
    form.commands().action("TlBtnHist_Next")->trigger();
    EXPECT_EQ(form.activeWindow(), profit);
    EXPECT_EQ(marked(), "Profit and Loss");

    EXPECT_EQ(open("finance balance"), sheet);
    EXPECT_EQ(form.windows().size(), 2);
}

TEST_F(Navigation, MenusOpenScreensThatAreAboutNoSingleCompany)
{
    const QString company = form.selection().code;
    form.commands().action("CRating1")->trigger();
    form.commands().action("Comm1")->trigger();
    form.commands().action("CRating1")->trigger();
    ASSERT_EQ(form.windows().size(), 2);
    EXPECT_EQ(form.windows().first()->caption(), "CREDIT RATING GENERAL");
    EXPECT_EQ(form.windows().last()->caption(), "COMMODITIES");
    emit form.windows().last()->findChild<LinkLabel*>("lblcaption")->clicked();
    EXPECT_EQ(form.selection().code, company);
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST_F(Navigation, AnotherCommodityOpensOnTheSameScreen)
{
    const NavTree& tree = *form.trees().Sector_TreeView;
    const auto front = [&] {
        const ScreenRequest& shown = form.activeWindow()->request();
        return shown.coName + " " + shown.hChild + ", " + tree.currentItem()->text(0);
    };
    form.commands().action("TBrBtnTPCIS")->trigger();
    form.chooseCompany({"COMMODITY", "STL", "Steel"});
    EXPECT_EQ(front(), "Steel PRICE, Price");
    form.trees().Sector_TreeView->select(tree.at(SearchNode("Exports", tree)));
    const ReportWindow* steel = form.activeWindow();
    form.chooseCompany({"COMMODITY", "SUG", "Sugar"});
    EXPECT_EQ(front(), "Sugar EXPORTS, Exports");
    EXPECT_NE(form.activeWindow(), steel);
    EXPECT_EQ(steel->request().coName, "Steel");

    // It has no exports, and no node for them.
    form.chooseCompany({"COMMODITY", "CRU", "Crude Oil"});
    EXPECT_EQ(SearchNode("Exports", tree), -1);
    EXPECT_EQ(front(), "Crude Oil PRICE, Price");

    form.commands().action("TlBtnHist_Prev")->trigger();
    EXPECT_EQ(front(), "Sugar EXPORTS, Exports");
    EXPECT_EQ(form.selection().code, "SUG");

    form.selector().chooseModule("    Production"); // lists the commodities that have it
    form.selector().step(1);
    EXPECT_EQ(front(), "Aluminium PRODUCTION, Production");
    form.trees().Sector_TreeView->select(tree.at(SearchNode("Exports", tree)));
    EXPECT_EQ(form.selector().Combo_module->currentText(), "Commodity");
    form.selector().step(1);
    EXPECT_EQ(front(), "Caustic Soda EXPORTS, Exports");
    EXPECT_EQ(messages.texts(), QStringList());
}
