#include "screener/model/formula_text.h"

#include <QRegularExpression>

namespace {

const QString Place = " {Expr} ";

FormulaText atEnd(const QString& text)
{
    return {text, text.size(), text.size()};
}

FormulaText withInserted(const FormulaText& formula, const QString& part)
{
    return atEnd(formula.text.left(formula.from) + part + formula.text.mid(formula.to));
}

bool isFormulaOf(const TFldNodeInfo& field)
{
    return field.DispFieldFrom.contains("FORMULA", Qt::CaseInsensitive);
}

// "AG_FINANCE", then "AG_FINANCE1", ...
QString aliasIn(const QString& text, const QString& key, const QString& caption)
{
    const QRegularExpression use("\\[" + QRegularExpression::escape(key) + "(\\d*)\\]\\.\\[" +
                                     QRegularExpression::escape(caption) + "\\]",
                                 QRegularExpression::CaseInsensitiveOption);
    int uses = 0;
    for (auto found = use.globalMatch(text); found.hasNext();)
        uses = std::max(uses, found.next().captured(1).toInt() + 1);
    return key + (uses > 0 ? QString::number(uses) : QString());
}

} // namespace

std::optional<FormulaText> withTerm(const FormulaText& formula, const TFldNodeInfo& field, bool aggregate)
{
    const QString before = formula.text.left(formula.from).trimmed();
    if (!before.isEmpty() && QString(aggregate ? "}>" : "]>").contains(before.back()))
        return std::nullopt;
    const QString caption = field.DisplayName.trimmed();
    const QString alias =
        isFormulaOf(field) ? field.DispFieldFrom
                           : aliasIn(formula.text, field.DispFieldFrom + "_" + field.DisplayTlbName, caption);
    const QString term = "[" + alias + "].[" + caption + "]";
    return withInserted(formula, aggregate ? "SUM{" + term + "}" : term);
}

FormulaText withOperator(const FormulaText& formula, const QString& sign)
{
    const QString text = formula.text.trimmed();
    const bool isBracket = sign == "(" || sign == ")";
    if (isBracket || (!text.isEmpty() && !QString("+-*/").contains(text.back())))
        return withInserted(formula, " " + sign + " ");
    return atEnd(text + Place + sign);
}

FormulaText withPlaceSelected(const FormulaText& formula)
{
    for (qsizetype at = formula.text.indexOf(Place); at >= 0; at = formula.text.indexOf(Place, at + 1)) {
        if (formula.from > at + 1 && formula.from < at + Place.size())
            return {formula.text, at, at + Place.size()};
    }
    return formula;
}
