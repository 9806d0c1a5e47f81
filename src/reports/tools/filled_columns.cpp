#include "reports/tools/filled_columns.h"

#include "platform/grid/grid_document.h"

static const QString FilledAs = QStringLiteral("filledAs"); // tag of a column

void noteColumns(GridDocument& grid)
{
    for (int column = 0; column < grid.colCount(); ++column) {
        ColumnData data = grid.colData(column);
        data.tags.insert(FilledAs, column);
        grid.setColData(column, data);
    }
}

int columnNow(const GridDocument& grid, int filled)
{
    int column = filled < 0 ? -1 : grid.colCount() - 1;
    while (column >= 0 && columnAtFill(grid, column) != filled)
        --column;
    return column;
}

int columnAtFill(const GridDocument& grid, int column)
{
    return grid.colData(column).tags.value(FilledAs, -1).toInt();
}

void arrangeColumns(GridDocument& filled, const GridDocument& grid)
{
    noteColumns(filled);
    for (int column = 0; column < grid.colCount(); ++column) {
        if (const int place = columnNow(filled, columnAtFill(grid, column)); place >= 0)
            filled.moveCol(place, column);
        else
            filled.insertCols(column);
    }
    filled.setColCount(grid.colCount());
}
