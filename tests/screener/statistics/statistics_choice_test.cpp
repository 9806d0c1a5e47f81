#include "screener/statistics/ticks.h"

#include <gtest/gtest.h>

namespace {

using enum StatisticsChoice::List;

QString rowsOf(const StatisticsChoice& choice)
{
    QStringList rows;
    for (const StatisticsRow& row : choice.rows)
        rows << nameOf(row.group) + " " + nameOf(row.function) + " " + choice.fields[row.field].text +
                    row.criterion;
    return rows.join('\n');
}

StatisticsChoice salesAndProfit()
{
    StatisticsChoice choice;
    choice.setFields({{.text = "sales", .name = "3"}, {.text = "profit", .name = "4"}});
    return choice;
}

TEST(StatisticsChoice, HasEachCombinationOnceWhateverIsTickedFirst)
{
    StatisticsChoice choice = salesAndProfit();
    tick(choice, "010|10|100001");
    EXPECT_EQ(rowsOf(choice), "Industry Sum sales");
    EXPECT_EQ(choice.groupsWithoutNone(), QStringList("Industry"));
    tick(choice, "111|11|100001");
    EXPECT_EQ(rowsOf(choice),
              "Company Sum sales\nCompany None sales\nCompany Sum profit\nCompany None profit\n"
              "House Sum sales\nHouse Sum profit\nIndustry Sum sales\nIndustry Sum profit");
}

TEST(StatisticsChoice, GoesByTheNamesOfFieldsWhenTheirColumnsHaveMoved)
{
    StatisticsChoice choice = salesAndProfit();
    tick(choice, "100|10|100001");
    choice.rows[0].criterion = "> 100";
    StatisticsChoice again;
    again.setFields({{.text = "tax", .name = "5"}, choice.fields[1], choice.fields[0]});
    again.restore(choice);
    EXPECT_EQ(rowsOf(again), rowsOf(choice));
    again.setFields({choice.fields[1]});
    again.restore(choice);
    EXPECT_EQ(rowsOf(again), "");
}

TEST(StatisticsChoice, WhatWasTypedStaysAndNewRowsTakeTheCriterionAbove)
{
    StatisticsChoice choice = salesAndProfit();
    tick(choice, "100|10|100000");
    choice.rows[0].criterion = " > 5";
    choice.rows[0].function = StatisticsFunction::Max;
    tick(choice, "101|10|101000"); // Max is there already
    EXPECT_EQ(rowsOf(choice), "Company Max sales > 5\nHouse Sum sales > 5\nHouse Max sales > 5");
    choice.rows[1].criterion.clear();
    tick(choice, "001|10|100000");
    EXPECT_EQ(rowsOf(choice), "House Sum sales");
}

TEST(StatisticsCriterion, ComparesWithOneNumber)
{
    const struct
    {
        const char* text;
        bool isFaulty;
        bool holdsFor100 = false;
        bool holdsForNothing = false;
    } cases[] = {{"> 100", false, false, false},
                 {">=100", false, true, false},
                 {"= 100.0", false, true, false},
                 {"<=-5", false, false, false},
                 {"< 1e3", false, true, false},
                 {"Asc", false, true, true},
                 {"100", false, true, true},
                 {"", false, true, true},
                 {"> 1,000", true},
                 {"> 5 or 1=1", true},
                 {"<>100", true},
                 {">", true}};
    for (const auto& expected : cases) {
        const StatisticsCriterion criterion = ParseCriterion(expected.text);
        EXPECT_EQ(criterion.isFaulty(), expected.isFaulty) << expected.text;
        if (expected.isFaulty)
            continue;
        EXPECT_EQ(criterion.holds(100), expected.holdsFor100) << expected.text;
        EXPECT_EQ(criterion.holds({}), expected.holdsForNothing) << expected.text;
    }
}

} // namespace
