#include "templates/engine/grid_expression.h"

#include "platform/grid/grid_document.h"

#include <gtest/gtest.h>

namespace {

TEST(GridExpression, CountsFromLeftToRightAndGivesTheSameAsAFormula)
{
    GridDocument grid(5, 13);
    grid.setNumber(1, 5, 30);
    grid.setNumber(1, 6, -20);
    grid.setNumber(2, 4, 80);
    grid.setNumber(3, 4, 100);
    grid.setNumber(2, 11, 1.004);
    grid.setNumber(2, 12, 2);
    grid.setText(3, 12, "NA");
    const struct
    {
        const char* expression;
        std::optional<double> value;
        const char* formula = "";
    } cases[] = {
        {"10-4-3", 3},
        {"2^3^2", 64},
        {"6/-3", 2},
        {"-5+2", -3},
        {"5 - -3", 8},
        {"2,1+2,2*100", 300, "(C12+C13)*100"},
        {"(3,4-2,4)/2,4*100", 25, "(D5-C5)/C5*100"},
        {"(1,5-1,6)/1,6", 2.5, "(B6-B7)/Max(B7,-B7)"},
        {"2*(3,4-2,4)", 40, "2*(D5-C5)"},
        {"100-(3,4-2,4)", 80, "100-(D5-C5)"},
        {"2,2", 2, "C13"},
        {"2,2+3,2", 2, "C13+Sum(D13)"},
        {"2,2/4,2", 0}, // an empty divisor: no spreadsheet would call that 0
        {"2,1+9,90", 1, "C12+0"},
        {"2,1*", {}},
        {"2(3)", {}},
        {"sales+1", {}},
        {"2,x", {}},
        {"0^-1", {}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.expression);
        const auto result = EvalGridExpr(expected.expression, 10, grid);
        ASSERT_EQ(result.has_value(), expected.value.has_value());
        if (!result)
            continue;
        EXPECT_DOUBLE_EQ(result->value, *expected.value);
        EXPECT_EQ(result->formula.toStdString(), expected.formula);
        if (!result->formula.isEmpty()) {
            grid.setFormula(4, 0, result->formula, "0.00");
            EXPECT_DOUBLE_EQ(grid.number(4, 0).value_or(-1), *expected.value);
        }
    }
}

} // namespace
