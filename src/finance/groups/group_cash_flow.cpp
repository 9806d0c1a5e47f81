#include "finance/groups/group_screen.h"

namespace {

// Where the cash of a group's companies came from and went.
const GroupScreen CashFlow{
    .tables = {{.figures = "CASHFLOW", .layout = "CF_DETAILED_FMT_INDUSTRY"}},
    .offer = {.views = {GroupChoices::Actual, GroupChoices::CommonCompanies}},
    .opensWithoutBooks = true,
};

const ScreenFile screens([](ScreenRegistry& registry) {
    const QString routine = "ShowGroupCashFlow";
    registry.add(routine, reported("Error in Function Industry Cash Flow in module Finance - ",
                                   [routine](const ScreenRequest& request, Desk& desk) {
                                       return showGroup(request, desk, routine, CashFlow);
                                   }));
});

} // namespace
