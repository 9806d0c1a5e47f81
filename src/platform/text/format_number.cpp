#include "platform/text/format_number.h"

#include <charconv>
#include <cmath>

namespace {

constexpr int maxDigits = 17; // of the shortest text that reads back as the same double

bool isPatternChar(QChar c)
{
    return c == '0' || c == '#' || c == '.' || c == ',';
}

struct Pattern
{
    QStringView before, after;
    int leastWhole = 0, leastDecimals = 0, mostDecimals = 0;
    bool grouped = false;

    explicit Pattern(QStringView text)
    {
        qsizetype from = 0;
        while (from < text.size() && !isPatternChar(text[from]))
            ++from;
        qsizetype at = from;
        bool decimals = false;
        for (; at < text.size() && isPatternChar(text[at]); ++at) {
            const QChar c = text[at];
            if (c == ',') {
                grouped = true;
            } else if (c == '.') {
                decimals = true;
            } else if (decimals) {
                ++mostDecimals;
                if (c == '0')
                    leastDecimals = mostDecimals;
            } else if (c == '0' || leastWhole > 0) {
                ++leastWhole;
            }
        }
        before = text.first(from);
        after = text.sliced(at);
    }
};

// value = 0.d1d2d3... * 10^point
struct Decimal
{
    char digits[maxDigits + 1];
    int count = 0;
    int point = 0;

    explicit Decimal(double value)
    {
        char text[32];
        const auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
        const char* at = text;
        for (; *at != 'e'; ++at) {
            if (*at != '.')
                digits[count++] = *at;
        }
        ++at;
        const bool negative = *at++ == '-';
        int exponent = 0;
        std::from_chars(at, end, exponent);
        point = (negative ? -exponent : exponent) + 1;
        dropZeros();
    }

    void round(int decimals)
    {
        const int keep = point + decimals;
        if (keep >= count)
            return;
        const bool up = keep >= 0 && digits[keep] >= '5';
        count = std::max(keep, 0);
        if (up) {
            while (count > 0 && digits[count - 1] == '9')
                --count;
            if (count > 0) {
                ++digits[count - 1];
            } else {
                digits[count++] = '1';
                ++point;
            }
        }
        dropZeros();
    }

    char at(int index) const { return index >= 0 && index < count ? digits[index] : '0'; }

private:
    void dropZeros()
    {
        while (count > 0 && digits[count - 1] == '0')
            --count;
        if (count == 0)
            point = 0;
    }
};

} // namespace

QString formatNumber(double value, QStringView patternText)
{
    if (!std::isfinite(value))
        return {};
    const Pattern pattern(patternText);
    Decimal number(std::fabs(value));
    number.round(pattern.mostDecimals);

    const int whole = std::max(number.point, pattern.leastWhole);
    const int decimals = std::max(pattern.leastDecimals, number.count - number.point);
    QString text(pattern.before.size() + 1 + whole + whole / 3 + 1 + decimals + pattern.after.size(),
                 Qt::Uninitialized);
    QChar* const begin = text.data();
    QChar* out = std::copy(pattern.before.begin(), pattern.before.end(), begin);
    if (value < 0 && number.count > 0)
        *out++ = u'-';
    for (int left = whole; left > 0; --left) {
        *out++ = QLatin1Char(number.at(number.point - left));
        if (pattern.grouped && left > 1 && left % 3 == 1)
            *out++ = u',';
    }
    if (decimals > 0)
        *out++ = u'.';
    for (int i = 0; i < decimals; ++i)
        *out++ = QLatin1Char(number.at(number.point + i));
    out = std::copy(pattern.after.begin(), pattern.after.end(), out);
    text.truncate(out - begin);
    return text;
}

std::optional<double> cellNumber(QStringView text)
{
    text = text.trimmed();
    bool negative = false;
    if (text.startsWith(u'(') && text.endsWith(u')')) {
        negative = true;
        text = text.sliced(1, text.size() - 2).trimmed();
    }
    if (text.endsWith(u'%'))
        text = text.chopped(1).trimmed();
    if (!negative && (text.startsWith(u'-') || text.startsWith(u'+'))) {
        negative = text.front() == u'-';
        text = text.sliced(1);
    }
    if (text.isEmpty() || text.size() > 60)
        return {};

    char plain[64];
    char* out = plain;
    int group = 0; // digits since the start or the last thousands separator
    bool grouped = false, inWhole = true;
    for (const QChar c : text) {
        const bool digit = c >= u'0' && c <= u'9';
        if (digit) {
            ++group;
        } else if (c == u',') { // groups of three, or of two before the last one: 12,34,567
            if (!inWhole || group > 3 || group < (grouped ? 2 : 1))
                return {};
            grouped = true;
            group = 0;
            continue;
        } else {
            if (inWhole && grouped && group != 3)
                return {};
            inWhole = false;
            const bool inExponent = out != plain && (out[-1] == 'e' || out[-1] == 'E');
            if (c == u'+' && inExponent) // from_chars knows no "+"
                continue;
            if (c != u'.' && c != u'e' && c != u'E' && !(c == u'-' && inExponent))
                return {};
        }
        *out++ = char(c.unicode());
    }
    if (inWhole && grouped && group != 3)
        return {};
    double value = 0;
    const auto [end, error] = std::from_chars(plain, out, value);
    if (error != std::errc() || end != out)
        return {};
    return negative && value != 0 ? -value : value;
}
