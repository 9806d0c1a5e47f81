/*
 * Checks that a table of nodes sends a request to the first row that fits, and that a registry
 * holds one routine for each name. The routines only note their calls, so a test can compare which
 * one ran and with what.
 */
#include "reports/screen_nodes.h"

#include "support/fakes.h"
#include "support/print_text.h"
#include "support/routing_desk.h"

#include <gtest/gtest.h>

namespace {

// An empty parent fits any, a bar separates modules, and a star lets the name go on. Quarterly
// results fit the first two rows, so their order decides.
const ScreenNode Nodes[] = {
    {"COMPANY", "QUARTERLY", "RESULTS", "quarter", "Q"},
    {"COMPANY", "", "RESULTS", "year"},
    {"HOUSE|PEERSET", "", "OVERVIEW*", "overview"},
};

TEST(ScreenNodes, TheFirstThatFitsServes)
{
    FakeDesk desk;
    QStringList calls;
    for (const char* routine : {"quarter", "year", "overview"}) {
        desk.registry.add(routine, [&calls, routine](const ScreenRequest& request, Desk&) {
            calls << QString(routine) + request.options.value("kind").toString() + " " + request.hChild;
            return ScreenResult::nothing();
        });
    }
    // Only these parents reach the table, so ELSEWHERE finds nothing although the second row would
    // take it.
    desk.registry.add("Dispatcher", NodeTable{"QUARTERLY|YEARLY|X", Nodes});
    const std::pair<const char*, const char*> cases[] = {
        {"Company|Quarterly|Results", "quarterQ RESULTS"},
        {"COMPANY|YEARLY|RESULTS", "year RESULTS"},
        {"PEERSET|X|Overview of sales", "overview OVERVIEW OF SALES"},
        {"INDUSTRY|X|OVERVIEW", ""},
        {"COMPANY|X|RESULTS OLD", ""},
    };
    EXPECT_FALSE(desk.registry.find(requestFrom("COMPANY|ELSEWHERE|RESULTS")).node);
    for (const auto& [node, served] : cases) {
        calls.clear();
        const ScreenRequest request = requestFrom(node);
        // An empty text in the cases means that no routine may be found.
        EXPECT_EQ(desk.registry.find(request).node != nullptr, *served != 0) << node;
        EXPECT_EQ(desk.run("Dispatcher", request).message(), "");
        EXPECT_EQ(calls.join(','), served) << node;
    }
}

TEST(ScreenRegistry, RefusesASecondRoutineOfTheSameName)
{
    ScreenRegistry registry;
    const auto nothing = [](const ScreenRequest&, Desk&) { return ScreenResult::nothing(); };
    registry.add("Show", nothing);
    EXPECT_THROW(registry.add("Show", nothing), std::logic_error);
}

} // namespace
