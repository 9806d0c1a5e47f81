#include "screener/model/formula_text.h"

#include <gtest/gtest.h>

namespace {

TFldNodeInfo field(const QString& caption, const QString& prefix = "AG", const QString& table = "FINANCE")
{
    TFldNodeInfo info;
    info.DisplayName = caption;
    info.DispFieldFrom = prefix;
    info.DisplayTlbName = table;
    return info;
}

// Each letter is a click: terms S(ales), P(rofit), G(rowth, a formula), the operators; "?" for what is
// refused.
std::string written(const QString& clicks, bool aggregate = false)
{
    FormulaText formula;
    for (const QChar click : clicks) {
        if (!click.isLetter()) {
            formula = withOperator(formula, click);
            continue;
        }
        const auto after = withTerm(formula,
                                    click == 'S'   ? field("Net Sales")
                                    : click == 'P' ? field("Net Profit")
                                                   : field("Growth", "QX FORMULA", "TAG,"),
                                    aggregate);
        if (!after)
            return formula.text.toStdString() + "?";
        formula = *after;
    }
    return formula.text.toStdString();
}

TEST(FormulaText, TermsAndOperatorsTakeTurns)
{
    EXPECT_EQ(written("P/S"), "[AG_FINANCE].[Net Profit] / [AG_FINANCE].[Net Sales]");
    EXPECT_EQ(written("S-S-S"),
              "[AG_FINANCE].[Net Sales] - [AG_FINANCE1].[Net Sales] - [AG_FINANCE2].[Net Sales]");
    EXPECT_EQ(written("G*P"), "[QX FORMULA].[Growth] * [AG_FINANCE].[Net Profit]");
    EXPECT_EQ(written("PS"), "[AG_FINANCE].[Net Profit]?");
    EXPECT_EQ(written("+"), " {Expr} +");
    EXPECT_EQ(written("S/P", true), "SUM{[AG_FINANCE].[Net Sales]} / SUM{[AG_FINANCE].[Net Profit]}");
    EXPECT_EQ(written("SP", true), "SUM{[AG_FINANCE].[Net Sales]}?");
}

TEST(FormulaText, AClickIntoAPlaceThatIsHeldSelectsIt)
{
    FormulaText formula = withOperator({}, "+");
    formula.from = formula.to = 3;
    formula = withPlaceSelected(formula);
    const auto after = withTerm(formula, field("Net Sales"), false);
    ASSERT_TRUE(after);
    EXPECT_EQ(after->text.toStdString(), "[AG_FINANCE].[Net Sales]+");
    const FormulaText total{"SUM{[AG_FINANCE].[Net Sales]}", 6, 6};
    EXPECT_EQ(withPlaceSelected(total).to, 6);
}

} // namespace
