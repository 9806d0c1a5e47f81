#include "reports/tools/column_names.h"

#include "platform/grid/grid_document.h"

bool isHeadingRow(const GridDocument& grid, int row)
{
    const RowData data = grid.rowData(row);
    return grid.isRowShown(row) && !data.isSummary && data.key.isEmpty();
}

QList<NamedColumn> namedColumns(const GridDocument& grid)
{
    QList<NamedColumn> columns;
    for (int col = 0; col < grid.colCount(); ++col) {
        if (!grid.isColShown(col))
            continue;
        QStringList headings;
        for (int row = 0; row < grid.fixedRows(); ++row) {
            const QString text = grid.text(col, row).simplified();
            if (isHeadingRow(grid, row) && !text.isEmpty() && !headings.contains(text))
                headings << text;
        }
        if (headings.size() > 1 && col < grid.fixedCols())
            headings = {headings.last()}; // above it stands the currency
        const QString number = "Column " + QString::number(columns.size() + 1);
        columns << NamedColumn{col, headings.isEmpty() ? number : headings.join(", ")};
    }
    return columns;
}
