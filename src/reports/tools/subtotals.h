#pragma once

#include <QColor>
#include <QList>
#include <QString>

class GridDocument;

struct SubtotalChoice
{
    enum Function { Sum, Count, Average, Min, Max };

    int groupColumn = 0; // a row after each group of equal texts here, which should be sorted by it
    Function function = Sum;
    QList<int> columns; // whose figures are summed up
    bool subtotals = true;
    bool grandTotal = false;
};

// Rows with the totals of groups and of everything. They know what they are, so they can be taken away again
// without touching the data, and are computed again when figures change.
bool hasSubtotals(const GridDocument& grid);
// False, and nothing is changed, when a column holds no figure at all.
bool addSubtotals(GridDocument& grid, const SubtotalChoice& choice, const QColor& background = {});
void removeSubtotals(GridDocument& grid);
void updateSubtotals(GridDocument& grid);
// Those that another grid has; places: where its columns stand here, -1 for those that are gone.
void repeatSubtotals(GridDocument& grid, const GridDocument& before, const std::vector<int>& places);
