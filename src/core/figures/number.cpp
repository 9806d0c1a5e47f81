#include "core/figures/number.h"

#include <cmath>

Number::Number(double value)
{
    if (std::isfinite(value)) {
        m_kind = Kind::Known;
        m_value = value;
    }
}

Number::Number(const std::optional<double>& value)
{
    if (value)
        *this = *value;
}

Number Number::emptyField()
{
    Number number;
    number.m_kind = Kind::EmptyField;
    return number;
}

bool Number::isZero() const
{
    return std::abs(m_value) < 1e-9;
}

Number operator+(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    return a || b ? Number(a.m_value + b.m_value) : a;
}

Number operator-(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    return a ? Number(a.m_value - b.m_value) : a; // nothing can be taken off an empty figure
}

Number operator*(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    return a && b ? Number(a.m_value * b.m_value) : Number::emptyField();
}

Number operator/(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isZero())
        return {};
    return a ? Number(a.m_value / b.m_value) : a;
}

Number growth(const Number& now, const Number& before)
{
    return now && before ? (now - before) / std::abs(before.value()) * 100 : Number();
}

Number compoundGrowth(const Number& now, const Number& before, double years)
{
    const Number times = now / before;
    if (!times || now.value() < 0 || before.value() < 0 || years == 0)
        return {};
    return (std::pow(times.value(), 1 / years) - 1) * 100;
}
