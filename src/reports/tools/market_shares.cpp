#include "reports/tools/market_shares.h"

#include "platform/grid/grid_document.h"

namespace {

constexpr int FirstRow = 2;
constexpr int FirstColumn = 1;

int totalRow(const GridDocument& grid)
{
    for (int row = FirstRow; row < grid.rowCount(); ++row) {
        if (grid.mark(0, row) != CellMark::None || !grid.picture(0, row).isNull())
            return row - 1;
    }
    return grid.rowCount() - 1;
}

bool isHeaded(const GridDocument& grid, int column, const QString& heading)
{
    return grid.text(column, FirstRow - 1).trimmed() == heading;
}

void showShares(GridDocument& grid, int column, int total)
{
    ColumnData data = grid.colData(column);
    data.currOpt = "R";
    grid.setColData(column, data);
    const double whole = grid.baseNumber(column, total).value_or(0);
    if (!isHeaded(grid, column, "NOC"))
        grid.setText(column, total, "100");
    for (int row = total + 2; row < grid.rowCount(); ++row) {
        const std::optional<double> part = grid.baseNumber(column, row);
        if (!part || whole == 0)
            grid.setText(column, row, {});
        else if (const double share = *part * 100 / whole; share > 0)
            grid.setNumber(column, row, share, "0.0");
        else
            grid.setText(column, row, "- ");
    }
}

} // namespace

void showMarketShares(GridDocument& grid)
{
    if (grid.rowCount() < 4)
        return;
    const GridDocument::Batch batch(grid);
    const int total = totalRow(grid);
    for (int column = FirstColumn; column < grid.colCount(); ++column) {
        if (isHeaded(grid, column, "P/E"))
            grid.setText(column, total, {});
        else if (!grid.text(column, total).trimmed().isEmpty())
            showShares(grid, column, total);
    }
}
