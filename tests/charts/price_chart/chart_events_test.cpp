#include "charts/charts_fixture.h"

#include "charts/price_chart/chart_events.h"

#include <QCheckBox>
#include <QPushButton>
#include <QRadioButton>
#include <QToolButton>

class ChartEvents : public ChartScreens
{
protected:
    TfrmGraph* openWithEvents(int company, const QVariantMap& options = {})
    {
        auto* window = open<TfrmGraph>(requestFor(company, "CHART", options));
        press<QCheckBox>(window, "CheckBox1");
        return window;
    }
    static int marks(const TfrmGraph* window) { return int(window->DBChart1->document().marks.size()); }
    // Of the list that is open.
    static QString details(const TfrmGraph* window)
    {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        const auto* grid = window->findChild<TProfGrid*>("EventsGrid");
        return grid ? grid->document().dump() : QString();
    }
};

TEST_F(ChartEvents, EachMarkLeadsToItsOwnEvent)
{
    TfrmGraph* window = openWithEvents(6);
    const int expected =
        database()
            .selectValue("SELECT COUNT(*) FROM SEBI E JOIN DLYPRICEBSE P ON P.CO_CODE = E.CO_CODE AND "
                         "P.\"DATE\" = E.SRDT WHERE E.CO_CODE = 6 AND S_CODE = 1 AND E.SRDT >= '2025-12-30' "
                         "AND MARK IN (4, 12, 14, 15, 39, 43, 45)")
            .toInteger();
    EXPECT_EQ(marks(window), expected);
    const std::vector<ChartMark>& all = window->DBChart1->document().marks;
    const auto rights =
        std::find_if(all.begin(), all.end(), [](const ChartMark& mark) { return mark.text == "XR"; });
    ASSERT_NE(rights, all.end());
    emit window->DBChart1->markClicked(int(rights - all.begin()));
    EXPECT_EQ(details(window).section('\n', 0, 2),
              "EX RIGHTS\n"
              "Company Name\tAnnounced\tEx Rights\tRatio\tExchange\tDetails\n"
              "Indravanta Electricals Ltd\t21/09/2026\t21/09/2026\t1:200\tBombay Stock Exchange\t"
              "Ex rights: one 8.5% debenture of Rs 1000 for every 200 shares.");

    const QList<QPushButton*> buttons = window->findChild<EventsDialog*>()->findChildren<QPushButton*>();
    buttons.first()->click(); // "Show All"
    EXPECT_EQ(details(window).count("Company Name"), expected);
    EXPECT_TRUE(window->findChild<QCheckBox*>("CheckBox2")->isChecked());

    // Volume or not, the events stay; other dates have others.
    press<QRadioButton>(window, "RadioButton1");
    EXPECT_EQ(marks(window), expected);
    press<QToolButton>(window, "BtnAll");
    EXPECT_EQ(marks(window), 0);
    EXPECT_EQ(details(window), "");
}

// Two days that closed alike, an event on each, and one on a day without a price.
TEST(MarkEvents, KeepsEventsWithTheirMarks)
{
    ChartDocument chart;
    ChartSeries& prices = chart.addSeries("Close Price");
    for (const int day : {1, 2, 4})
        prices.add(QDate(2026, 6, day), 100);
    std::vector<ChartEvent> events{{{2026, 6, 4}, 12, "EX DIVIDEND", "XD"},
                                   {{2026, 6, 3}, 45, "ANNUAL GENERAL MEETING", "AGM"},
                                   {{2026, 6, 1}, 4, "BOARD MEETING", "BM"}};
    markEvents(chart, events);
    ASSERT_EQ(events.size(), 2u);
    ASSERT_EQ(chart.marks.size(), 2u);
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(chart.marks[i].text, events[i].shortName);
        EXPECT_EQ(chartDate(chart.marks[i].x), events[i].date);
    }
}

TEST_F(ChartEvents, OnlyWhereThereAreSome)
{
    const TfrmGraph* quiet = openWithEvents(6, {{"from", QDate(2026, 12, 1)}});
    EXPECT_EQ(messages.texts(), QStringList("No Events are there between12/01/2026 and  12/30/2026"));
    EXPECT_FALSE(quiet->findChild<QCheckBox*>("CheckBox1")->isChecked());

    TfrmGraph* window = openWithEvents(11);
    EXPECT_GT(marks(window), 0);
    press<QRadioButton>(window, "Sensex");
    EXPECT_EQ(messages.texts().last(), "Events is applicable for only single Company");
    EXPECT_EQ(marks(window), 0);
}
