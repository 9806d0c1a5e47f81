#pragma once

#include "core/groups/company_groups.h"
#include "reports/screen_result.h"

class Desk;
class GridWindow;
struct ScreenRequest;

inline const char* const CustomScreenFault = "Error in Function Bank Formats in module Finance - ";

// Screens whose rows or whole query stand in the database, for an industry, a house or a peer set, and for
// any group that the company list shows.
ScreenResult showLayoutOfGroup(const ScreenRequest& request, Desk& desk);
ScreenResult showStoredQuery(const ScreenRequest& request, Desk& desk);

// The codes of companies, "6,11,17", where they are few; empty: there are none or many. So short a list is
// faster than any other way to name them.
QString fewMembers(const CompanyCodes& members);

// Puts companies into the user's work table, each once. False: there are none to choose.
bool chooseMembers(CompanyCodes members);

void nameCustomScreen(GridWindow& window); // by folder, screen and company or group
