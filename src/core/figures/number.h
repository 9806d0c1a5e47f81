#pragma once

#include <optional>

// A figure that may be missing: so is then what + - * / make of it, and a division by 0.
// An empty field is another thing. It counts 0 in a sum, and alone there is nothing to show. The sum has a
// gap then: it isn't compared with one of another time that has none.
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
    int gaps() const { return m_gaps; }
    Number withGaps(int gaps) const; // of a figure that was kept elsewhere
    // For sums of which no part may lack, since nobody would know them again: missing with a gap.
    Number whole() const { return m_gaps == 0 ? *this : Number(); }

    friend Number operator+(const Number& a, const Number& b);
    friend Number operator-(const Number& a, const Number& b);
    friend Number operator*(const Number& a, const Number& b);
    friend Number operator/(const Number& a, const Number& b);
    Number operator-() const { return *this * -1; }
    Number& operator+=(const Number& other) { return *this = *this + other; }

private:
    enum class Kind { Missing, EmptyField, Known };

    Kind m_kind = Kind::Missing;
    int m_gaps = 0;
    double m_value = 0;
};

// Of a sum to another, such as a profit to sales; missing where one has gaps that the other hasn't.
Number ratio(const Number& part, const Number& whole);
// By how much a figure has grown since an earlier time; missing unless both are there, with the same gaps.
Number increase(const Number& now, const Number& before);
// The same in per cent; missing from nothing, too. The earlier figure counts without its sign, so that a
// larger loss is a fall. Figures per share of two times are compared as PerShare.
Number growth(const Number& now, const Number& before);
Number compoundGrowth(const Number& now, const Number& before, double years); // of each year; no loss has one
