#include "screener/model/statement/compared_figures.h"

#include "platform/grid/grid_document.h"
#include "screener/model/statement/screener_expressions.h"

#include <QRegularExpression>

namespace {

constexpr char16_t firstMark = 0xE100; // no text of people has it
constexpr char16_t lastMark = 0xF8FF;

bool isMark(QChar letter)
{
    return letter >= firstMark && letter <= lastMark;
}

bool namesFigure(const QString& side)
{
    return std::ranges::any_of(side, isMark) || !aliasesIn(side).isEmpty();
}

QString compared(const QString& comparison, const QList<ComparedFigure>& figures)
{
    static const QRegularExpression sign = anyCase(R"([<>=]|\b(BETWEEN|IN|IS|LIKE|CONTAINING|STARTING)\b)");
    const qsizetype at = comparison.indexOf(sign);
    const bool isWithFigure = at >= 0 && namesFigure(comparison.left(at)) && namesFigure(comparison.mid(at));
    // To the server, 5/2 is 2.
    const QString exact =
        at < 0 ? comparison : comparison.left(at) + withAmounts(comparison.mid(at), std::identity());
    QString text;
    for (const QChar letter : exact) {
        if (!isMark(letter)) {
            text += letter;
            continue;
        }
        const ComparedFigure& figure = figures.at(letter.unicode() - firstMark);
        text += isWithFigure ? figure.stored : figure.shown;
    }
    return text;
}

// Numbers, and what is calculated from nothing else.
QRegularExpression amountPattern(const QString& text)
{
    return QRegularExpression(
        R"((?(DEFINE)(?<number>(?:\d+(?:\.\d*)?|\.\d+)(?:E[-+]?\d+)?))"
        R"((?<amount>\s*(?:[-+]\s*)?(?:(?&number)|\((?&amount)\s*\))(?:\s*[-+*/](?&amount))?)))" +
            text,
        QRegularExpression::CaseInsensitiveOption);
}

QString resultOf(const QString& arithmetic)
{
    GridDocument sheet(1, 1);
    sheet.setFormula(0, 0, arithmetic);
    const QString result = sheet.text(0, 0);
    return IsNumeric(result) ? result : arithmetic; // the server tells what is wrong with it
}

bool isCondition(const QString& inBrackets)
{
    static const QRegularExpression sign =
        anyCase(R"([<>=]|\b(BETWEEN|IN|IS|LIKE|CONTAINING|STARTING|AND|OR)\b)");
    return inBrackets.contains(sign);
}

bool isBehindFunction(const QString& before)
{
    static const QRegularExpression function = anyCase(R"((?<!\w)(?!(?:AND|OR|NOT)\b)\w+\s*$)");
    return before.contains(function);
}

} // namespace

QString markOf(qsizetype figure)
{
    return QChar(char16_t(firstMark + figure));
}

QString withComparisons(const QString& condition,
                        const std::function<QString(const QString& comparison)>& write)
{
    static const QRegularExpression joint = anyCase(R"(['"(]|\b(BETWEEN|AND|OR)\b)");
    QString result;
    QString comparison;
    const auto end = [&] { result += write(std::exchange(comparison, {})); };
    bool isBetween = false;
    qsizetype at = 0;
    while (at < condition.size()) {
        const QRegularExpressionMatch found = joint.match(condition, at);
        if (!found.hasMatch())
            break;
        comparison += condition.mid(at, found.capturedStart() - at);
        const QString word = found.captured().toUpper();
        at = word.size() > 1 ? found.capturedEnd() : afterPart(condition, found.capturedStart());
        const QString part = condition.mid(found.capturedStart(), at - found.capturedStart());
        if (word == "(" && part.endsWith(')') && !isBehindFunction(comparison) && isCondition(part)) {
            end();
            result += "(" + withComparisons(part.mid(1, part.size() - 2), write) + ")";
        } else if (word == "OR" || (word == "AND" && !std::exchange(isBetween, false))) {
            end();
            result += part;
        } else {
            isBetween = isBetween || word == "BETWEEN";
            comparison += part;
        }
    }
    comparison += condition.mid(at);
    end();
    return result;
}

QString withFigures(const QString& condition, const QList<ComparedFigure>& figures)
{
    return withComparisons(condition,
                           [&](const QString& comparison) { return compared(comparison, figures); });
}

QString withAmounts(const QString& criterion, const std::function<QString(const QString& amount)>& write)
{
    static const QRegularExpression all =
        amountPattern(R"(^\s*(?:[<>=]*(?&amount)|(?:NOT\s+)?(?:BETWEEN\b(?&amount)\s+AND\b(?&amount)|)"
                      R"(IN\s*\((?&amount)(?:\s*,(?&amount))*\s*\)))(?=\s*$|\s+(?:AND|OR)\b))");
    static const QRegularExpression one = amountPattern(R"((?=\S)(?&amount))");
    const qsizetype end = std::max<qsizetype>(0, all.match(criterion).capturedEnd());
    QString result;
    qsizetype from = 0;
    for (auto amounts = one.globalMatch(criterion.left(end)); amounts.hasNext();) {
        const QRegularExpressionMatch found = amounts.next();
        const QString typed = found.captured();
        const QString amount = IsNumeric(typed) ? typed : resultOf(typed);
        const QString written = IsNumeric(amount) ? write(amount) : amount;
        result += criterion.mid(from, found.capturedStart() - from) +
                  (isInBrackets(typed) ? "(" + written + ")" : written);
        from = found.capturedEnd();
    }
    return result + criterion.mid(from);
}
