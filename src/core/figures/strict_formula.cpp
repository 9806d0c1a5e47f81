#include "core/figures/strict_formula.h"

#include <QVarLengthArray>

class StrictFormula::Reader
{
public:
    Reader(QString text, StrictFormula& formula) : m_text(text.remove(' ')), m_formula(formula) { sum(); }

private:
    bool next(QChar c) const { return m_at < m_text.size() && m_text.at(m_at) == c; }
    void add(Part part) { m_formula.m_parts.push_back(part); }

    void sum()
    {
        product();
        while (next('+') || next('-')) {
            const bool isPlus = m_text.at(m_at++) == '+';
            product();
            add({isPlus ? Part::Add : Part::Subtract});
        }
    }

    void product()
    {
        operand();
        while (next('*') || next('/')) {
            const bool isTimes = m_text.at(m_at++) == '*';
            operand();
            add({isTimes ? Part::Multiply : Part::Divide});
        }
    }

    void operand()
    {
        if (next('-')) {
            ++m_at;
            add({Part::Constant});
            operand();
            add({Part::Subtract});
        } else if (next('(')) {
            ++m_at;
            sum();
            if (next(')'))
                ++m_at;
        } else {
            const qsizetype from = m_at;
            while (m_at < m_text.size() && !QStringView(u"+-*/)").contains(m_text.at(m_at)))
                ++m_at;
            addOperand(m_text.sliced(from, m_at - from));
        }
    }

    void addOperand(const QString& text)
    {
        if (!text.isEmpty() && text.at(0).isDigit()) {
            add({Part::Constant, 0, text.toDouble()});
            return;
        }
        QStringList& names = m_formula.m_names;
        if (!names.contains(text))
            names << text;
        add({Part::Column, int(names.indexOf(text))});
    }

    QString m_text;
    StrictFormula& m_formula;
    qsizetype m_at = 0;
};

StrictFormula::StrictFormula(const QString& text)
{
    if (!text.trimmed().isEmpty())
        Reader(text, *this);
}

Number StrictFormula::value(std::span<const Number> columns) const
{
    QVarLengthArray<Number, 16> pile;
    for (const Part& part : m_parts) {
        if (part.kind == Part::Column || part.kind == Part::Constant) {
            pile << (part.kind == Part::Column ? columns[part.column] : part.constant);
            continue;
        }
        const Number last = pile.last();
        pile.removeLast();
        Number& total = pile.last();
        switch (part.kind) {
        case Part::Add:
            total = total + last;
            break;
        case Part::Subtract:
            total = total - last;
            break;
        case Part::Multiply:
            total = total * last;
            break;
        default:
            total = total / last;
        }
    }
    return pile.isEmpty() ? Number() : pile.last();
}
