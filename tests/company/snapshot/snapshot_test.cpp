#include "company/snapshot/frm_background.h"
#include "platform/chart/chart_view.h"
#include "platform/text/today.h"
#include "reports/window_money.h"
#include "support/screen_test.h"

namespace {

class Snapshot : public ScreenTest
{
protected:
    TfrmBackground* openSnapshot(int company, const QString& screen = "SNAPSHOT")
    {
        return open<TfrmBackground>(requestFor(company, "GENERAL", screen));
    }
    // The figure beside a caption.
    static QString figure(const TfrmBackground* window, const QString& caption, int fromColumn = 0)
    {
        const GridDocument& grid = window->grdFinData->document();
        for (int column = fromColumn; column < grid.colCount(); column += 2) {
            if (const int row = grid.findRow(caption, column); row > 0)
                return grid.text(column + 1, row);
        }
        return "no such caption";
    }
    static void expectFigures(const TfrmBackground* window, const QString& sql,
                              const QList<std::pair<QString, int>>& captions)
    {
        const TRecordSet expected = database().select(sql);
        for (int i = 0; i < captions.size(); ++i) {
            const auto& [caption, column] = captions.at(i);
            EXPECT_NEAR(figure(window, caption, column).toDouble(), expected.FieldAsFloat(i), 0.0051)
                << caption.toStdString();
        }
    }
};

TEST_F(Snapshot, FollowsAccountsResultsAndPrices)
{
    const TfrmBackground* window = openSnapshot(6);
    ASSERT_TRUE(window);
    expectFigures(window, R"(
        SELECT A.STO, A.NP - A.PYADJ, L.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH, A.EPS / H.FACTOR,
               Q.SALES, Q.PROFIT, (L.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH) / Q.OPERATING, L.DLYPRICE / L.LATBV
        FROM AG A JOIN LATESTEQC L ON L.CO_CODE = A.CO_CODE
        JOIN HILOW H ON H.CO_CODE = A.CO_CODE AND H.YRC = A.YRC
        JOIN (SELECT CO_CODE, SUM(STOHYL) AS SALES, SUM(NPHYL - PYADJHYL) AS PROFIT, SUM(OPHYL - OINCHYL) AS OPERATING
              FROM QUARTERLY WHERE YRC BETWEEN 202512 AND 202609 GROUP BY CO_CODE) Q ON Q.CO_CODE = A.CO_CODE
        WHERE A.CO_CODE = 6 AND A.YRC = 202603)",
                  {{"Sales", 0},
                   {"Adj.NP", 0},
                   {"Enterprise Value", 0},
                   {"EPS(Adjusted)", 0},
                   {"Sales", 2},
                   {"Adj.NP", 2},
                   {"EV/EBIDTA", 2},
                   {"P/BV", 4}});
    EXPECT_EQ(window->grdFinData->document().text(3, 0), "[202609-202512]");
    const GridDocument& quotes = window->GrdQuote->document();
    EXPECT_NEAR(quotes.text(2, 1).section(' ', 0, 0).toDouble(), *quotes.number(1, 1) - *quotes.number(1, 2),
                1e-6);
}

// A share of two rupees has a fifth of what one of ten has.
TEST_F(Snapshot, OfTheWholeGroupForEachShare)
{
    const TfrmBackground* window = openSnapshot(6, "SNAPSHOT - CONS");
    ASSERT_TRUE(window);
    expectFigures(window, R"(
        SELECT SUM(Q.NPAMI - Q.PYADJ) / L.LATEQC * L.FV, L.DLYPRICE / (SUM(Q.NPAMI - Q.PYADJ) / L.LATEQC * L.FV),
               (B.RES + L.LATEQC) / L.LATEQC * L.FV
        FROM CONQUARTERLY Q JOIN LATESTEQC L ON L.CO_CODE = Q.CO_CODE
        JOIN CBS1 B ON B.CO_CODE = Q.CO_CODE AND B.YRC = 202603
        WHERE Q.CO_CODE = 6 AND Q.YRC BETWEEN 202512 AND 202609
        GROUP BY L.LATEQC, L.FV, L.DLYPRICE, B.RES)",
                  {{"EPS(TTM)", 2}, {"P/E(TTM)", 2}, {"Book Value", 4}});
    EXPECT_FALSE(openSnapshot(53, "SNAPSHOT - CONS")) << "it has no subsidiaries";
}

