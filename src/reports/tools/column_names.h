#pragma once

#include <QStringList>

class GridDocument;

struct NamedColumn
{
    int column;
    QString name;
};

// Whether a row of the fixed ones is seen and names the columns. Fact sheets have the totals of their groups
// there, other grids statistics.
bool isHeadingRow(const GridDocument& grid, int row);

// What stands over a column, from the top, each once.
QStringList headingsOver(const GridDocument& grid, int column);

// The columns of a grid that are shown, as a user would call them: by their headings, one below the other, or
// by their number.
QList<NamedColumn> namedColumns(const GridDocument& grid);
