#include "templates/engine/years_in_millions.h"

#include "platform/grid/grid_document.h"
#include "templates/engine/template_layout.h"

namespace {

constexpr int FirstColumn = 2;
constexpr int PeriodRow = 1;
constexpr int Totals[] = {13, 26};
constexpr int Remarks = 3; // last rows

void showMillions(GridDocument& grid, int row)
{
    constexpr double millionsInCrore = 10;
    for (int column = FirstColumn; column < grid.colCount(); ++column) {
        // A formula follows the cells that it reads.
        const std::optional<double> crores = grid.number(column, row);
        if (crores && grid.formula(column, row).isEmpty())
            grid.setNumber(column, row, *crores * millionsInCrore);
    }
}

bool showsNothing(const GridDocument& grid, int column)
{
    for (int row = 0; row < grid.rowCount(); ++row) {
        const bool isHeading = grid.isMerged(column, row);
        if (!isHeading && !grid.isEmpty(column, row) && grid.text(column, row) != "0.00")
            return false;
    }
    return true;
}

} // namespace

void ApplyCurrOptColumn(GridDocument& grid, const TemplateLayout& layout)
{
    const GridDocument::Batch batch(grid);
    for (const TemplateField& field : layout.fields) {
        if (!field.caption.trimmed().isEmpty() && field.currOpt == "B" && field.cells.y() != PeriodRow)
            showMillions(grid, field.cells.y());
    }

    const int firstRemark = std::max(0, grid.rowCount() - Remarks);
    const QString title = grid.text(1, 0);
    QStringList remarks;
    grid.unmergeRow(0);
    for (int row = firstRemark; row < grid.rowCount(); ++row) {
        remarks << grid.text(FirstColumn, row);
        grid.unmergeRow(row);
        grid.setText(FirstColumn, row, {});
    }
    for (int column = grid.colCount() - 1; column >= FirstColumn; --column) {
        for (const int row : Totals) {
            if (grid.text(column, row) == "0.00")
                grid.setText(column, row, {});
        }
        if (showsNothing(grid, column))
            grid.removeCols(column);
    }
    const int last = grid.colCount() - 1;
    for (int column = FirstColumn; column < last; ++column)
        grid.moveCol(last, column);

    grid.setText(1, 0, title);
    grid.merge(1, 0, last, 0);
    for (int i = 0; i < remarks.size(); ++i) {
        grid.setText(FirstColumn, firstRemark + i, remarks.at(i));
        grid.merge(FirstColumn, firstRemark + i, last, firstRemark + i);
    }
}