TEST_F(Snapshot, WithGapsThatStopNothing)
{
    const TfrmBackground* gaps = openSnapshot(53);
    ASSERT_TRUE(gaps);
    expectFigures(gaps, "SELECT SUM(STOHYL) FROM QUARTERLY WHERE CO_CODE = 53 AND YRC > 202509",
                  {{"Sales", 2}});
    EXPECT_EQ(gaps->grdFinData->document().text(3, 0), "[202609-]");
    EXPECT_EQ(figure(gaps, "EV/Sales"), "-") << "of three quarters it would be a wrong one";

    const TfrmBackground* fresh = openSnapshot(41);
    EXPECT_EQ(figure(fresh, "1 Year Return") + figure(fresh, "TSR"), "--");
    EXPECT_NE(figure(fresh, "Beta-Nifty"), "NA");
    const TfrmBackground* onNse = openSnapshot(77);
    EXPECT_EQ(onNse->GrdQuote->document().text(1, 1), "-");
    EXPECT_EQ(figure(onNse, "Market Capitalization"), "68.97");
    const TfrmBackground* unlisted = openSnapshot(35);
    EXPECT_EQ(figure(unlisted, "Enterprise Value"), "-") << "without a market value there is none";
    EXPECT_EQ(figure(unlisted, "Adj.NP"), "68.05");
}

// Changes events and prices: on a database of its own.
TEST(SnapshotWithLittleSaid, StillShowsIt)
{
    TestSession session;
    RoutingDesk desk;
    session->execute("UPDATE SEBI SET REMARK = NULL WHERE CO_CODE = 6 AND MARK IN (1, 2)");
    session->execute(
        "INSERT INTO SEBI (CO_CODE, SRDT, MARK, S_CODE, FROMDATE, NOTE) VALUES (6, '12/20/2026', 4, "
        "1, '12/28/2026', 'To consider a buy-back')");
    session->execute("DELETE FROM DLYPRICEBSE WHERE CO_CODE = 6");
    const auto show = [&desk](const char* screen) {
        const QString request = "COMPANY|GENERAL|%1|6|Company 6|GENERAL|%1";
        return dynamic_cast<TfrmBackground*>(desk.open(requestFrom(request.arg(screen))).window());
    };
    TfrmBackground* window = show("SNAPSHOT - CONS");
    ASSERT_TRUE(window);
    const GridDocument& events = window->grdevents->document();
    for (const char* event : {"Board Meetings", "Record Date", "Book Closure"})
        EXPECT_GT(events.findRow(QString(event), 1), 0) << event;

    const GridDocument& figures = window->grdFinData->document();
    EXPECT_NEAR(
        figures.number(1, figures.findRow(u"P/E", 0)).value_or(0),
        session
            ->selectValue("SELECT FIRST 1 P.\"CLOSE\" / (A.EPS1 / H.FACTOR) FROM DLYPRICENSE P JOIN CAG "
                          "A ON A.CO_CODE = P.CO_CODE AND A.YRC = 202603 JOIN HILOW H ON H.CO_CODE = "
                          "A.CO_CODE AND H.YRC = A.YRC WHERE P.CO_CODE = 6 AND P.\"DATE\" <= "
                          "'3/31/2026' ORDER BY P.\"DATE\" DESC")
            .toDouble(),
        0.0051);
}

// Results for December come weeks later.
TEST_F(Snapshot, EarningsOfFourQuartersAfterTheYearHasEnded)
{
    const QDate day = today();
    setToday(day.addDays(20));
    TfrmBackground* window = openSnapshot(6);
    window->findChild<QAbstractButton*>("CheckBox2")->click();
    const ChartDocument chart = window->DBChart1->document();
    setToday(day);
    ASSERT_EQ(chart.series.size(), 2u);
    EXPECT_EQ(chart.series[1].points.size(), 4u);
}

TEST_F(Snapshot, InDollarsAtTodaysRate)
{
    TfrmBackground* window = openSnapshot(6);
    ASSERT_TRUE(window);
    const GridDocument& quotes = window->GrdQuote->document();
    const double last = *quotes.number(1, 1);
    const QString yield = figure(window, "Dividend Yield-%");
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    EXPECT_NEAR(*quotes.number(1, 1), last / *dollars.rateFor(0), 0.0051);
    EXPECT_TRUE(quotes.text(2, 1).endsWith(" (-1.22%)")) << quotes.text(2, 1).toStdString();
    EXPECT_EQ(figure(window, "Dividend Yield-%"), yield);
    expectFigures(
        window,
        QString("SELECT STO * 10 / %1 FROM AG WHERE CO_CODE = 6 AND YRC = 202603").arg(*dollars.rateFor(0)),
        {{"Sales", 0}});
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: US$ in Mn.)"));
}

} // namespace
