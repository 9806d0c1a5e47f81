#pragma once

#include <QString>

#include <optional>
#include <vector>

class FieldReader;
class GridDocument;

// The formula of a layout row over the columns of a record: "SHARECAP+RESTOT", "NP/STO*100".
//
// It is worked off from left to right: brackets and precedence count for nothing, a division by 0 leaves the
// value as it is, Null counts 0. The last part may be a constant: 12, and any other one stands for 100.
class LayoutFormula
{
public:
    LayoutFormula() = default;
    explicit LayoutFormula(const QString& text);

    bool isEmpty() const { return m_steps.empty(); }
    double value(const FieldReader& record) const;
    // Nothing when the formula is one column alone and that is Null.
    std::optional<double> figure(const FieldReader& record) const;
    // As the database itself works it out, by precedence: nothing for Null in any part and for a division
    // by 0.
    std::optional<double> strictValue(const FieldReader& record) const;

private:
    struct Step
    {
        QChar action;
        QString operand;
    };

    QString m_text;
    std::vector<Step> m_steps;
};

double ApplyOperator(QChar action, double value, double operand);
double EvalFormula(const QString& formula, const FieldReader& record);

// How figures of a row look: "0" for counts, "0.00" for all others.
QString figurePattern(const QString& currOpt, const QString& formula = {});
