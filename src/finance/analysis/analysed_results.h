#pragma once

#include "core/figures/books.h"
#include "reports/statement/statement_column.h"

struct ScreenRequest;

// The results of a company as the analyses look at them: quarters, years, and the year so far, which is
// several quarters added up.
class AnalysedResults
{
public:
    // The expressions of the layout's rows fit quarters and years alike. Prefix: "CON" for consolidated
    // accounts.
    AnalysedResults(const ScreenRequest& request, const QString& layout, const QString& prefix = {});

    const QString& displayType() const { return m_quarters.displayType(); }
    const QList<LayoutRow>& rows() const { return m_rows; }
    const QList<BookPeriod>& quarters() const { return m_quarters.periods(); } // newest first
    bool isEmpty() const;

    // Figures per share of the year so far are added in today's shares.
    // Columns for the quarter that ended with a month, and for the year up to then. Without results they are
    // empty.
    StatementColumn quarter(int period) const;
    StatementColumn yearToDate(int period) const;
    static bool isYearToDate(const StatementColumn& column);
    StatementColumn year(int age) const; // 0: the latest one

    // Whose figures a column adds up. None when one of them is missing, and while a year has just begun or is
    // over.
    QList<BookPeriod> periodsIn(const StatementColumn& column) const;
    Figure figure(const LayoutRow& row, const StatementColumn& column);

private:
    Books m_quarters;
    Books m_years;
    QList<LayoutRow> m_rows;
    int m_quartersToDate;
};

StatementColumn changeOf(const StatementColumn& now, const StatementColumn& before);
// A caption over neighbours, and the colour behind their figures.
QList<StatementColumn> grouped(const QString& caption, const QColor& colour, QList<StatementColumn> columns);

// Formulas of these layouts name columns by the places where they stand. A row has several, one for each of
// some columns: "E5/E3*100, F5/F3*100".
void nameColumns(QList<StatementColumn>& columns);
QStringList formulasIn(const QString& text);
