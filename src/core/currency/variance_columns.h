#pragma once

#include "core/figures/number.h"

#include <QColor>
#include <QMetaType>
#include <QString>

#include <limits>

class GridDocument;
class MoneyView;

// A column that shows by how many per cent one column differs from another, in the colour of the change. A
// smaller loss is a change for the better: the older figure counts without its sign. The column finds the two
// by their keys (ColumnData::key), wherever columns are moved.
struct VarianceColumn
{
    QString newer = {};
    QString older = {};
    QString pattern = "0.0";

    bool isDifference = false; // in money or whatever the two columns hold
    bool hasMarks = false;     // "LP" where a loss became a profit, "PL" where a profit became a loss
    bool marksAreZero = false; // such marks read 0
    // How long the two periods are: years that differ are evened out.
    int newerMonths = 12;
    int olderMonths = 12;
    // Figures per share are compared in today's shares: how many of them one of each time has become.
    double newerFactor = 1;
    double olderFactor = 1;
    // Larger changes read as this one.
    double highest = std::numeric_limits<double>::infinity();

    bool operator==(const VarianceColumn&) const = default;
};
Q_DECLARE_METATYPE(VarianceColumn)

// growth(), and 0 for nothing after nothing.
Number percentChange(const Number& now, const Number& before);

// Makes figures of two years that are not equally long those of twelve months, unless their column or formula
// isLevel().
void evenOut(const QString& field, Number& newer, int newerMonths, Number& older, int olderMonths);

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance);
bool isVariance(const GridDocument& grid, int column);
// Of the figure in a cell (Number): it is compared with figures that have as many.
void setGaps(GridDocument& grid, int column, int row, int gaps);
void setNoFigure(GridDocument& grid, int column, int row); // the cell shows "0" in place of one

// Fills all such columns. Rows of counts and ratios are left alone, and so are rows without a kind
// (RowData::currOpt) that have no figures. Where one of the two figures is missing, or nothing grew to
// something, the cell reads "-"; what both say in place of a figure ("NA") it says too.
// Figures count unrounded, so that the unit changes nothing, each at the rate of its period; those of plain
// columns (ColumnData::currOpt "N") and formulas count as they are shown. showMoney() calls this.
void fillVariances(GridDocument& grid, const MoneyView& money, int firstRow, int rowCount);

// Green above 0, red below, blue for 0.
QColor signColour(double change);
// A number in its colour; texts look as usual.
void ColorBySign(GridDocument& grid, int column, int row);
