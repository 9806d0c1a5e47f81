#pragma once

#include <optional>

class GridDocument;
class QString;

// Whole numbers without decimals.
void writeFigure(GridDocument& grid, int column, int row, double figure);
void writePriceFigure(GridDocument& grid, int column, int row, std::optional<double> figure);
// A text from a statement of consolidated figures, where others have a mark behind them. A colour shows it.
void writeMarkedText(GridDocument& grid, int column, int row, QString text, bool isFigure);
