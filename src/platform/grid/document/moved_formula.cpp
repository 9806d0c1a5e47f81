#include "platform/grid/document/formula_tokens.h"
#include "platform/grid/grid_formula.h"

namespace {

// first..last after their lines moved; {-1, -1} when all were removed. A range whose lines were scattered
// stays.
std::pair<int, int> movedRange(int first, int last, const LineMap& lines)
{
    int least = -1, most = -1;
    bool ascending = true;
    for (int i = first; i <= last; ++i) {
        const int place = lines(i);
        if (place < 0)
            continue;
        ascending = ascending && place > most;
        least = least < 0 ? place : std::min(least, place);
        most = std::max(most, place);
    }
    if (!ascending && most - least != last - first)
        return {first, last};
    return {least, most};
}

} // namespace

QString movedFormula(const QString& formula, const FormulaNames& names, const LineMap& cols,
                     const LineMap& rows)
{
    const QList<FormulaToken> tokens = formulaTokens(formula, names);
    QString moved;
    qsizetype done = 0;
    for (qsizetype i = 0; i < tokens.size(); ++i) {
        if (tokens.at(i).kind != FormulaToken::Cell)
            continue;
        const bool range = isRange(tokens, i);
        const QRect old = rangeAt(tokens, i);
        const auto [left, right] = movedRange(old.left(), old.right(), cols);
        const auto [top, bottom] = movedRange(old.top(), old.bottom(), rows);
        const FormulaToken& end = tokens.at(range ? i + 2 : i);
        if (QRect(QPoint(left, top), QPoint(right, bottom)) != old) {
            moved += QStringView(formula).sliced(done, tokens.at(i).at - done);
            moved += left < 0 || top < 0 ? QStringLiteral("#REF!") : cellName(left, top, names);
            if (range && left >= 0 && top >= 0)
                moved += u':' + cellName(right, bottom, names);
            done = end.at + end.size;
        }
        if (range)
            i += 2;
    }
    return done == 0 ? formula : moved.append(QStringView(formula).sliced(done));
}
