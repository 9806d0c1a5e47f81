#pragma once

#include <QColor>

class GridDocument;

// Nine rows below the headings that describe the columns: maximum, minimum, range, aggregate, count, mean,
// median, mode and standard deviation. They are computed from the rows that are shown, without those opened
// from others; in a statement, whose rows are different things, from its amounts only. A row without a figure
// counts as 0.
bool hasStatistics(const GridDocument& grid);
int statisticsRow(const GridDocument& grid); // the first of them; -1: there are none
void addStatistics(GridDocument& grid, int row = 0, const QColor& background = {}); // 0: below all headings
void removeStatistics(GridDocument& grid);
void updateStatistics(GridDocument& grid); // after figures have changed
