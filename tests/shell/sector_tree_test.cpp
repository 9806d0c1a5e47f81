/*
 * Drives the main window through its sector tree, its commands, the selector and the grids, and
 * checks after each step that the marked node, the selected name and the window in front still
 * agree. The WholeProgram fixture, used here under a second name, gives each test a new session,
 * form and message recorder. Clicks are made by emitting the grid's cellActivated signal rather
 * than by mouse events. Within a test the steps build on each other: later checks depend on the
 * windows and selections that earlier steps left behind.
 */
#include "platform/controls/mdi_area.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/tree_nodes.h"
#include "reports/windows/grid_window.h"
#include "sector/reports/frm_is_rep.h"
#include "shell/commands/commands.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "shell/whole_program.h"
#include "support/wait.h"

#include <QTabBar>

using SectorTree = WholeProgram;

// From all sectors to one, its reports and one of its companies: tree and list always name what is in front.
TEST_F(SectorTree, FollowsAUserFromAllSectorsToACompany)
{
    NavTree& tree = *form.trees().Sector_TreeView;
    // Looks for the PARENT and NODE parts of a node's info, not for its caption. The search yields
    // an index, which at() turns into the node.
    const auto nodeOf = [&](const QString& parent, const QString& name) {
        return tree.at(tree.find(0, [&](const QTreeWidgetItem* node) {
            return GetNodeInfo(node, "PARENT") == parent && GetNodeInfo(node, "NODE") == name;
        }));
    };
    // ASSERT_GE leaves just the lambda, so a text that isn't in column 0 is reported and the test
    // goes on. The signal takes the column first, then the row.
    const auto click = [&](const QString& text) {
        TProfGrid* grid = form.activeWindow()->mainGrid();
        const int row = grid->document().findRow(text, 0);
        ASSERT_GE(row, 0) << text.toStdString();
        emit grid->cellActivated(0, row);
    };

    form.commands().action("TBrBtnTPCIS")->trigger();
    EXPECT_EQ(tree.currentItem()->text(0), "Latest 30 Days");
    tree.select(nodeOf("SECTOR", "ALL SECTORS MCAP"));
    ReportWindow* all = form.activeWindow();
    ScreenRequest kept = all->origin(); // as My Books opens it
    kept.entry.name = "Summary - With Commodity Names";
    all->setOrigin(kept);
    // The selector is moved to Chemicals first, so that coming back to the window of all sectors
    // has to rename it.
    form.selector().SelectCompany({"SECTOR", "4", "Chemicals"});
    form.bringToFront(form.windows().last());
    form.bringToFront(all);
    EXPECT_EQ(form.selector().selection().name, "Fact Sheet - All Sector");
    click("Metals & Mining");
    EXPECT_EQ(tree.currentItem(), nodeOf("SECTOR SHEET", "MARKET CAP"));
    EXPECT_EQ(form.selector().selection().name, "Metals & Mining");

    // The step down keeps the sector and moves from MARKET CAP to BALANCE SHEET.
    form.commands().action("TlBtnDown")->trigger();
    EXPECT_EQ(form.activeWindow()->windowTitle(),
              "SECTOR SHEET - BALANCE SHEET - Metals & Mining  (Curr: Rs. in Cr.)");

    tree.select(nodeOf("REPORTSS", "SECTOR OUTLOOK"));
    auto* outlook = dynamic_cast<TIsRepForm*>(form.activeWindow());
    ASSERT_TRUE(outlook);
    // Counted in the list, as the least that the archive search below has to find.
    const int captions = outlook->GrdCaptions->document().rowCount();
    emit outlook->searchWanted();
    ASSERT_TRUE(form.activeWindow()->inherits("TPalvoForm"));
    // The grid may be missing or still filling when the window appears, so the condition tests for
    // null and is polled until there are enough rows.
    EXPECT_TRUE(waitFor([&] { // what the list has, the archive finds too
        const TProfGrid* found = form.activeWindow()->mainGrid();
        return found && found->document().rowCount() >= captions;
    }));
    EXPECT_EQ(tree.currentItem()->text(0), "All Reports") << "what was searched for is no month's reports";

    form.commands().action("Tb_ISector")->trigger();
    EXPECT_EQ(tree.currentItem()->text(0), "Latest 30 Days");

    form.bringToFront(outlook);
    tree.select(nodeOf("SECTOR SHEET", "MARKET CAP"));
    click("Rohitashikhar Steel Ltd");
    EXPECT_EQ(g_PackageId, "1");
    EXPECT_EQ(form.selector().selection().name, "Rohitashikhar Steel Ltd");
    // The recorder lives as long as the form, so this covers the whole way so far and lets the
    // next check expect exactly one message.
    EXPECT_EQ(messages.texts(), QStringList());

    // A company is selected now, but the button leads back to the sector that was in use before.
    form.commands().action("TBrBtnTPCIS")->trigger();
    EXPECT_EQ(form.activeWindow()->request().coName, "Metals & Mining");
    form.chooseCompany({"SECTOR", "90", "Railways"}); // without companies
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    // A choice that finds no data must not move the selection on to Railways.
    EXPECT_EQ(form.selector().selection().name, "Metals & Mining");
    form.commands().action("TbrBtnTPCComp")->trigger();
    EXPECT_EQ(form.activeWindow()->request().entry.name, "Rohitashikhar Steel Ltd");
}

TEST_F(SectorTree, TabsNameThePriceThatTheyShow)
{
    form.commands().action("TBrBtnTPCIS")->trigger();
    form.chooseCompany({"COMMODITY", "STL", "Steel"});
    emit form.activeWindow()->mainGrid()->cellActivated(2, 2);
    const auto* tabs = form.area().findChild<QTabBar*>();
    ASSERT_TRUE(tabs);
    EXPECT_TRUE(tabs->tabText(tabs->currentIndex()).startsWith("Bars and rods"))
        << tabs->tabText(tabs->currentIndex()).toStdString();
    // Entering the lower panel must leave the tab's name alone, so the same beginning is expected
    // before and after.
    emit dynamic_cast<GridWindow*>(form.activeWindow())->pnlBottom->entered();
    EXPECT_TRUE(tabs->tabText(tabs->currentIndex()).startsWith("Bars and rods"))
        << tabs->tabText(tabs->currentIndex()).toStdString();
}

TEST_F(SectorTree, StepsKeepTheSheetThatSomeCommoditiesLack)
{
    NavTree& tree = *form.trees().Sector_TreeView;
    form.commands().action("TBrBtnTPCIS")->trigger();
    form.chooseCompany({"COMMODITY", "ALU", "Aluminium"});
    tree.select(tree.at(SearchNodebyNodeInfo("IMPORTS", tree)));
    // The order matters: CEM lacks IMPORTS and shows PRICE, then COA must be back on IMPORTS.
    // Falling back may not replace the sheet that the user chose.
    for (const auto& [commodity, sheet] : {std::pair("CEM", "PRICE"), std::pair("COA", "IMPORTS")}) {
        form.chooseCompany({"COMMODITY", commodity, commodity});
        // Joined, the two parts read PRICECEM in the first pass and IMPORTSCOA in the second.
        EXPECT_EQ(form.activeWindow()->identity().hChild + form.activeWindow()->identity().code,
                  QString(sheet) + commodity);
        EXPECT_EQ(GetNodeInfo(tree.currentItem(), "NODE"), sheet);
    }
}
