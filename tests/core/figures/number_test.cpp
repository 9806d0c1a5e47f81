#include "core/figures/number.h"

#include <gtest/gtest.h>

#include <optional>

namespace {

const Number Missing;
const Number Empty = Number::emptyField();

TEST(Number, CarriesOnWhatIsMissing)
{
    const struct
    {
        const char* name;
        Number result;
        std::optional<double> value; // none: missing or empty
        bool isMissing = false;
    } cases[] = {
        {"an empty field counts 0 in a sum", Number(5) + Empty - 2, 3},
        {"two of them are still nothing", Empty + Empty, {}},
        {"nothing can be taken off one", Empty - 5, {}, true},
        {"nor is a part of one", Empty * 10 / 2, {}},
        {"a missing figure stays missing", Missing + 5, {}, true},
        {"whatever it is multiplied by", Missing * Empty, {}, true},
        {"division by 0", Number(5) / 0, {}, true},
        {"division by an empty field", Number(5) / Empty, {}, true},
        {"division by a sum that cancels out", Number(5) / (Number(0.1) + 0.2 - 0.3), {}, true},
        {"growth", growth(120, 80), 50},
        {"growth of a loss", growth(-120, -80), -50},
        {"growth from a loss to a profit", growth(40, -80), 150},
        {"growth from nothing", growth(40, 0), {}, true},
        {"growth from an empty field", growth(120, Empty), {}, true},
        {"growth to one is no loss of all", growth(Empty, 80), {}, true},
        {"growth to a sum with a gap", growth(Number(70) + Empty, 80), {}, true},
        {"growth between two with the same gap", growth(Number(120) + Empty, Number(80) - Empty), 50},
        {"a profit to sales with a gap", ratio(5, Number(10) + Empty), {}, true},
        {"growth of each of three years", compoundGrowth(172.8, 100, 3), 20},
        {"from a loss to a profit", compoundGrowth(10, -10, 3), {}, true},
        {"from a loss to a larger one", compoundGrowth(-20, -10, 3), {}, true},
        {"to a loss", compoundGrowth(-5, 10, 1), {}, true},
        {"within no time", compoundGrowth(10, 5, 0), {}, true},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.name);
        EXPECT_EQ(bool(expected.result), expected.value.has_value());
        EXPECT_NEAR(expected.result.value(), expected.value.value_or(0), 1e-9);
        EXPECT_EQ(expected.result.isMissing(), expected.isMissing);
    }
}

} // namespace
