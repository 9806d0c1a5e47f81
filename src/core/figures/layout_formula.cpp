#include "core/figures/layout_formula.h"

#include "core/database/field_reader.h"

namespace {

bool isAction(QChar c)
{
    return c == '+' || c == '-' || c == '*' || c == '/';
}

bool isConstant(const QString& operand)
{
    return !operand.isEmpty() && operand.at(0).isDigit();
}

// Sums of products, with brackets.
class StrictReader
{
public:
    StrictReader(const QString& text, const FieldReader& record) : m_text(text), m_record(record) {}

    std::optional<double> sum()
    {
        std::optional<double> total = product();
        while (next('+') || next('-')) {
            const bool add = m_text.at(m_at++) == '+';
            total = joined(total, product(), [add](double a, double b) { return add ? a + b : a - b; });
        }
        return total;
    }

private:
    bool next(QChar c) const { return m_at < m_text.size() && m_text.at(m_at) == c; }

    template <class Join>
    static std::optional<double> joined(std::optional<double> a, std::optional<double> b, Join join)
    {
        return a && b ? std::optional<double>(join(*a, *b)) : std::nullopt;
    }

    std::optional<double> product()
    {
        std::optional<double> total = operand();
        while (next('*') || next('/')) {
            const bool times = m_text.at(m_at++) == '*';
            std::optional<double> factor = operand();
            if (!times && factor == 0.0)
                factor.reset();
            total = joined(total, factor, [times](double a, double b) { return times ? a * b : a / b; });
        }
        return total;
    }

    std::optional<double> operand()
    {
        if (next('-')) {
            ++m_at;
            return joined(0.0, operand(), std::minus<>());
        }
        if (next('(')) {
            ++m_at;
            const std::optional<double> inner = sum();
            if (next(')'))
                ++m_at;
            return inner;
        }
        const qsizetype from = m_at;
        while (m_at < m_text.size() && !isAction(m_text.at(m_at)) && m_text.at(m_at) != ')')
            ++m_at;
        const QString name = m_text.sliced(from, m_at - from);
        if (isConstant(name))
            return name.toDouble();
        const int column = m_record.FieldIndex(name);
        return m_record.FieldIsNull(column) ? std::nullopt : std::optional(m_record.FieldAsFloat(column));
    }

    const QString& m_text;
    const FieldReader& m_record;
    qsizetype m_at = 0;
};

} // namespace

LayoutFormula::LayoutFormula(const QString& text) : m_text(text)
{
    m_text.remove(' ');
    if (m_text.isEmpty())
        return;
    Step step{'+', {}};
    for (const QChar c : m_text) {
        if (isAction(c)) {
            if (!step.operand.isEmpty())
                m_steps.push_back(step);
            step = {c, {}};
        } else if (c != '(' && c != ')') {
            step.operand += c;
        }
    }
    if (!step.operand.isEmpty())
        m_steps.push_back(step);
}

double LayoutFormula::value(const FieldReader& record) const
{
    double total = 0;
    for (const Step& step : m_steps) {
        const double operand = &step == &m_steps.back() && isConstant(step.operand)
                                   ? (step.operand == "12" ? 12 : 100)
                                   : record.FieldByNameAsFloat(step.operand);
        total = ApplyOperator(step.action, total, operand);
    }
    return total;
}

std::optional<double> LayoutFormula::figure(const FieldReader& record) const
{
    if (isEmpty() || (m_steps.size() == 1 && record.FieldByNameIsNull(m_steps.front().operand)))
        return std::nullopt;
    return value(record);
}

std::optional<double> LayoutFormula::strictValue(const FieldReader& record) const
{
    return isEmpty() ? std::nullopt : StrictReader(m_text, record).sum();
}

double ApplyOperator(QChar action, double value, double operand)
{
    switch (action.unicode()) {
    case '+':
        return value + operand;
    case '-':
        return value - operand;
    case '*':
        return value * operand;
    default:
        return operand == 0 ? value : value / operand;
    }
}

double EvalFormula(const QString& formula, const FieldReader& record)
{
    return LayoutFormula(formula).value(record);
}

QString figurePattern(const QString& currOpt, const QString& formula)
{
    const bool isCount = currOpt.startsWith('N', Qt::CaseInsensitive) && formula.trimmed() != "capadeq";
    return isCount ? "0" : "0.00";
}
