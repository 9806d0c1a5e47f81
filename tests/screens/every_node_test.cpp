#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/company_group.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/screen_router.h"
#include "reports/navigation/tree_loader.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/routing_desk.h"

#include <gtest/gtest.h>

namespace {

// What the company list stands on: companies of every kind that the sample database has, or groups of them.
QList<Selection> entriesFor(const QString& module)
{
    QList<Selection> entries;
    if (module == "PEERSET")
        return {{module, "Capital Goods", "Capital Goods"}};
    // Large, a bank, an apostrophe, December, losses, unlisted, new, no prices, gaps, fifteen months, a
    // lender, public, on the NSE alone, a changed year end, no longer active.
    for (const char* code :
         {"6", "11", "17", "23", "29", "35", "41", "47", "53", "59", "65", "71", "77", "83", "89"}) {
        if (module == "INDUSTRY" || module == "HOUSE")
            entries << groupOfCompany(module, code);
        else
            entries << Selection{"COMPANY", code, "Company " + QString(code)};
    }
    return entries;
}

} // namespace

// Whatever a node opens, no statement is refused, nothing is thrown and every window has something to show.
TEST(Screens, EveryNodeOpensForEveryKindOfCompany)
{
    TestSession session;
    RoutingDesk desk;
    NavTree tree;
    MakeTree("System", tree);
    int windows = 0;
    for (const QTreeWidgetItem* node : tree.nodes()) {
        ScreenRequest request = requestOf(node);
        if (isFolder(node) || !hasScreen(request, desk.screens()))
            continue;
        for (const Selection& entry : entriesFor(request.module)) {
            SCOPED_TRACE((GetNodeData(node) + " of " + entry.module + " " + entry.code).toStdString());
            const FakeMessages messages;
            desk.selected = entry;
            request.entry = entry;
            request.code = entry.code;
            request.coName = entry.name;
            const ScreenResult result = desk.open(request);
            EXPECT_FALSE(result.message().contains("Error")) << result.message().toStdString();
            if (ReportWindow* window = result.window()) {
                ++windows;
                const TProfGrid* grid = window->mainGrid();
                EXPECT_FALSE(grid && grid->isVisibleTo(window) && textOf(*window).count('\n') < 5);
                window->GetPrintObject();
                delete window;
            }
        }
    }
    EXPECT_GT(windows, 100);
}
