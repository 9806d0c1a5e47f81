#include "templates/custom_screens/custom_screens.h"

#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/windows/grid_window.h"

namespace {

ScreenResult RunCustomScreen(const ScreenRequest& request, Desk& desk)
{
    return request.module == "COMMON" ? showStoredQuery(request, desk) : showLayoutOfGroup(request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("RunCustomScreen", reported(CustomScreenFault, RunCustomScreen));
});

} // namespace

bool chooseMembers(CompanyCodes members)
{
    if (members.isEmpty())
        return false;
    members.sql = "SELECT DISTINCT CO_CODE FROM (" + members.sql + ")";
    return FillTmpCompanyTable(members);
}

void nameCustomScreen(GridWindow& window)
{
    const ScreenRequest& shown = window.request();
    window.setCaption("  " + shown.dParent + " >> " + shown.dChild + " >> " + shown.coName);
}
