#include "platform/grid/grid_formula.h"

#include "platform/grid/document/formula_tokens.h"
#include "platform/grid/document/grid_storage.h"
#include "platform/text/format_number.h"

#include <QHash>
#include <QSet>

#include <cmath>

namespace {

const QString fault = QStringLiteral("#VALUE!");

struct Value
{
    enum Kind { Empty, Number, Text, Fault };

    Kind kind = Empty;
    double number = 0;
    QString text;

    static Value of(double number)
    {
        return std::isfinite(number) ? Value{Number, number, {}} : Value{Fault, 0, fault};
    }
    static Value faulty(const QString& text = fault) { return {Fault, 0, text}; }

    Value asNumber() const
    {
        if (kind == Text) {
            const auto read = cellNumber(text);
            return read ? of(*read) : faulty();
        }
        return kind == Empty ? of(0) : *this;
    }
    QString shown() const { return kind == Number ? numberText(number, {}) : text; }
};

// Evaluates one formula; what other formula cells gave is in `results`, and one that is missing there depends
// on this one.
class Evaluator
{
public:
    Evaluator(const GridDocument& grid, const QHash<QPoint, Value>& results,
              const QList<FormulaToken>& tokens)
        : m_grid(grid), m_results(results), m_tokens(tokens)
    {
    }

    Value run()
    {
        const Value value = comparison();
        return token().kind == FormulaToken::End ? value : Value::faulty();
    }

private:
    const FormulaToken& token() const { return m_tokens.at(m_at); }

    bool take(QStringView sign)
    {
        if (token().kind != FormulaToken::Sign || token().text != sign)
            return false;
        ++m_at;
        return true;
    }

    Value comparison()
    {
        Value left = sum();
        for (const QStringView sign : {u"=", u"<>", u"<=", u">=", u"<", u">"}) {
            if (!take(sign))
                continue;
            const Value right = sum();
            if (left.kind == Value::Fault || right.kind == Value::Fault)
                return left.kind == Value::Fault ? left : right;
            const int order = compare(left, right);
            const bool isTrue = sign == u"="    ? order == 0
                                : sign == u"<>" ? order != 0
                                : sign == u"<=" ? order <= 0
                                : sign == u">=" ? order >= 0
                                : sign == u"<"  ? order < 0
                                                : order > 0;
            return Value::of(isTrue);
        }
        return left;
    }

    static int compare(const Value& a, const Value& b)
    {
        const Value x = a.asNumber(), y = b.asNumber();
        const bool emptyText = (a.kind == Value::Empty && b.kind == Value::Text) ||
                               (b.kind == Value::Empty && a.kind == Value::Text);
        if (x.kind == Value::Number && y.kind == Value::Number && !emptyText)
            return x.number < y.number ? -1 : x.number > y.number;
        return a.shown().compare(b.shown(), Qt::CaseInsensitive);
    }

    Value sum()
    {
        Value left = product();
        while (true) {
            if (take(u"+"))
                left = calculate(left, product(), [](double a, double b) { return a + b; });
            else if (take(u"-"))
                left = calculate(left, product(), [](double a, double b) { return a - b; });
            else
                return left;
        }
    }

    Value product()
    {
        Value left = power();
        while (true) {
            if (take(u"*"))
                left = calculate(left, power(), [](double a, double b) { return a * b; });
            else if (take(u"/"))
                left = calculate(left, power(), [](double a, double b) { return a / b; });
            else
                return left;
        }
    }

    Value power() // as spreadsheets do: from left to right, and -2^2 is 4
    {
        Value left = operand();
        while (take(u"^"))
            left = calculate(left, operand(), [](double a, double b) { return std::pow(a, b); });
        return left;
    }

    template <typename Operation>
    static Value calculate(const Value& left, const Value& right, Operation operation)
    {
        const Value a = left.asNumber(), b = right.asNumber();
        if (a.kind == Value::Fault || b.kind == Value::Fault)
            return a.kind == Value::Fault ? a : b;
        return Value::of(operation(a.number, b.number));
    }

    Value operand()
    {
        constexpr int deepest = 200;
        if (m_depth > deepest)
            return Value::faulty();
        ++m_depth;
        const Value value = readOperand();
        --m_depth;
        return value;
    }

    Value readOperand()
    {
        if (take(u"-"))
            return calculate(Value::of(0), operand(), [](double a, double b) { return a - b; });
        if (take(u"+"))
            return operand();
        if (take(u"(")) {
            const Value value = comparison();
            return take(u")") ? value : Value::faulty();
        }
        const FormulaToken& first = token();
        switch (first.kind) {
        case FormulaToken::Number:
            ++m_at;
            return Value::of(first.number);
        case FormulaToken::Text:
            ++m_at;
            return {Value::Text, 0, first.text};
        case FormulaToken::Cell:
            ++m_at;
            return cell(first.cell);
        case FormulaToken::Name:
            ++m_at;
            return function(first.text);
        default:
            return Value::faulty();
        }
    }

    Value cell(const QPoint& at) const
    {
        if (!m_grid.contains(at.x(), at.y()))
            return Value::faulty(m_grid.formulaNames().badReference);
        const QPoint first = m_grid.span(at.x(), at.y()).topLeft();
        if (!m_grid.formula(first.x(), first.y()).isEmpty())
            return m_results.value(first, Value::faulty());
        const QString text = m_grid.text(first.x(), first.y());
        if (text.isEmpty())
            return {};
        const auto number = cellNumber(text);
        return number ? Value::of(*number) : Value{Value::Text, 0, text};
    }

