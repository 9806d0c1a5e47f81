#include "charts/charts_fixture.h"

#include "charts/prices/moving_average.h"
#include "platform/text/format_number.h"

#include <QLabel>

class MovingAverage : public ChartScreens
{
protected:
    TQXA* openFor(int company, const QString& exchange)
    {
        return open<TQXA>(ScreenTest::requestFor(company, "MOVING AVERAGE", exchange));
    }
};

TEST_F(MovingAverage, AveragesOfTheLatestDays)
{
    const TQXA* window = openFor(6, "NSE");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    const std::pair<int, int> lengths[] = {{2, 30}, {3, 50}, {4, 200}, {5, 150}};
    for (const auto& [column, days] : lengths) {
        const double average =
            database()
                .selectValue(QString("SELECT AVG(\"CLOSE\") FROM (SELECT FIRST %1 \"CLOSE\" FROM DLYPRICENSE "
                                     "WHERE CO_CODE = 6 ORDER BY \"DATE\" DESC)")
                                 .arg(days))
                .toDouble();
        EXPECT_EQ(grid.text(column, 1), formatNumber(average, u"0.00")) << days;
    }
    EXPECT_EQ(window->findChild<QLabel*>("Label11")->text(), "MA (200) -- " + grid.text(4, 1));

    // Time runs to the right, over a year.
    for (const ChartSeries& line : window->Chart1->document().series) {
        EXPECT_GE(chartDate(line.points.front().x), QDate(2025, 12, 30));
        EXPECT_EQ(chartDate(line.points.back().x), QDate(2026, 12, 30));
    }
    EXPECT_TRUE(std::holds_alternative<const ChartDocument*>(window->GetPrintObject().items.first().content));
}

// Prices are whole paise, so each average is known exactly, whatever was added up before it.
TEST_F(MovingAverage, HalfAPaisaIsRoundedUpOnEveryDay)
{
    const GridDocument& grid = openFor(6, "BSE")->ProfGrid1->document();
    for (const auto& [column, days] : {std::pair(2, 30), {3, 50}}) {
        for (int row = 1; row + days <= grid.rowCount(); ++row) {
            qint64 paise = 0;
            for (int i = 0; i < days; ++i)
                paise += qRound64(*grid.number(1, row + i) * 100);
            const qint64 average = (2 * paise + days) / (2 * days);
            EXPECT_EQ(grid.text(column, row), formatNumber(double(average) / 100, u"0.00"))
                << days << " days up to " << grid.text(0, row).toStdString();
        }
    }
}

TEST_F(MovingAverage, NewcomersHaveTheirPriceAlone)
{
    const TQXA* window = openFor(41, "BSE");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().text(2, 1), "NA");
    EXPECT_EQ(window->Chart1->document().series.front().points.size(), 27u);
    EXPECT_FALSE(openFor(77, "BSE")); // on the NSE alone
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}
