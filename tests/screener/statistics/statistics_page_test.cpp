#include "screener/statistics/page/statistics_page.h"

#include "platform/grid/grid_sort.h"
#include "screener/statistics/ticks.h"

#include <gtest/gtest.h>

namespace {

ScreenerSheet output(const QStringList& headings, const QList<QStringList>& rows)
{
    ScreenerSheet sheet;
    sheet.grid.setSize(int(headings.size()) + 1, 1);
    sheet.grid.setFixedRows(1);
    sheet.grid.setRowTexts(0, headings, 1);
    for (const QStringList& row : rows)
        sheet.grid.appendRow(row, 1);
    return sheet;
}

StatisticsChoice choiceFor(const ScreenerSheet& sheet, const QString& ticks)
{
    StatisticsChoice choice;
    choice.setFields(statisticsFields(sheet.grid));
    tick(choice, ticks);
    return choice;
}

// Two companies, whose days stand between each other's.
ScreenerSheet prices()
{
    return output({"Co_Code", "Co_Name", "Date", "Price"}, {{"2", "Beta", "02/02/2026", "7"},
                                                            {"1", "Alpha", "15/01/2026", "10"},
                                                            {"1", "Alpha", "08/01/2026", "30"},
                                                            {"1", "Alpha", "09/01/2026", "20"},
                                                            {"2", "Beta", "01/02/2026", "8"},
                                                            {"1", "Alpha", "16/12/2025", "40"},
                                                            {"1", "Alpha", "15/12/2025", "-"},
                                                            {"1", "Alpha", "15/11/2025", "60"}});
}

TEST(StatisticsPage, SumsUpEachCompany)
{
    const ScreenerSheet sheet = prices();
    StatisticsChoice choice = choiceFor(sheet, "100|11|111110");
    EXPECT_EQ(statisticsPage(sheet, choice).grid.dump().remove("->Col4").remove("->Col5"),
              "\tCo_Code\tCo_Name\tSum[Date]\tAverage[Date]\tMax[Date]\tMin[Date]\tCount[Date]\t"
              "Sum[Price]\tAverage[Price]\tMax[Price]\tMin[Price]\tCount[Price]\n"
              "1\t2\tBeta\t-\t-\t02/02/2026\t01/02/2026\t2\t15\t7.5000\t8\t7\t2\n"
              "2\t1\tAlpha\t-\t-\t15/01/2026\t15/11/2025\t6\t160\t32\t60\t10\t5\n");
    for (StatisticsRow& row : choice.rows)
        row.criterion = row.function == StatisticsFunction::Average ? "> 7.5" : "";
    EXPECT_EQ(statisticsPage(sheet, choice).grid.dump().count('\n'), 2);
}

// Every row counts once, January follows December, and months end on the same day.
TEST(StatisticsPage, SumsUpPricesByPeriod)
{
    const ScreenerSheet sheet = prices();
    StatisticsChoice choice = choiceFor(sheet, "100|01|100010");
    const auto rows = [&] { return statisticsPage(sheet, choice).grid.dump().section('\n', 1); };
    choice.periods = StatisticsChoice::Periods::Weeks;
    EXPECT_EQ(rows(), "1\t2\tBeta\t01/02/2026\t15\t2\n"
                      "2\t1\tAlpha\t09/01/2026\t30\t2\n"
                      "3\t1\tAlpha\t08/01/2026\t30\t1\n"
                      "4\t1\tAlpha\t15/12/2025\t40\t1\n"
                      "5\t1\tAlpha\t15/11/2025\t60\t1\n");
    choice.periods = StatisticsChoice::Periods::Months;
    choice.oldestFirst = true;
    EXPECT_EQ(rows(), "1\t1\tAlpha\t15/11/2025\t60\t1\n"
                      "2\t1\tAlpha\t15/12/2025\t-\t0\n"
                      "3\t1\tAlpha\t15/01/2026\t100\t4\n"
                      "4\t2\tBeta\t02/02/2026\t15\t2\n");
}

TEST(StatisticsPage, StaysRightWhenItIsSorted)
{
    const ScreenerSheet sheet = prices();
    for (const char* functions : {"|100000", "|100001"}) { // with every row, too
        GridDocument page = statisticsPage(sheet, choiceFor(sheet, QString("100|01") + functions)).grid;
        sortByColumns(page, {4});
        for (int row = 1; row < page.rowCount(); ++row) {
            if (!page.isRowShown(row))
                continue;
            EXPECT_EQ(page.text(5, row), page.text(1, row) == "1" ? "160" : "15") << functions << row;
        }
    }
}

TEST(StatisticsPage, NamesCellsBeyondTheAlphabet)
{
    QStringList headings{"Co_Code", "Co_Name"}, row{"1", "Alpha"};
    for (int i = 3; i <= 30; ++i) {
        headings << "Field " + QString::number(i);
        row << QString::number(i);
    }
    const ScreenerSheet sheet = output(headings, {row});
    const GridDocument page =
        statisticsPage(sheet, choiceFor(sheet, "100|" + QString("1").repeated(28) + "|100000")).grid;
    for (int i = 3; i <= 30; ++i)
        EXPECT_EQ(page.text(28 + i, 1), QString::number(i));
}

} // namespace
