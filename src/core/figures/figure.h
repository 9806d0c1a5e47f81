#pragma once

#include "core/figures/number.h"

#include <QColor>
#include <QString>

#include <optional>

// What stands in one cell: a figure, or a text in its place.
struct Figure
{
    std::optional<double> value;
    QString text;    // "N.A" for an empty field, "NA" without a record, "UD" where nothing can be worked out
    QString pattern; // empty: as the kind of the row asks
    QColor colour;   // of the text; invalid: that of the row
    QString formula; // see ofFormula()
    int gaps = 0;    // see Number

    Figure() = default;
    Figure(double value, const QString& pattern = {}, const QColor& colour = {})
        : value(value), pattern(pattern), colour(colour)
    {
    }
    Figure(const char* text) : text(text) {}
    Figure(const std::optional<double>& value) : value(value), text(value ? "" : "N.A") {}
    Figure(const Number& number) : Figure(number ? std::optional(number.value()) : std::nullopt)
    {
        gaps = number.gaps();
    }

    // Over cells as a layout names them: "D3+H3" for the columns with these letters, 3 being its first row.
    // The cell stays a formula; where it names something that isn't there, it shows the text. Not for
    // sub-items.
    static Figure ofFormula(const QString& formula, const char* missing = "N.A")
    {
        Figure figure(missing);
        figure.formula = formula.trimmed();
        return figure;
    }
};
