#pragma once

#include <QString>

class GridDocument;
class MoneyView;

// A column that shows by how many per cent one column differs from another, in the colour of the change. A
// smaller loss is a change for the better: the older figure counts without its sign. The column finds the two
// by their keys (ColumnData::key), wherever columns are moved.
struct VarianceColumn
{
    QString newer;
    QString older;
    QString pattern = QStringLiteral("0.0");
};

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance);
bool isVariance(const GridDocument& grid, int column);

// Fills all such columns. Rows of counts and ratios and rows without a kind (RowData::currOpt) are left
// alone. Where one of the two figures is missing, or nothing grew to something, the cell reads "-"; what both
// say in place of a figure ("NA") it says too.
// Figures count unrounded, so that the unit changes nothing, each at the rate of its period. showMoney()
// calls this.
void fillVariances(GridDocument& grid, const MoneyView& money, int firstRow, int rowCount);

// A number in its colour: green above 0, red below, blue for 0; texts look as usual.
void ColorBySign(GridDocument& grid, int column, int row);
