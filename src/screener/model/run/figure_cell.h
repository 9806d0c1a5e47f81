#pragma once

#include <optional>

class GridDocument;
class QString;

// Whole numbers without decimals.
void writeFigure(GridDocument& grid, int column, int row, double figure);
void writePriceFigure(GridDocument& grid, int column, int row, std::optional<double> figure);
// Among consolidated figures, others have a mark behind them. The cell gets a colour in its place.
QString takeMark(GridDocument& grid, int column, int row, QString text);
void writeMarkedText(GridDocument& grid, int column, int row, QString text, bool isFigure);
