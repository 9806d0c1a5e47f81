/*
 * Judges an expression part by part as it is read, without building a tree. allows() keeps the
 * kind of the part before and a few open debts, such as unclosed brackets, and tells whether the
 * new part may follow. Parts must come in reading order, with a new object for each expression,
 * since nothing sets the state back; isComplete() then tells whether a debt is left. The word
 * lists don't touch that state and match capitals only.
 */
#include "core/database/expression_order.h"

#include <QSet>

#include <utility>

namespace {

// Splits at single spaces, so a piece of a literal that goes on in the next line must end with
// one, or two names would run together.
QSet<QString> names(const char* text)
{
    const QStringList list = QString(text).split(' ');
    return QSet<QString>(list.begin(), list.end());
}

} // namespace

bool isSqlWord(const QString& name)
{
    static const QSet<QString> words =
        names("CASE WHEN THEN ELSE END AND OR NOT IS NULL AS IN BETWEEN LIKE ESCAPE CONTAINING STARTING WITH "
              "SIMILAR TO FROM FOR BOTH LEADING TRAILING DISTINCT DOUBLE PRECISION FLOAT INTEGER BIGINT "
              "SMALLINT NUMERIC DECIMAL VARCHAR CHAR DATE TIME TIMESTAMP YEAR MONTH WEEK DAY WEEKDAY YEARDAY "
              "CURRENT_DATE CURRENT_TIMESTAMP TRUE FALSE");
    return words.contains(name);
}

bool isSqlFunction(const QString& name)
{
    static const QSet<QString> functions = names(
        "ABS ASCII_CHAR ASCII_VAL AVG CAST CEIL CEILING CHAR_LENGTH COALESCE COUNT DATEADD DATEDIFF "
        "DECODE EXP EXTRACT FLOOR FORMATDATETIME IIF LEFT LN LOG LOG10 LOWER LPAD MAX MAXVALUE MIN "
        "MINVALUE MOD NULLIF POSITION POWER REPLACE RIGHT ROUND RPAD SIGN SQRT SUBSTR SUBSTRING SUM TRIM "
        "TRUNC UPPER");
    return functions.contains(name);
}

bool ExpressionOrder::allows(const QString& part, bool isWord)
{
    static const QSet<QString> joints{"AND",  "OR",         "NOT",      "IN", "BETWEEN",
                                      "LIKE", "CONTAINING", "STARTING", "IS"};
    // Blanks must leave before the state changes, or an AND followed by one would no longer wait
    // for its operand.
    if (part.trimmed().isEmpty())
        return true;
    const Kind before = m_before;
    const bool lacked = std::exchange(m_lacksMore, false);
    if (isWord) {
        const QString word = part.toUpper();
        m_lacksMore = joints.contains(word);
        // In "A BETWEEN 1 AND 2 AND B = 3" the first AND takes the count from 1 to 0; the second
        // joins conditions and leaves it there.
        m_between += (word == "BETWEEN") - (word == "AND" && m_between > 0);
        m_before = Word;
        return before != Operator || !m_lacksMore;
    }
    if (part == "(") {
        ++m_open;
        m_before = Start;
        return before != Operand;
    }
    if (part == ")") {
        m_before = Operand;
        return --m_open >= 0 && before != Operator && !lacked;
    }
    if (part == ",") {
        m_before = Start;
        m_isList = m_isList || m_open == 0;
        return before != Operator && before != Start && !lacked;
    }
    if (part == "*" && before != Operand && before != Operator) { // COUNT(*)
        m_before = Operand;
        return true;
    }
    // A sign may follow anything, as in "A * -B"; other operators need an operand before them, or
    // a word that waits for nothing, such as END.
    if (QString("+-*/<>=|").contains(part[0])) {
        m_before = Operator;
        return before == Operand || part == "-" || part == "+" || (before == Word && !lacked);
    }
    m_before = Operand;
    return before != Operand;
}
