#include "shell/users/component_grid.h"

#include "core/users/users.h"

GridDocument componentGrid(const QString& given)
{
    GridDocument grid(0, 1);
    grid.setFixedRows(1);
    int row = 0;
    for (const Component& component : userComponents()) {
        const int last = grid.colCount() - 1;
        if (last < 0 || grid.text(last, 0) != component.kind) {
            grid.setColCount(last + 2);
            grid.setText(last + 1, 0, component.kind);
            row = 0;
        }
        const int column = grid.colCount() - 1;
        if (++row == grid.rowCount())
            grid.appendRow();
        const bool isGiven =
            given.isEmpty() ? component.isForEverybody : (',' + given).contains(',' + component.id + ',');
        grid.setText(column, row, component.name);
        grid.setValue(column, row, component.id);
        grid.setCheck(column, row, isGiven ? CellCheck::Ticked : CellCheck::Unticked);
    }
    return grid;
}

QString tickedComponents(const GridDocument& grid)
{
    QString ids;
    for (int column = 0; column < grid.colCount(); ++column) {
        for (int row = 1; row < grid.rowCount(); ++row) {
            if (grid.isTicked(column, row))
                ids += grid.value(column, row).toString() + ',';
        }
    }
    return ids;
}
