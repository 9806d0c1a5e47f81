#include "core/figures/layout_formula.h"

#include "support/database/test_database.h"

#include <gtest/gtest.h>

namespace {

TEST(LayoutFormula, GoesFromLeftToRightAndStrictlyByPrecedence)
{
    TestDatabase database;
    const TRecordSet record =
        database->select("SELECT CAST(5 AS DOUBLE PRECISION) A, CAST(2 AS DOUBLE PRECISION) B, "
                         "CAST(0 AS INTEGER) Z, CAST(NULL AS INTEGER) N, 36 \"INT\" "
                         "FROM RDB$DATABASE");
    const struct
    {
        const char* formula;
        double value;
        std::optional<double> figure;
        std::optional<double> strict;
    } cases[] = {
        {"A", 5, 5, 5},
        {"n", 0, {}, {}},
        {"A+N", 5, 5, {}},
        {"N-A", -5, {}, {}},
        {"A/N*100", 500, {}, {}},
        {"A / Z", 5, {}, {}},
        {"A-B*2", 300, 300, 1}, // a last constant stands for 100
        {"\"INT\"/12", 3, 3, 3},
        {"B*100", 200, 200, 200},
        {"(A+B)/B", 3.5, 3.5, 3.5},
        {"A/(B+A)", 7.5, 7.5, 5.0 / 7},
        {"((A+B)/B)*12", 42, 42, 42},
        {"A+B*A", 35, 35, 15},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.formula);
        const LayoutFormula formula(expected.formula);
        EXPECT_DOUBLE_EQ(formula.value(record), expected.value);
        const Number figure = formula.figure(record);
        EXPECT_EQ(figure ? std::optional(figure.value()) : std::nullopt, expected.figure);
        EXPECT_EQ(formula.strictValue(record), expected.strict);
    }
    EXPECT_THROW(EvalFormula("A+MISSING", record), DatabaseError);
}

} // namespace
