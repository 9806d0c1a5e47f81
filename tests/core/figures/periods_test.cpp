#include "core/figures/periods.h"

#include <gtest/gtest.h>

namespace {

TEST(Periods, FactorsOfAYear)
{
    EXPECT_EQ(PeriodFactor(2009, 2010), 1);
    EXPECT_EQ(PeriodFactor(200906, 200903), 4.01);
    EXPECT_EQ(PeriodFactor(200903, 200903), 0);
    EXPECT_EQ(yearsBetween(200903, 200703), 2);
}

} // namespace
