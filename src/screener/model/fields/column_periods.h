#pragma once

#include "screener/model/screener_definition.h"

class ScreenerCatalogue;

// Columns of one alias show figures of the same rows, so they are all of one period. What changes a period or
// an alias here keeps it so.

bool hasPeriodList(const ScreenerColumn& column); // others have none, or dates of their own

// What a column may be asked for: "" any, "Latest", "Latest2" and on, then the periods that the companies of
// the screen have.
QStringList periodsFor(const ScreenerDefinition& screen, int column, const ScreenerCatalogue& catalogue,
                       bool newestFirst);
void setPeriod(ScreenerDefinition& screen, int column, const QString& period);

// "Latest3" are three columns: the latest period and the two before it. 0 for a single period.
int periodsAskedFor(const QString& period);
void addPeriodsBefore(ScreenerDefinition& screen, int column, int periods,
                      const ScreenerCatalogue& catalogue);
// The same for all fields and formulas that the screen has.
void addPeriodsBefore(ScreenerDefinition& screen, int periods, const ScreenerCatalogue& catalogue);

QStringList aliasesFor(const ScreenerColumn& column); // "AG_FINANCE", "AG_FINANCE1", ..., "AG_FINANCE9"
// False, and nothing changes, when a column has the field under this alias, or another period.
bool setAlias(ScreenerDefinition& screen, int column, const QString& alias);
