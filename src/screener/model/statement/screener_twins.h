#pragma once

#include "screener/model/screener_column.h"

class ScreenerCatalogue;
class ScreenerTables;
class SelectStatement;

// For companies that report consolidated accounts: a figure of those where there is one, else the stand-alone
// figure with this mark behind it.
inline constexpr const char* StandAloneMark = "!@$%^&*";

struct ConsolidatedFigure
{
    QString selected; // as the statement shows it
    QString compared; // the same without a mark, for criteria and the order of the rows
};
// The expression of a column as such a figure. What has no consolidated figure stays as it is.
ConsolidatedFigure consolidatedFirst(const ScreenerColumn& column, const QString& expression,
                                     const QString& companies, const ScreenerTables& tables,
                                     const ScreenerCatalogue& catalogue, SelectStatement& select);
