#pragma once

#include <QString>

class GridDocument;

// A column that shows by how many per cent one column differs from another: (newer - older) / older. It finds
// them by their keys (ColumnData::key), wherever columns are moved, and is computed from the figures shown.
struct VarianceColumn
{
    QString newer;
    QString older;
    QString pattern = QStringLiteral("0.0");
};

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance);

// Fills all such columns. Rows of counts and rows without a kind (RowData::currOpt) are left alone, and where
// one of the two figures is missing, or the older one is 0, the cell is empty.
void fillVariances(GridDocument& grid);
void fillVariances(GridDocument& grid, int firstRow, int rowCount);
