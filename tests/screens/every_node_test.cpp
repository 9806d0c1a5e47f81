#include "platform/grid/prof_grid.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "tree_screens.h"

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
    int windows = 0;
    for (const ScreenRequest& request : screensOfTree(desk)) {
        for (const Selection& entry : entriesFor(request.module)) {
            SCOPED_TRACE((request.hParent + " > " + request.hChild + " of " + entry.module + " " + entry.code)
                             .toStdString());
            const FakeMessages messages;
            const ScreenResult result = openFor(entry, request, desk);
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
