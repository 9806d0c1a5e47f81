#pragma once

#include "screener/model/screener_column.h"

class ScreenerCatalogue;
class ScreenerTables;
class SelectStatement;

// For companies that report consolidated accounts: a figure of those where there is one, else the stand-alone
// figure with this mark behind it.
inline constexpr const char* StandAloneMark = "!@$%^&*";

// The column's figure as the statement selects it then. What has no consolidated figure stays as it is.
QString consolidatedFirst(const ScreenerColumn& column, const QString& expression, const QString& companies,
                          const ScreenerTables& tables, const ScreenerCatalogue& catalogue,
                          SelectStatement& select);
