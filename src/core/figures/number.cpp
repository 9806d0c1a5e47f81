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
    number.m_gaps = 1;
    return number;
}

Number Number::withGaps(int gaps) const
{
    Number number = *this;
    number.m_gaps = gaps;
    return number;
}

// What two figures make has the gaps of both.
static Number made(double value, const Number& a, const Number& b)
{
    return Number(value).withGaps(a.gaps() + b.gaps());
}

bool Number::isZero() const
{
    return std::abs(m_value) < 1e-9;
}

Number operator+(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    return a || b ? made(a.m_value + b.m_value, a, b) : a.withGaps(a.m_gaps + b.m_gaps);
}

Number operator-(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    if (!a) // nothing can be taken off an empty figure
        return b ? Number() : a;
    return made(a.m_value - b.m_value, a, b);
}

Number operator*(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isMissing())
        return {};
    return a && b ? made(a.m_value * b.m_value, a, b) : Number::emptyField();
}

Number operator/(const Number& a, const Number& b)
{
    if (a.isMissing() || b.isZero())
        return {};
    return a ? made(a.m_value / b.m_value, a, b) : a;
}

Number ratio(const Number& part, const Number& whole)
{
    return part.gaps() == whole.gaps() ? part / whole : Number();
}

Number increase(const Number& now, const Number& before)
{
    return now && before && now.gaps() == before.gaps() ? Number(now.value() - before.value()) : Number();
}

Number growth(const Number& now, const Number& before)
{
    return increase(now, before) / std::abs(before.value()) * 100;
}

Number compoundGrowth(const Number& now, const Number& before, double years)
{
    const Number times = now / before;
    if (!times || now.gaps() != before.gaps() || now.value() < 0 || before.value() < 0 || years == 0)
        return {};
    return (std::pow(times.value(), 1 / years) - 1) * 100;
}
