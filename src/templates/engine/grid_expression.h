#pragma once

#include <QString>

#include <optional>

class GridDocument;

// What a template works out from cells of its own report: "(3,4-2,4)/2,4*100", a cell being column and row.
//
// Operators count from left to right, without precedence, and brackets only cut the expression into pieces.
// Without any, rows count from the section's first one, else from that of the grid. Cells without a number
// count 0, a divisor loses its sign, and a division by 0 gives 0.
struct ExpressionResult
{
    double value = 0;
    // The same as a formula over the grid's cells; empty where it is no more than the value.
    QString formula = {};
};

// Nothing for a text that is no such expression.
std::optional<ExpressionResult> EvalGridExpr(const QString& expression, int firstRow,
                                             const GridDocument& grid);
