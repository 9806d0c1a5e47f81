#pragma once

#include "core/database/select_statement.h"
#include "core/figures/layout_row.h"

#include <functional>

// Whose figures a customised screen shows, and by which column it tells periods apart.
struct FigureScope
{
    QString period;                                     // "YRC" of a company, "YEAR" of a group
    std::function<void(SelectStatement& select)> limit; // to the companies; their first table is called D
    bool addsUp = false;                                // over all companies of a period
};

// The figures of rows that name their own tables, in FIELDFROM. Those with the same tables share a statement.
// Everything is read at once.
class LayoutFigures
{
public:
    LayoutFigures(const QList<LayoutRow>& rows, const FigureScope& scope, int count);

    const QList<int>& periods() const { return m_periods; } // the latest of any table, newest first
    std::optional<double> value(const LayoutRow& row, int period) const;

private:
    QList<int> m_periods;
    QHash<std::pair<int, int>, double> m_values; // by number of the row and period
};
