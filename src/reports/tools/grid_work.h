#pragma once

#include "platform/grid/grid_document.h"
#include "reports/screen_result.h"

#include <functional>

class TProfGrid;

// What a user has done to a report: the rows that he has opened, the boxes that he has ticked, the order that
// he wanted, what he has inserted, hidden and typed, statistics and totals. It is repeated once the report
// was read anew, in the same rows and columns, wherever they stand now.
class GridWork
{
public:
    // Does what a click on the plus or minus of a row does.
    using Toggle = std::function<ScreenResult(int column, int row)>;

    GridWork(const TProfGrid& grid, bool hasTyped);
    // False: something that was typed has no place there, or nobody can tell which.
    bool repeat(TProfGrid& grid, const Toggle& toggle) const;
    const GridDocument& before() const { return m_before; }

private:
    void repeatCell(GridDocument& grid, const QPoint& cell, const std::vector<int>& columns,
                    const std::vector<int>& rows) const;

    const GridDocument m_before;
    const bool m_hasTyped;
    const int m_sortColumn;
    const bool m_isDescending;
};
