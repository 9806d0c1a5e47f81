#pragma once

#include "platform/grid/column_headings.h"

// Where the rows of a grid are best parted into pages. Headings stay above what they head, merged cells in
// one piece, tables whole where that costs no page; of one that is cut, more than a row or two stay together.
class RowBreaks
{
public:
    RowBreaks(const GridDocument& grid, const QList<int>& rows);
    const QList<int>& rows() const { return m_rows; }

    struct Page
    {
        QList<int> headings; // of a table that began on an earlier page, repeated
        QList<int> rows;
        int skipped = 0; // pixels of a row that is higher than a page
    };
    struct Pages
    {
        QList<Page> pages;
        double cost =
            0; // of the places where they were parted; CostOfPage and more: something was torn badly
    };
    // In pages of this height. Costs nothing when all fits on one.
    Pages parted(int room) const;

    static constexpr double Lonely = 30; // cost of a row or two that are left of a table

private:
    double costOfCut(qsizetype at) const; // above this row
    bool isLonely(qsizetype at) const;
    bool belongsBelow(qsizetype end) const;
    bool isHeading(qsizetype row) const;
    bool hasPicture(int row) const;
    int textCount(int row) const;
    bool isBold(int row) const;

    const GridDocument m_grid;
    const QList<int> m_rows;
    const ColumnHeadings m_headings;
    std::vector<int> m_heights;
    std::vector<char> m_isEmpty;
    std::vector<double> m_cuts;
};
