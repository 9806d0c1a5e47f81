#pragma once

#include "core/figures/figure_tables.h"
#include "core/figures/layout_formula.h"
#include "reports/statement/statement_grid.h"

#include <QHash>

#include <map>
#include <optional>

class TFIBXConnection;

// One period whose results a company has published.
struct ResultPeriod
{
    // What "number" means for results of more than a quarter.
    enum Kind { FirstHalf = 1, SecondHalf = 2, FullYear = 3, NineMonths = 5 };

    QString table;  // QUARTERLY or HYREPORTED
    int period = 0; // YYYYMM
    int number = 0; // of the quarter, or the kind
    int months = 0;

    bool isQuarter() const { return table == "QUARTERLY"; }
    QString heading() const; // "2nd Qtr 202609", "9 months 202512"
    bool operator==(const ResultPeriod&) const = default;
};

// A period beside the one a year before, when there is one.
struct ResultComparison
{
    ResultPeriod latest;
    std::optional<ResultPeriod> before;
};

// The published results of one company: their periods, the rows that show them and the figures.
class CompanyResults
{
public:
    CompanyResults(TFIBXConnection& database, const QString& company);

    const QString& displayType() const { return m_displayType; }
    QList<LayoutRow> rows() const;
    QList<LayoutRow> subItems(const LayoutRow& parent);

    // Newest first.
    QList<ResultPeriod> quarters() const;
    QList<ResultPeriod> periods(ResultPeriod::Kind kind) const;

    // The columns of a comparison: both periods and the change in per cent.
    QList<StatementColumn> columns(const ResultComparison& comparison, const QString& changeHeading,
                                   bool newestFirst);
    const ResultPeriod& period(const StatementColumn& column) const { return m_periods.at(column.data.key); }
    Figure figure(const LayoutRow& row, const StatementColumn& column);

private:
    struct Source
    {
        int first = 0; // the periods that are shown
        int last = 0;
        std::optional<FigureTables> figures;
    };

    QList<ResultPeriod> read(const QString& table, const QString& condition = {}) const;
    StatementColumn column(const ResultPeriod& period);
    TRecordSet readFigures(const QString& table, const LayoutRow& row) const;

    TFIBXConnection& m_database;
    int m_company;
    QString m_displayType;
    QString m_layoutType; // BANK or GEN
    std::map<QString, Source> m_sources;
    std::map<QString, ResultPeriod> m_periods; // by the keys of their columns
    QHash<QString, LayoutFormula> m_formulas;
    std::optional<QList<LayoutRow>> m_subItems;
};

// Each of the first `count` periods beside the one a year before it. A period that already stands beside a
// newer one isn't shown again, unless `repeated` and it has one to be compared with itself.
QList<ResultComparison> compareWithYearBefore(const QList<ResultPeriod>& periods, int count,
                                              bool repeated = false);
