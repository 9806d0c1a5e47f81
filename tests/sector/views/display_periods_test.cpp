#include "sector/views/display_periods.h"

#include <gtest/gtest.h>

TEST(DisplayPeriods, ShowTheLatestMonthsOrYearsOfAll)
{
    const DateRange all{QDate(1999, 4, 1), QDate(2008, 12, 1)};
    const struct
    {
        const char* periods;
        Step step;
        QDate first;
    } views[] = {{"12", Step::Month, {2008, 1, 1}}, {"200", Step::Month, {1999, 4, 1}},
                 {"5", Step::Year, {2003, 1, 1}},   {"12", Step::Year, {1999, 4, 1}},
                 {"1.5", Step::Year, {2007, 1, 1}}, // 24 months
                 {"", Step::Year, {1999, 4, 1}}};
    for (const auto& [periods, step, first] : views) {
        const SectorView view{.sub = {.step = step, .periods = periods}};
        EXPECT_EQ(shownTimes(view, {}, all), QList{DateRange({first, QDate(2008, 12, 31)})}) << periods;
    }
    const SectorView chosen{
        .sub = {.step = Step::Year, .periods = "5"}, .from = {2001, 3, 1}, .to = {2002, 2, 1}};
    EXPECT_EQ(shownTimes(chosen, {}, all), QList{DateRange({QDate(2001, 3, 1), QDate(2002, 2, 28)})});
    EXPECT_TRUE(shownTimes(chosen, {}, {}).isEmpty());
}
