/*
 * Splits the text of a formula into tokens and finds cell ranges among them. The constructor reads
 * the whole text from left to right: next() skips spaces and notes the place, read() picks a
 * reader by the first character, and that reader moves m_at past what it took. The list always
 * closes with an End token. Bad input raises no error here but gives a token of kind Unknown or a
 * sign for the parser to judge.
 */
#include "platform/grid/document/formula_tokens.h"

#include <algorithm>

namespace {

// Refers to the formula and the names without copying them, so both must outlive it.
class Tokens
{
public:
    Tokens(const QString& formula, const FormulaNames& names) : m_text(formula), m_names(names)
    {
        // Ends because each reader takes at least one character and a default token, which read()
        // gives at the end of the text, is of kind End.
        while (m_all.isEmpty() || m_all.last().kind != FormulaToken::End)
            m_all.append(next());
        // A leading "=" is dropped only after reading, so the places of the other tokens still
        // count from the start of the formula.
        if (m_all.size() > 1 && m_all.first().text == u"=")
            m_all.removeFirst();
    }

    const QList<FormulaToken>& all() const { return m_all; }

private:
    FormulaToken next()
    {
        while (m_at < m_text.size() && m_text.at(m_at).isSpace())
            ++m_at;
        const qsizetype begin = m_at;
        FormulaToken token = read();
        token.at = begin;
        // Counts characters of the formula, not of the token's text: quotes and $ are included,
        // spaces before it are not.
        token.size = m_at - begin;
        return token;
    }

    FormulaToken read()
    {
        if (m_at >= m_text.size())
            return {};
        const QChar c = m_text.at(m_at);
        if (c == u'"')
            return readText();
        if (isDigit(c) || c == u'.')
            return readNumber();
        if (isLetter(c) || c == u'$')
            return readName();
        qsizetype size = 1;
        // Near the end just one character may be left, and first(2) would then reach too far.
        const QStringView two =
            QStringView(m_text).sliced(m_at).first(qMin<qsizetype>(2, m_text.size() - m_at));
        if (two == u"<=" || two == u">=" || two == u"<>")
            size = 2;
        m_at += size;
        return {.kind = FormulaToken::Sign, .text = two.first(size).toString()};
    }

    FormulaToken readText()
    {
        QString text;
        for (++m_at; m_at < m_text.size(); ++m_at) {
            // A doubled quote stands for one within the text: "a""b" gives a"b. The step inside
            // the condition moves to the second quote, which is then added, or past the closing
            // one.
            if (m_text.at(m_at) == u'"' && (++m_at >= m_text.size() || m_text.at(m_at) != u'"'))
                return {.kind = FormulaToken::Text, .text = text};
            text += m_text.at(m_at);
        }
        return {.kind = FormulaToken::Unknown};
    }

    FormulaToken readNumber()
    {
        const qsizetype begin = m_at;
        const auto skip = [&](auto matches) {
            while (m_at < m_text.size() && matches(m_text.at(m_at)))
                ++m_at;
        };
        skip([](QChar c) { return isDigit(c) || c == u'.'; });
        // The exponent is taken only if a digit follows, directly or after one more character:
        // 2E+5 is one number, while in 2E the letter is left for the next token.
        if (m_at + 1 < m_text.size() && m_text.at(m_at).toLower() == u'e') {
            const qsizetype digits = m_at + (isDigit(m_text.at(m_at + 1)) ? 1 : 2);
            if (digits < m_text.size() && isDigit(m_text.at(digits))) {
                m_at = digits;
                skip(isDigit);
            }
        }
        bool ok = false;
        // The skipping takes any number of points, so 1.2.3 is read as one piece and becomes
        // Unknown here.
        const double number = QStringView(m_text).sliced(begin, m_at - begin).toDouble(&ok);
        return {.kind = ok ? FormulaToken::Number : FormulaToken::Unknown, .number = number};
    }

    FormulaToken readName()
    {
        QString text;
        for (; m_at < m_text.size(); ++m_at) {
            const QChar c = m_text.at(m_at);
            if (isLetter(c) || isDigit(c))
                text += c.toUpper();
            else if (c != u'$')
                break;
        }
        qsizetype letters = 0;
        int col = 0;
        // Letters count in base 26 from A = 1, so AB is 1 * 26 + 2 = 28.
        while (letters < text.size() && isLetter(text.at(letters)))
            col = col * 26 + text.at(letters++).unicode() - 'A' + 1;
        bool ok = false;
        const int row = QStringView(text).sliced(letters).toInt(&ok);
        // One to three letters with a whole number after them are a cell, counted from firstCell:
        // $B$3 lies 1 column and 2 rows from it. SUM has no number and TOTAL5 too many letters, so
        // both are names.
        if (ok && letters >= 1 && letters <= 3)
            return {.kind = FormulaToken::Cell, .cell = m_names.firstCell + QPoint(col - 1, row - 1)};
        return {.kind = FormulaToken::Name, .text = text};
    }

    static bool isDigit(QChar c) { return c >= u'0' && c <= u'9'; }
    static bool isLetter(QChar c) { return (c >= u'A' && c <= u'Z') || (c >= u'a' && c <= u'z'); }

    const QString& m_text;
    const FormulaNames& m_names;
    qsizetype m_at = 0;
    QList<FormulaToken> m_all;
};

} // namespace

QList<FormulaToken> formulaTokens(const QString& formula, const FormulaNames& names)
{
    return Tokens(formula, names).all();
}

// May be asked at any token from 0 on; near the end of the list it is false.
bool isRange(const QList<FormulaToken>& tokens, qsizetype at)
{
    return at + 2 < tokens.size() && tokens.at(at).kind == FormulaToken::Cell &&
           tokens.at(at + 1).text == u":" && tokens.at(at + 2).kind == FormulaToken::Cell;
}

// `at` must be a cell. Without a range the result is that cell alone. The corners may come in any
// order: C5:A2 gives the same as A2:C5, and QRect needs them sorted to be valid.
QRect rangeAt(const QList<FormulaToken>& tokens, qsizetype at)
{
    const QPoint a = tokens.at(at).cell, b = isRange(tokens, at) ? tokens.at(at + 2).cell : a;
    return QRect(QPoint(std::min(a.x(), b.x()), std::min(a.y(), b.y())),
                 QPoint(std::max(a.x(), b.x()), std::max(a.y(), b.y())));
}
