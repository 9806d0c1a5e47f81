#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/list/list_screen.h"
#include "reports/report_window.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

// What a company did with its related parties. Amounts stay in rupees.
const ListScreen Transactions{
    .sql = "SELECT * FROM DBDRPT2 WHERE CO_CODE = :CODE ORDER BY YRC $ORDER, NAT_TRANS",
    .fields = {{.column = "YRC"},
               {.column = "NAT_TRANS"},
               {.column = "ASSOC", .pattern = "0.00"},
               {.column = "SUBSI", .pattern = "0.00"},
               {.column = "KMP", .pattern = "0.00"},
               {.column = "RKMP", .pattern = "0.00"},
               {.column = "JV", .pattern = "0.00"},
               {.column = "IND", .pattern = "0.00"},
               {.column = "OTH", .pattern = "0.00"},
               {.column = "HC", .pattern = "0.00"}},
    .periodField = "YRC",
};

const ListScreen Relationships{
    .sql = "SELECT YRC, NAME, RELN FROM DBDRPT1 WHERE CO_CODE = :CODE ORDER BY YRC $ORDER, RELN, NAME",
    .fields = {{.column = "YRC"}, {.column = "NAME"}, {.column = "RELN"}},
    .periodField = "YRC",
};

// Their headings have tables of their own.
ScreenResult openWithHeadings(ListScreen list, const QString& table, const ScreenRequest& request, Desk& desk)
{
    TRecordSet heading = g_Connection->select("SELECT DISPNAME FROM " + table + " ORDER BY SLNO");
    for (int i = 0; i < list.fields.size() && !heading.Eof(); ++i, heading.MoveNext())
        list.fields[i].heading = heading.FieldAsString(0);
    return list(request, desk);
}

ScreenResult showTransactions(const ScreenRequest& request, Desk& desk)
{
    const ScreenResult result = openWithHeadings(Transactions, "DISP_RPT2", request, desk);
    if (result)
        result.window()->stayInRupees();
    return result;
}

ScreenResult showRelationships(const ScreenRequest& request, Desk& desk)
{
    return openWithHeadings(Relationships, "DISP_RPT1", request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowRelatedPartyTransactions", showTransactions);
    registry.add("ShowRelatedPartyRelationships", showRelationships);
});

} // namespace
