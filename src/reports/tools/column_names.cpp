#include "reports/tools/column_names.h"

#include "platform/grid/grid_document.h"

#include <QRegularExpression>

bool isHeadingRow(const GridDocument& grid, int row)
{
    const RowData data = grid.rowData(row);
    return grid.isRowShown(row) && !data.isSummary && data.key.isEmpty();
}

QStringList headingsOver(const GridDocument& grid, int column)
{
    static const QRegularExpression count("^\\d{1,3}$"); // of the companies that a period adds up
    QStringList headings;
    for (int row = 0; row < grid.fixedRows(); ++row) {
        const QString text = grid.text(column, row).simplified();
        if (column > 0 && grid.span(column, row).left() == 0)
            continue; // the title of the whole report
        if (isHeadingRow(grid, row) && !text.isEmpty() && !headings.contains(text) &&
            (headings.isEmpty() || !text.contains(count)))
            headings << text;
    }
    return headings;
}

QList<NamedColumn> namedColumns(const GridDocument& grid)
{
    QList<NamedColumn> columns;
    for (int col = 0; col < grid.colCount(); ++col) {
        if (!grid.isColShown(col))
            continue;
        QStringList headings = headingsOver(grid, col);
        if (headings.size() > 1 && col < grid.fixedCols())
            headings = {headings.last()}; // above it stands the currency
        const QString number = "Column " + QString::number(columns.size() + 1);
        columns << NamedColumn{col, headings.isEmpty() ? number : headings.join(", ")};
    }
    return columns;
}
