/*
 * Follows the transfer pricing tree from its tool button through the product and company lists to
 * a comparison, and on to divisions and drugs. A comparison takes its companies from ticks in a
 * list or from the comparison already in front, so the order of windows decides what each node
 * opens. The messages are collected over the whole test, and their number is checked again at the
 * end.
 */
#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/tree_nodes.h"
#include "sector/transfer/screen_links.h"
#include "shell/commands/commands.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "shell/whole_program.h"

using TransferTree = WholeProgram;

// From the tool button to a comparison, by the cells and nodes that a user clicks.
TEST_F(TransferTree, ComparesWhatIsTickedInTheListInFrontOrBehind)
{
    NavTree& tree = *form.trees().transfertree;
    const auto choose = [&](const char* caption) { tree.select(tree.at(SearchNode(caption, tree))); };
    // Fetched anew on each call, because nearly every step puts another window in front.
    const auto grid = [&]() -> TProfGrid& { return *form.activeWindow()->mainGrid(); };
    const auto click = [&](int column, const QString& text) {
        const int row = grid().document().findRow(text, column);
        ASSERT_GE(row, 0) << text.toStdString();
        emit grid().cellActivated(column, row);
    };

    form.commands().action("TBrBtnTPCTP")->trigger();
    ASSERT_TRUE(form.activeWindow());
    const QString firstPage = "TransferPricer  >>  Product List  >>  A Series";
    EXPECT_EQ(form.activeWindow()->caption().trimmed(), firstPage);
    delete form.activeWindow();
    form.commands().action("TBrBtnTPCTP")->trigger(); // again, after its window was closed
    ASSERT_TRUE(form.activeWindow());
    EXPECT_EQ(form.activeWindow()->caption().trimmed(), firstPage);
    // With this window gone there is no list to take companies from, so COST has to ask for one.
    delete form.activeWindow();
    choose("COST");
    EXPECT_EQ(messages.texts(), QStringList("Please Select a Company"));

    form.selector().chooseModule("Product");
    click(0, "Aluminium Alloy");
    const ReportWindow* companies = form.activeWindow();
    const auto tick = [&](const QString& company) {
        const int row = grid().document().findRow(company, 1);
        // The tick is in column 0, the company's name in column 1.
        grid().document().setCheck(0, row, CellCheck::Ticked);
    };
    tick("Indravanta Components Ltd");
    // One ticked company isn't enough for a comparison, so a message comes and the list stays in
    // front for the second tick.
    choose("COST");
    EXPECT_EQ(messages.texts().last(), "Please Select atleast two Company");
    tick("Navasetuka Autotech Ltd");
    for (const char* node : {"COST", "SALES", "BALANCE SHEET"}) {
        choose(node); // the comparison before stands in front by now
        // In the second and third pass the list with the ticks lies behind a comparison, yet the
        // same two companies must come out.
        EXPECT_EQ(form.activeWindow()->identity().names,
                  QStringList({"Indravanta Components Ltd", "Navasetuka Autotech Ltd"}))
            << node;
        EXPECT_NE(form.activeWindow(), companies);
    }
    GridDocument& list = companies->mainGrid()->document();
    // Now the list behind has more ticks than the comparison in front has companies; the two in
    // front count.
    for (int row = 1; row < list.rowCount(); ++row)
        list.setCheck(0, row, CellCheck::Ticked);
    choose("SALES");
    EXPECT_EQ(form.activeWindow()->identity().names.size(), 2) << "a comparison leads on to the same";
    const ReportWindow* comparison = form.activeWindow();
    form.commands().action("TbrBtnTPCComp")->trigger();
    form.commands().action("TBrBtnTPCTP")->trigger();
    // Compares the window pointers: the same window must come back, not a new one with equal
    // contents.
    EXPECT_EQ(form.activeWindow(), comparison) << "who comes back finds what she left";

    const ScreenLink divisions = divisionsOf("C");
    // Runs the link's routine directly, without the tree, and shows what it returns.
    form.present(form.run(divisions.routine, divisions.request));
    EXPECT_EQ(form.selection().code, "") << "a division is no company";

    choose("GENERIC DRUGS");
    click(0, "Aceclofenac");
    emit grid().cellActivated(1, 1);
    EXPECT_EQ(form.activeWindow()->identity().hChild, "FINISHED PRODUCTS");
    // These are the two requests to select companies from above; nothing since then may have added
    // another.
    EXPECT_EQ(messages.texts().size(), 2);
    // The variable is global and outlives the form, so this value stays for whatever runs next in
    // the same process.
    g_PackageId = "1";
}
