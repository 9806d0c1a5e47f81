#pragma once

#include "core/figures/group_books.h"
#include "reports/statement/statement_column.h"

#include <QHash>
#include <QSet>

// Columns of a group, and the companies' books that stand behind each of them.
class GroupColumns
{
public:
    const QList<StatementColumn>& columns() const { return m_columns; }
    bool isEmpty() const { return m_columns.isEmpty(); }
    const GroupEntries& behind(const StatementColumn& column) const;

    // The key of a column tells which entries it has.
    void add(const StatementColumn& column, GroupEntries entries);

private:
    QList<StatementColumn> m_columns;
    QHash<QString, GroupEntries> m_entries;
};

// A column for each year or period, which is also its key, headed by its number of companies. When it has a
// name, one for the latest books of each company comes first. With `only`, other companies don't count.
GroupColumns addedUp(const GroupBooks& books, bool newestFirst, const QString& latest = {},
                     const std::optional<QSet<int>>& only = {});

// Which books of each company a comparison shows: the latest, or those of some years.
struct CompanyYears
{
    bool latest = false;
    int from = 0;
    int to = 0;
};
// Company by company, by name, headed by the months in which their books end.
GroupColumns sideBySide(GroupBooks& books, const CompanyYears& years, bool newestFirst,
                        const std::optional<QSet<int>>& only = {});

// Where no company has a figure, the cell reads `missing`; that of a sub-item stays empty.
FigureFunction figuresOf(const std::shared_ptr<GroupBooks>& books, const GroupColumns& columns,
                         bool annualised, const Figure& missing);
