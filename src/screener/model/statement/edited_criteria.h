#pragma once

#include "screener/model/statement/compared_figures.h"

#include <QStringList>

class SelectStatement;
struct ScreenerColumn;
struct ScreenerDefinition;

// The criteria of all columns as somebody joined them, as a condition of the statement.
class EditedCriteria
{
public:
    void add(int column, const ScreenerColumn& definition, const ComparedFigure& figure);
    void add(const QString& name, const ComparedFigure& figure); // "formula-Average sales"

    // Empty: there are none. The text may name figures of tables, which the function writes as the statement
    // shows them. Throws like BuildColumnCriteria.
    QString condition(const ScreenerDefinition& screen, const SelectStatement& select,
                      const std::function<QString(const QString& text)>& asShown) const;

private:
    QString withOwnDates(const QString& comparison) const;

    QList<ComparedFigure> m_figures;
    QString m_dates; // the marks of those that are dates
    QHash<int, qsizetype> m_ofColumns;
    QStringList m_names; // of the figures, beside those of their columns
};
