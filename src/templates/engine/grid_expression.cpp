#include "templates/engine/grid_expression.h"

#include "platform/grid/grid_formula.h"

#include <cmath>

namespace {

const QString Operators = "+-*/^";

// How tightly the parts of a formula hold together, so that brackets stand only where they change the value.
enum Binding { Sum, Product, Power, Single };

struct Operand
{
    double value = 0;
    QString formula = {};
    Binding binding = Single;
    bool hasCells = false;
    bool isExact = true; // the formula gives the value also when cells change
};

QString bracketed(const Operand& operand, Binding least)
{
    return operand.binding < least ? "(" + operand.formula + ")" : operand.formula;
}

Operand numberOperand(double value)
{
    return {value, QString::number(value, 'g', 15), value < 0 ? Sum : Single};
}

Operand joined(const Operand& left, QChar action, Operand right)
{
    if (action == '/' && right.value < 0) {
        right.value = -right.value;
        right.formula = "Max(" + right.formula + ",-" + bracketed(right, Single) + ")";
        right.binding = Single;
    }
    Operand result{.hasCells = left.hasCells || right.hasCells, .isExact = left.isExact && right.isExact};
    const auto write = [&](Binding binding, Binding leastRight) {
        result.binding = binding;
        result.formula = bracketed(left, binding) + action + bracketed(right, leastRight);
    };
    switch (action.unicode()) {
    case '+':
        result.value = left.value + right.value;
        write(Sum, Sum);
        break;
    case '-':
        result.value = left.value - right.value;
        write(Sum, Product);
        break;
    case '*':
        result.value = left.value * right.value;
        write(Product, Product);
        break;
    case '/':
        result.value = right.value == 0 ? 0 : left.value / right.value;
        result.isExact = result.isExact && right.value != 0;
        write(Product, Power);
        break;
    default:
        result.value = std::pow(left.value, right.value);
        write(Power, Single);
    }
    return result;
}

// An operand and the operator behind it.
struct Step
{
    Operand operand;
    QChar action = {};
};

std::optional<Operand> combined(const QList<Step>& steps)
{
    if (steps.isEmpty() || !steps.last().action.isNull())
        return std::nullopt;
    Operand total = steps.first().operand;
    for (qsizetype i = 1; i < steps.size(); ++i) {
        if (steps.at(i - 1).action.isNull())
            return std::nullopt;
        total = joined(total, steps.at(i - 1).action, steps.at(i).operand);
    }
    return total;
}

std::optional<Operand> readOperand(const QString& text, int firstRow, const GridDocument& grid)
{
    bool isRead = false;
    const qsizetype comma = text.indexOf(',');
    if (comma < 0) {
        const double value = text.toDouble(&isRead);
        return isRead ? std::optional(numberOperand(value)) : std::nullopt;
    }
    const int column = text.first(comma).toInt(&isRead);
    bool isRowRead = false;
    const int row = firstRow + text.sliced(comma + 1).toInt(&isRowRead);
    if (!isRead || !isRowRead)
        return std::nullopt;
    if (!grid.contains(column, row))
        return numberOperand(0);
    const std::optional<double> value = grid.number(column, row);
    const QString name = cellName(column, row, grid.formulaNames());
    const bool isText = !value && !grid.isEmpty(column, row);
    return Operand{value.value_or(0), isText ? "Sum(" + name + ")" : name, Single, true};
}

std::optional<Operand> withoutBrackets(const QString& text, int firstRow, const GridDocument& grid)
{
    QList<Step> steps;
    QString token;
    const auto take = [&](QChar action) {
        const std::optional<Operand> operand = readOperand(token.trimmed(), firstRow, grid);
        token.clear();
        if (operand)
            steps << Step{*operand, action};
        return operand.has_value();
    };
    for (const QChar c : text) {
        const bool isSign = token.trimmed().isEmpty();
        if (!Operators.contains(c) || isSign)
            token += c;
        else if (!take(c))
            return std::nullopt;
    }
    return take({}) ? combined(steps) : std::nullopt;
}

std::optional<Operand> withBrackets(QString text, const GridDocument& grid)
{
    QList<Step> steps;
    const QStringList pieces = text.remove(')').split('(');
    for (QString piece : pieces) {
        piece = piece.trimmed();
        if (piece.isEmpty())
            continue;
        QChar action;
        if (Operators.contains(piece.back())) {
            action = piece.back();
            piece.chop(1);
        }
        const std::optional<Operand> operand = withoutBrackets(piece, 0, grid);
        if (!operand)
            return std::nullopt;
        steps << Step{*operand, action};
    }
    return combined(steps);
}

} // namespace

std::optional<ExpressionResult> EvalGridExpr(const QString& expression, int firstRow,
                                             const GridDocument& grid)
{
    const std::optional<Operand> result = expression.contains('(')
                                              ? withBrackets(expression, grid)
                                              : withoutBrackets(expression, firstRow, grid);
    if (!result || !std::isfinite(result->value))
        return std::nullopt;
    return ExpressionResult{result->value, result->hasCells && result->isExact ? result->formula : QString()};
}
