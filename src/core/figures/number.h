#pragma once

#include <optional>

// A figure that may be missing: so is then what + - * / make of it, and a division by 0.
// An empty field is another thing. It counts 0 in a sum, and alone there is nothing to show.
class Number
{
public:
    Number() = default; // missing
    Number(double value);
    Number(const std::optional<double>& value);
    static Number emptyField();

    explicit operator bool() const { return m_kind == Kind::Known; }
    bool isMissing() const { return m_kind == Kind::Missing; }
    double value() const { return m_value; } // 0 where there is none
    // Also a sum that cancels out, which often leaves billionths. Nothing can be measured by it.
    bool isZero() const;

    friend Number operator+(const Number& a, const Number& b);
    friend Number operator-(const Number& a, const Number& b);
    friend Number operator*(const Number& a, const Number& b);
    friend Number operator/(const Number& a, const Number& b);
    Number operator-() const { return *this * -1; }
    Number& operator+=(const Number& other) { return *this = *this + other; }

private:
    enum class Kind { Missing, EmptyField, Known };

    Kind m_kind = Kind::Missing;
    double m_value = 0;
};

// In per cent; missing unless both are there, and from nothing. The earlier figure counts without its sign,
// so that a larger loss is a fall. Figures per share of two times are compared as PerShare.
Number growth(const Number& now, const Number& before);
Number compoundGrowth(const Number& now, const Number& before, double years); // of each year; no loss has one
