#pragma once

#include "core/groups/company_groups.h"
#include "core/prices/prices.h"
#include "platform/grid/grid_document.h"
#include "reports/list/list_screen.h"

// The database has its events twice, each with the columns to show.
struct EventTables
{
    QString events = "SEBI";
    QString layout = "BULLETINDIPFMT";
};
inline const EventTables CorporateActionTables{"SEBINEW", "BULLETINDIPFMTSEBINEW"};

// What the database tells of corporate events of one kind (MARK), in the columns that it lays out for that
// kind. Options: "from" and "to", the days of announcement, and "exchange", its code; 0: any. Without a
// group, those of the company that the request names.
ListScreen eventList(int mark, const CompanyCodes& group = {}, const EventTables& tables = {});

int exchangeCode(Exchange exchange); // as events name it

struct EventsAsked
{
    int mark = 0;
    int company = 0;
    DateRange dates;
    std::optional<Exchange> exchange = {}; // none: both
};
// That list as a grid, for reports that hold it. What is missing reads "-". Without events it has no rows.
GridDocument eventDetails(const EventsAsked& asked);
