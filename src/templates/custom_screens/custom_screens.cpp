#include "templates/custom_screens/custom_screens.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/navigation/company_group.h"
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

QString fewMembers(const CompanyCodes& members)
{
    constexpr int few = 1000;
    if (members.isEmpty())
        return {};
    QStringList codes;
    for (TRecordSet rows = g_Connection->select(
             "SELECT CO_CODE FROM " + members.table() + " WHERE CO_CODE IS NOT NULL", members.values);
         !rows.Eof(); rows.MoveNext())
        codes << rows.FieldAsString(0);
    return codes.size() > few ? QString() : codes.join(',');
}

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
    window.setCaption("  " + shown.dParent + " >> " + shown.dChild + " >> " + shownName(shown));
}
