#pragma once

#include "core/figures/number.h"

#include <QStringList>

#include <span>
#include <vector>

// A formula as the database itself works it out: products before sums, with brackets.
class StrictFormula
{
public:
    StrictFormula() = default;
    explicit StrictFormula(const QString& text);

    const QStringList& names() const { return m_names; } // of the columns that it needs
    // From their values, as Number has it: nothing when any part is missing, and for a division by 0.
    Number value(std::span<const Number> columns) const;

private:
    // What a part does with those before it: puts a column or a constant on the pile, or joins the last two.
    struct Part
    {
        enum Kind { Column, Constant, Add, Subtract, Multiply, Divide } kind;
        int column = 0;
        double constant = 0;
    };
    class Reader;

    QStringList m_names;
    std::vector<Part> m_parts;
};
