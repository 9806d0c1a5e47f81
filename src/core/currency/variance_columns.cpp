#include "core/currency/variance_columns.h"

#include "platform/grid/grid_document.h"

namespace {

const QString Tag = QStringLiteral("variance");

int columnOf(const GridDocument& grid, const QString& key)
{
    for (int col = 0; col < grid.colCount(); ++col) {
        if (grid.colData(col).key == key)
            return col;
    }
    return -1;
}

} // namespace

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance)
{
    ColumnData data = grid.colData(column);
    data.currOpt = "N";
    data.tags.insert(Tag, QStringList{variance.newer, variance.older, variance.pattern});
    grid.setColData(column, data);
}

void fillVariances(GridDocument& grid)
{
    fillVariances(grid, grid.fixedRows(), grid.rowCount() - grid.fixedRows());
}

void fillVariances(GridDocument& grid, int firstRow, int rowCount)
{
    const GridDocument::Batch batch(grid);
    for (int col = 0; col < grid.colCount(); ++col) {
        const QStringList variance = grid.colData(col).tags.value(Tag).toStringList();
        if (variance.size() != 3)
            continue;
        const int newer = columnOf(grid, variance.at(0)), older = columnOf(grid, variance.at(1));
        for (int row = firstRow; row < firstRow + rowCount; ++row) {
            const RowData data = grid.rowData(row);
            if (data.isSummary || data.currOpt.isEmpty() ||
                data.currOpt.compare("N", Qt::CaseInsensitive) == 0)
                continue;
            const std::optional<double> now = grid.number(newer, row), before = grid.number(older, row);
            if (now && before && *before != 0)
                grid.setNumber(col, row, (*now - *before) / *before * 100, variance.at(2));
            else
                grid.setText(col, row, {});
        }
    }
}
