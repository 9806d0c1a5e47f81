#pragma once

#include "core/groups/company_groups.h"
#include "reports/statement/statement_column.h"

struct ScreenRequest;

// The companies that a comparison is about, as they were ticked in a list.
CompanyCodes chosenCompanies(const ScreenRequest& request);

// One company's latest year. Its code is the column's key.
struct ChosenYear
{
    int company = 0;
    int period = 0;
};
// The newest year first, those of one month as the companies were ticked.
void sortChosen(QList<ChosenYear>& years, const ScreenRequest& request);
StatementColumn columnOf(const ChosenYear& year, const ScreenRequest& request, const QString& heading);
