#pragma once

#include "screener/model/fields/field_trees.h"

#include <optional>

// The text of a formula while it is written, and what is selected in it. Terms and operators take turns;
// where an operand is still missing, "{Expr}" holds its place.
struct FormulaText
{
    QString text;
    qsizetype from = 0; // selected; the same as `to`: the cursor stands there
    qsizetype to = 0;
};

// With a field or another formula in place of what is selected. Nothing: an operator has to come first. The
// same field once more gets the next number, and so its figure of the period before.
std::optional<FormulaText> withTerm(const FormulaText& formula, const TFldNodeInfo& field, bool aggregate);
FormulaText withOperator(const FormulaText& formula, const QString& sign); // also brackets

// Around the cursor, when it stands in a place that is held: the next term or operator takes it.
FormulaText withPlaceSelected(const FormulaText& formula);
