#include "reports/tools/column_names.h"

#include "platform/grid/grid_document.h"

QList<NamedColumn> namedColumns(const GridDocument& grid)
{
    QList<NamedColumn> columns;
    for (int col = 0; col < grid.colCount(); ++col) {
        if (!grid.isColShown(col))
            continue;
        QStringList headings;
        for (int row = 0; row < grid.fixedRows(); ++row) {
            const QString text = grid.text(col, row).simplified();
            if (!grid.rowData(row).isSummary && grid.isRowShown(row) && !text.isEmpty() &&
                !headings.contains(text))
                headings << text;
        }
        const QString number = "Column " + QString::number(columns.size() + 1);
        columns << NamedColumn{col, headings.isEmpty() ? number : headings.join(", ")};
    }
    return columns;
}
