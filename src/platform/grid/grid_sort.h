#pragma once

#include "platform/grid/grid_document.h"

// Negative when row a comes before row b. Rows are numbered as before the sort, so whatever a comparison
// needs can be prepared once per row. It need not be a true ordering: any answers give some order of the same
// rows.
using RowCompare = std::function<int(int a, int b)>;

// Sorts the rows below the fixed ones. Rows that compare equal keep their order in both directions; opened
// rows stay under their parent, rows merged with each other stay together, and the parents are what is
// compared. Summary rows (headings, totals) keep their places, and rows are sorted between them.
void sortRows(GridDocument& grid, const RowCompare& compare, bool descending = false);

// The order of report grids: two dates "dd/mm/yyyy" by day, a number against anything by value, all else as
// text.
int compareCellTexts(const QString& a, const QString& b);

struct SortColumn
{
    int column = 0;
    bool descending = false;
};

// Sorts by this order of the texts; later columns decide between equals, each in its own direction.
void sortByKeys(GridDocument& grid, const QList<SortColumn>& columns);
void sortByColumns(GridDocument& grid, const QList<int>& columns, bool descending = false);
