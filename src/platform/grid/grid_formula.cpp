#include "platform/grid/grid_formula.h"

#include "platform/grid/document/grid_storage.h"
#include "platform/text/format_number.h"

#include <QHash>
#include <QSet>

#include <cmath>

namespace {

const QString fault = QStringLiteral("#VALUE!");

struct Token
{
    enum Kind { Number, Text, Cell, Name, Sign, End, Unknown };

    Kind kind = End;
    qsizetype at = 0, size = 0;
    QString text = {};
    double number = 0;
    QPoint cell = {};
};

class Tokens
{
public:
    Tokens(const QString& formula, const FormulaNames& names) : m_text(formula), m_names(names)
    {
        while (m_all.isEmpty() || m_all.last().kind != Token::End)
            m_all.append(next());
        if (m_all.size() > 1 && m_all.first().text == u"=")
            m_all.removeFirst();
    }

    const QList<Token>& all() const { return m_all; }

private:
    Token next()
    {
        while (m_at < m_text.size() && m_text.at(m_at).isSpace())
            ++m_at;
        const qsizetype begin = m_at;
        Token token = read();
        token.at = begin;
        token.size = m_at - begin;
        return token;
    }

    Token read()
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
        const QStringView two =
            QStringView(m_text).sliced(m_at).first(qMin<qsizetype>(2, m_text.size() - m_at));
        if (two == u"<=" || two == u">=" || two == u"<>")
            size = 2;
        m_at += size;
        return {.kind = Token::Sign, .text = two.first(size).toString()};
    }

    Token readText()
    {
        QString text;
        for (++m_at; m_at < m_text.size(); ++m_at) {
            if (m_text.at(m_at) == u'"' && (++m_at >= m_text.size() || m_text.at(m_at) != u'"'))
                return {.kind = Token::Text, .text = text};
            text += m_text.at(m_at);
        }
        return {.kind = Token::Unknown};
    }

    Token readNumber()
    {
        const qsizetype begin = m_at;
        const auto skip = [&](auto matches) {
            while (m_at < m_text.size() && matches(m_text.at(m_at)))
                ++m_at;
        };
        skip([](QChar c) { return isDigit(c) || c == u'.'; });
        if (m_at + 1 < m_text.size() && m_text.at(m_at).toLower() == u'e') {
            const qsizetype digits = m_at + (isDigit(m_text.at(m_at + 1)) ? 1 : 2);
            if (digits < m_text.size() && isDigit(m_text.at(digits))) {
                m_at = digits;
                skip(isDigit);
            }
        }
        bool ok = false;
        const double number = QStringView(m_text).sliced(begin, m_at - begin).toDouble(&ok);
        return {.kind = ok ? Token::Number : Token::Unknown, .number = number};
    }

    Token readName()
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
        while (letters < text.size() && isLetter(text.at(letters)))
            col = col * 26 + text.at(letters++).unicode() - 'A' + 1;
        bool ok = false;
        const int row = QStringView(text).sliced(letters).toInt(&ok);
        if (ok && letters >= 1 && letters <= 3)
            return {.kind = Token::Cell, .cell = m_names.firstCell + QPoint(col - 1, row - 1)};
        return {.kind = Token::Name, .text = text};
    }

    static bool isDigit(QChar c) { return c >= u'0' && c <= u'9'; }
    static bool isLetter(QChar c) { return (c >= u'A' && c <= u'Z') || (c >= u'a' && c <= u'z'); }

    const QString& m_text;
    const FormulaNames& m_names;
    qsizetype m_at = 0;
    QList<Token> m_all;
};

bool isRange(const QList<Token>& tokens, qsizetype at)
{
    return at + 2 < tokens.size() && tokens.at(at).kind == Token::Cell && tokens.at(at + 1).text == u":" &&
           tokens.at(at + 2).kind == Token::Cell;
}

QRect rangeAt(const QList<Token>& tokens, qsizetype at)
{
    const QPoint a = tokens.at(at).cell, b = isRange(tokens, at) ? tokens.at(at + 2).cell : a;
    return QRect(QPoint(std::min(a.x(), b.x()), std::min(a.y(), b.y())),
                 QPoint(std::max(a.x(), b.x()), std::max(a.y(), b.y())));
}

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
    Evaluator(const GridDocument& grid, const QHash<QPoint, Value>& results, const QList<Token>& tokens)
        : m_grid(grid), m_results(results), m_tokens(tokens)
    {
    }

    Value run()
    {
        const Value value = comparison();
        return token().kind == Token::End ? value : Value::faulty();
    }

private:
    const Token& token() const { return m_tokens.at(m_at); }

    bool take(QStringView sign)
    {
        if (token().kind != Token::Sign || token().text != sign)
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
        const Token& first = token();
        switch (first.kind) {
        case Token::Number:
            ++m_at;
            return Value::of(first.number);
        case Token::Text:
            ++m_at;
            return {Value::Text, 0, first.text};
        case Token::Cell:
            ++m_at;
            return cell(first.cell);
        case Token::Name:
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
        do {
            const bool range = isRange(m_tokens, m_at);
            if (range) {
                addRange(rangeAt(m_tokens, m_at), add);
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
    void addRange(const QRect& range, Add add)
    {
        if (!m_grid.contains(range.left(), range.top()) || !m_grid.contains(range.right(), range.bottom())) {
            add(Value::faulty(m_grid.formulaNames().badReference));
            return;
        }
        for (int row = range.top(); row <= range.bottom(); ++row) {
            for (int col = range.left(); col <= range.right(); ++col) {
                const QPoint shared = m_grid.span(col, row).topLeft(); // merged cells count once
                if (shared == QPoint(col, row) || (!range.contains(shared) && isFirstWithin(range, col, row)))
                    add(cell({col, row}));
            }
        }
    }

    bool isFirstWithin(const QRect& range, int col, int row) const
    {
        return (m_grid.span(col, row) & range).topLeft() == QPoint(col, row);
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
    const QList<Token>& m_tokens;
    qsizetype m_at = 0;
    int m_depth = 0;
};

// A formula cell under way, with the formula cells that it reads.
struct Step
{
    QPoint cell;
    QList<Token> tokens;
    QList<QPoint> needed = {};
};

Step stepFor(const GridDocument& grid, const FormulaNames& names, const QPoint& cell)
{
    Step step{cell, Tokens(grid.formula(cell.x(), cell.y()), names).all(), {}};
    const QRect all(0, 0, grid.colCount(), grid.rowCount());
    for (qsizetype i = 0; i < step.tokens.size(); ++i) {
        if (step.tokens.at(i).kind != Token::Cell)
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
    const QList<Token> tokens = Tokens(formula, names).all();
    QString moved;
    qsizetype done = 0;
    for (qsizetype i = 0; i < tokens.size(); ++i) {
        if (tokens.at(i).kind != Token::Cell)
            continue;
        const bool range = isRange(tokens, i);
        const QRect old = rangeAt(tokens, i);
        const auto [left, right] = movedRange(old.left(), old.right(), cols);
        const auto [top, bottom] = movedRange(old.top(), old.bottom(), rows);
        const Token& end = tokens.at(range ? i + 2 : i);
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
