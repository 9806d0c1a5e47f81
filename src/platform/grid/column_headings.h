#pragma once

#include "platform/grid/grid_document.h"

// Headings of columns that stand within a grid: a report made of several tables has them above each.
class ColumnHeadings
{
public:
    ColumnHeadings(const GridDocument& grid, const QList<int>& rows);
    explicit ColumnHeadings(const GridDocument& grid); // of all rows below the fixed ones

    // The rows that head the given one of `rows`, with the title above them; none for a heading itself.
    const QList<int>& above(qsizetype index) const { return m_headings.at(m_above.at(size_t(index))); }

    struct Table
    {
        int row = 0;      // with which it begins
        int headings = 0; // how many rows of it are some
    };
    const QList<Table>& tables() const { return m_tables; } // with columns of their own

private:
    QList<Table> m_tables;
    QList<QList<int>> m_headings{{}};
    std::vector<qsizetype> m_above;
};
