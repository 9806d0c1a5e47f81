#pragma once

#include <QRect>
#include <QString>

// Cells of a sheet by their names: "B3:D7" is column 1 to 3 and row 2 to 6. "$" signs don't matter. Empty for
// a text that names no such cells.
QRect cellsNamed(QStringView name);
QString nameOfCells(const QRect& cells);
QString fixedNameOfCells(const QRect& cells, const QString& sheet); // 'Sheet 1'!$B$3:$D$7
