#pragma once

#include "core/figures/expression_figures.h"
#include "core/figures/layout_row.h"
#include "core/groups/company_groups.h"

// What sales, costs and profits of companies consist of: rows that the database lists, each an expression
// over the accounts AG, PL1 and PL2 of one year.
class CostStructure
{
public:
    // Of each company the latest year; when it lacks one of the three, the year before counts or none does.
    enum class Year { Latest, LatestComplete };
    CostStructure(const CompanyCodes& companies, Year year);

    // What the parts are compared with.
    static inline const QString Sales = "ag.sto";
    static inline const QString Costs =
        "ag.exd + ag.rmc + ag.omfgexp + ag.pfc + ag.emc - pl2.vrs - ag.stock_adj";
    static inline const QString Profit =
        "(ag.sto + ag.othinc) - (ag.exd + ag.rmc + ag.omfgexp + ag.pfc + ag.emc - ag.stock_adj + ag.sac + "
        "ag.othexp - ag.expcap + pl2.texmi + ag.depn)";

    const QList<LayoutRow>& rows() const { return m_rows; } // their field is the expression
    int period(int company);                                // 0: no such year
    // Nothing also for what the server refuses, which is logged.
    std::optional<double> value(const QString& expression, int company);

private:
    QList<LayoutRow> m_rows;
    std::optional<ExpressionFigures> m_figures;
    QSet<std::pair<int, QString>> m_refused;
};
