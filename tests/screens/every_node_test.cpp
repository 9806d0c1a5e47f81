#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "tree_screens.h"

#include <gtest/gtest.h>

namespace {

// What the company list stands on: companies of every kind that the sample database has, or groups of them.
QList<Selection> entriesFor(const ScreenRequest& request)
{
    const QString& module = request.module;
    QList<Selection> entries;
    if (module == "PEERSET")
        return {{module, "Capital Goods", "Capital Goods"}};
    if (module == "BOTH" || (request.package == "8" && request.hChild.startsWith("ALL ")))
        return {{module, "1-999999", {}}};
    // With everything, with gaps, with nothing.
    if (module == "COMMODITY")
        return {{module, "STL", "Steel"}, {module, "CRU", "Crude Oil"}};
    if (module == "SECTOR")
        return {{module, "2", "Metals & Mining"}, {module, "90", "Railways"}};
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

// Whatever a node opens, no statement is refused, nothing is thrown and every window has something to show.
int openAll(const QList<ScreenRequest>& requests, RoutingDesk& desk)
{
    int windows = 0;
    for (const ScreenRequest& request : requests) {
        for (const Selection& entry : entriesFor(request)) {
            SCOPED_TRACE((request.hParent + " > " + request.hChild + " of " + entry.module + " " + entry.code)
                             .toStdString());
            const FakeMessages messages;
            const ScreenResult result = openFor(entry, request, desk);
            EXPECT_FALSE(result.message().contains("Error")) << result.message().toStdString();
            if (ReportWindow* window = result.window()) {
                ++windows;
                const TProfGrid* grid = window->mainGrid();
                EXPECT_FALSE(grid && grid->isVisibleTo(window) && textOf(*window).count('\n') < 5);
                const QString titles =
                    window->windowTitle() + window->caption() + window->property("tabText").toString();
                EXPECT_FALSE(titles.contains('~')) << "the code of a screen: " << titles.toStdString();
                EXPECT_FALSE(withoutLevel(entry.name) != entry.name && titles.contains(entry.name))
                    << "the level of a group: " << titles.toStdString();
                window->GetPrintObject();
                delete window;
            }
        }
    }
    return windows;
}

} // namespace

TEST(Screens, EveryNodeOpensForEveryKindOfCompany)
{
    TestSession session;
    RoutingDesk desk;
    EXPECT_GT(openAll(screensOfTree(desk), desk), 100);
}

TEST(Screens, EveryNodeOpensForCommoditiesAndSectors)
{
    TestSession session;
    g_PackageId = "8";
    RoutingDesk desk;
    EXPECT_GT(openAll(screensOfSectors(desk), desk), 30);
    g_PackageId = "1";
}

TEST(Screens, EveryNodeOpensForTransferPricing)
{
    TestSession session;
    g_PackageId = "7";
    RoutingDesk desk;
    EXPECT_GT(openAll(screensOfTransferPricing(desk), desk), 30);
}
