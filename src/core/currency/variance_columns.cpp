#include "core/currency/variance_columns.h"

#include "core/currency/money_view.h"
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

// Nothing when something came from nothing. Differences that should be 0 are often some billionths instead.
std::optional<double> changeInPercent(double now, double before)
{
    const auto isZero = [](double value) { return std::abs(value) < 1e-6; };
    if (isZero(before))
        return isZero(now) ? std::optional(0.0) : std::nullopt;
    return (now - before) / std::abs(before) * 100;
}

} // namespace

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance)
{
    ColumnData data = grid.colData(column);
    data.currOpt = "N";
    data.tags.insert(Tag, QStringList{variance.newer, variance.older, variance.pattern});
    grid.setColData(column, data);
}

bool isVariance(const GridDocument& grid, int column)
{
    return grid.colData(column).tags.contains(Tag);
}

void fillVariances(GridDocument& grid, const MoneyView& money, int firstRow, int rowCount)
{
    const GridDocument::Batch batch(grid);
    for (int col = 0; col < grid.colCount(); ++col) {
        const QStringList variance = grid.colData(col).tags.value(Tag).toStringList();
        if (variance.size() != 3)
            continue;
        const int newer = columnOf(grid, variance.at(0)), older = columnOf(grid, variance.at(1));
        for (int row = firstRow; row < firstRow + rowCount; ++row) {
            const RowData data = grid.rowData(row);
            if (data.isSummary || moneyKind(data.currOpt) == MoneyKind::Plain)
                continue;
            const auto figure = [&](int column) {
                const std::optional<double> stored = grid.baseNumber(column, row);
                return stored ? money.shown(*stored, MoneyKind::PerUnit, grid.colData(column).period)
                              : stored;
            };
            const std::optional<double> now = figure(newer), before = figure(older);
            const std::optional<double> change =
                now && before ? changeInPercent(*now, *before) : std::nullopt;
            const QString text = grid.text(newer, row);
            if (change)
                grid.setNumber(col, row, *change, variance.at(2));
            else
                grid.setText(col, row, !now && text == grid.text(older, row) ? text : "-");
            ColorBySign(grid, col, row);
        }
    }
}

void ColorBySign(GridDocument& grid, int column, int row)
{
    const std::optional<double> number = grid.number(column, row);
    QColor colour;
    if (number)
        colour = *number > 0 ? Qt::darkGreen : *number < 0 ? Qt::red : Qt::blue;
    grid.setColour(column, row, colour);
}