    Value function(const QString& name)
    {
        if (!take(u"("))
            return Value::faulty();
        if (name == u"IF")
            return choice();
        if (name == u"ROUND")
            return rounded();
        QList<double> numbers;
        Value failed;
        const auto add = [&](const Value& value) {
            if (value.kind == Value::Fault && failed.kind != Value::Fault)
                failed = value;
            else if (value.kind == Value::Number)
                numbers.append(value.number);
        };
        QSet<QPoint> merged;
        do {
            const bool range = isRange(m_tokens, m_at);
            if (range) {
                addRange(rangeAt(m_tokens, m_at), merged, add);
                m_at += 3;
            } else {
                add(comparison());
            }
        } while (take(u","));
        if (!take(u")"))
            return Value::faulty();
        return failed.kind == Value::Fault ? failed : summary(name, numbers);
    }

    template <typename Add>
    void addRange(const QRect& range, QSet<QPoint>& merged, Add add)
    {
        if (!m_grid.contains(range.left(), range.top()) || !m_grid.contains(range.right(), range.bottom())) {
            add(Value::faulty(m_grid.formulaNames().badReference));
            return;
        }
        for (int row = range.top(); row <= range.bottom(); ++row) {
            for (int col = range.left(); col <= range.right(); ++col) {
                const QPoint shared = m_grid.span(col, row).topLeft();
                if (merged.contains(shared))
                    continue; // counted already, maybe with another range
                if (m_grid.isMerged(col, row))
                    merged.insert(shared);
                add(cell({col, row}));
            }
        }
    }

    Value choice()
    {
        const Value condition = comparison().asNumber();
        Value yes = Value::of(1), no = Value::of(0);
        if (take(u","))
            yes = comparison();
        if (take(u","))
            no = comparison();
        if (!take(u")"))
            return Value::faulty();
        return condition.kind == Value::Fault ? condition : condition.number != 0 ? yes : no;
    }

    // As a cell of so many decimals shows it: Round(2.675,2) is 2.68. Below zero: Round(1250,-2) is 1300.
    Value rounded()
    {
        const Value value = comparison().asNumber();
        const Value places = take(u",") ? comparison().asNumber() : Value::of(0);
        if (!take(u")"))
            return Value::faulty();
        if (value.kind == Value::Fault || places.kind == Value::Fault)
            return value.kind == Value::Fault ? value : places;
        constexpr int most = 15;
        const int decimals = std::clamp(int(places.number), -most, most);
        const double unit = decimals < 0 ? std::pow(10, -decimals) : 1;
        const QString pattern = "0." + QString(std::max(decimals, 0), '0');
        return Value::of(formatNumber(value.number / unit, pattern).toDouble() * unit);
    }

    static Value summary(const QString& name, const QList<double>& numbers)
    {
        const double sum = std::accumulate(numbers.begin(), numbers.end(), 0.0);
        if (name == u"SUM")
            return Value::of(sum);
        if (name == u"COUNT")
            return Value::of(double(numbers.size()));
        if (name == u"AVERAGE")
            return Value::of(sum / double(numbers.size()));
        if (name == u"MAX")
            return Value::of(numbers.isEmpty() ? 0 : *std::max_element(numbers.begin(), numbers.end()));
        if (name == u"MIN")
            return Value::of(numbers.isEmpty() ? 0 : *std::min_element(numbers.begin(), numbers.end()));
        return Value::faulty();
    }

    const GridDocument& m_grid;
    const QHash<QPoint, Value>& m_results;
    const QList<FormulaToken>& m_tokens;
    qsizetype m_at = 0;
    int m_depth = 0;
};

// A formula cell under way, with the formula cells that it reads.
struct Step
{
    QPoint cell;
    QList<FormulaToken> tokens;
    QList<QPoint> needed = {};
};

Step stepFor(const GridDocument& grid, const FormulaNames& names, const QPoint& cell)
{
    Step step{cell, formulaTokens(grid.formula(cell.x(), cell.y()), names), {}};
    const QRect all(0, 0, grid.colCount(), grid.rowCount());
    for (qsizetype i = 0; i < step.tokens.size(); ++i) {
        if (step.tokens.at(i).kind != FormulaToken::Cell)
            continue;
        const QRect range = rangeAt(step.tokens, i) & all;
        for (int row = range.top(); row <= range.bottom(); ++row) {
            for (int col = range.left(); col <= range.right(); ++col) {
                if (!grid.formula(col, row).isEmpty())
                    step.needed.append(grid.span(col, row).topLeft());
            }
        }
    }
    return step;
}

} // namespace

QString formulaText(const GridDocument& grid, int col, int row)
{
    // What a formula reads is evaluated before it, without recursion: running totals make chains of any
    // length.
    const FormulaNames names = grid.formulaNames();
    QHash<QPoint, Value> results;
    QSet<QPoint> begun{{col, row}};
    std::vector<Step> steps{stepFor(grid, names, {col, row})};
    while (true) {
        Step& step = steps.back();
        if (!step.needed.isEmpty()) {
            const QPoint next = step.needed.takeLast();
            if (!begun.contains(next)) {
                begun.insert(next);
                steps.push_back(stepFor(grid, names, next));
            }
            continue;
        }
        const Value value = Evaluator(grid, results, step.tokens).run();
        if (steps.size() == 1)
            return value.shown();
        results.insert(step.cell, value);
        steps.pop_back();
    }
}

QString cellName(int col, int row, const FormulaNames& names)
{
    QString letters;
    for (int rest = col - names.firstCell.x() + 1; rest > 0; rest = (rest - 1) / 26)
        letters.prepend(QChar('A' + (rest - 1) % 26));
    return letters + QString::number(row - names.firstCell.y() + 1);
}
