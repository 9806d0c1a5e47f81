#include "company/snapshot/frm_background.h"
#include "platform/chart/chart_view.h"
#include "platform/grid/prof_grid.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "tree_screens.h"

#include <gtest/gtest.h>

namespace {

// Nobody traded the shares of one company on some days, and those of the other never on the BSE. Suppliers
// leave such days out, leave their prices empty, or write 0.
constexpr int Paused = 6, OnlyOnNse = 1004;
const QString Fixture[] = {
    "UPDATE DLYPRICEBSE SET $DAY WHERE CO_CODE = 6 AND $DAYS",
    "UPDATE DLYPRICENSE SET $DAY WHERE CO_CODE = 6 AND $DAYS",
    "UPDATE DLYPRICEBSE SET $DAY WHERE CO_CODE = 1004",
    "UPDATE DERIVATIVES SET \"OPEN\" = $, HIGH = $, LOW = $, \"CLOSE\" = $ WHERE CO_CODE = 6 AND \"TIMESTAMP\" = "
    "'12/29/2026'",
    "UPDATE LATESTEQC SET DLYPRICE = $, MCAP = $, HIGH52 = $, LOW52 = $, DLYPERAT = $ WHERE CO_CODE = 1004",
    "UPDATE HILOW SET \"CLOSE\" = $, MCAP = $, CLOSEPE = $ WHERE CO_CODE = 6 AND YRC IN (202603, 202609)",
    "UPDATE RATIOS SET PE = $, PBV = $, PCEPS = $, MCAPSALES = $, EVEBIDTA = $ WHERE CO_CODE = 6 AND YRC = "
    "202603",
    "UPDATE TTMRATIOS SET TTMPE = $, TTMPCE = $, TTMPBV = $, TTMEVPBIDT = $, TTMMCAPSTO = $ WHERE "
    "CO_CODE = 6 AND YRC = 202603",
    "UPDATE FINVIEW SET MCAP = $ WHERE CO_CODE = 6 AND YRC = 202603"};

const QString NoDay;

void leaveOutPrices(TFIBXConnection& database, const QString& price)
{
    for (QString sql : Fixture) {
        if (price == NoDay)
            sql.replace(QRegularExpression("^UPDATE (\\w+) SET \\$DAY"), "DELETE FROM \\1");
        sql.replace(
            "$DAYS",
            "\"DATE\" IN ('12/30/2026', '12/24/2026', '11/30/2026', '9/30/2026', '3/31/2026', '12/30/2025')");
        sql.replace("$DAY", "\"OPEN\" = $, HIGH = $, LOW = $, \"CLOSE\" = $, \"RETURN\" = $, DMCAP = $, "
                            "VOLUME = 0, TRADES = 0, NET_TURNOV = 0");
        database.execute(sql.replace('$', price == NoDay ? "NULL" : price));
    }
}

const QRegularExpression
    ListedDay("^\\W*(30/12/2026|24/12/2026|30/11/2026|30/09/2026|31/03/2026|30/12/2025|$)");

// Line by line what each screen shows of the two, but for the days themselves.
QMap<QString, QStringList> allScreens(const QString& price)
{
    TestSession session;
    leaveOutPrices(session.connection(), price);
    RoutingDesk desk;
    QMap<QString, QStringList> screens;
    for (const ScreenRequest& request : screensOfTree(desk)) {
        for (const int company : {Paused, OnlyOnNse}) {
            const QString code = QString::number(company);
            const FakeMessages messages;
            const std::unique_ptr<ReportWindow> window(
                openFor(entryFor(request, {"COMPANY", code, "Company " + code}), request, desk).window());
            QStringList& shown =
                screens[request.module + " > " + request.hParent + " > " + request.hChild + " of " + code];
            shown = window ? textOf(*window).split('\n') : QStringList();
            shown.removeIf([](const QString& line) { return line.contains(ListedDay); });
            for (const ChartView* chart : window ? window->findChildren<ChartView*>() : QList<ChartView*>()) {
                for (const ChartSeries& series : chart->document().series) {
                    for (const ChartPoint& point : series.points)
                        shown << QString("%1 %2 %3").arg(series.name).arg(point.x).arg(point.y);
                }
            }
        }
    }
    return screens;
}

} // namespace

TEST(Screens, TakeAPriceOf0ForNone)
{
    const QMap<QString, QStringList> empty = allScreens("NULL");
    EXPECT_GT(empty.size(), 300);
    for (const QString& price : {QString("0"), NoDay}) {
        const QMap<QString, QStringList> others = allScreens(price);
        for (auto screen = empty.begin(); screen != empty.end(); ++screen) {
            const QStringList& other = others[screen.key()];
            const auto [line, otherLine] =
                std::mismatch(screen->begin(), screen->end(), other.begin(), other.end());
            EXPECT_TRUE(line == screen->end() && otherLine == other.end())
                << screen.key().toStdString() << ":\n"
                << other.value(otherLine - other.begin()).toStdString() << "\ninstead of\n"
                << screen->value(line - screen->begin()).toStdString();
        }
    }
}

TEST(Screens, FindThePriceOnTheDayAndTheExchangeThatHaveOne)
{
    TestSession session;
    leaveOutPrices(session.connection(), "0");
    RoutingDesk desk;
    const auto snapshot = [&desk](int company) {
        const QString request = "COMPANY|GENERAL|SNAPSHOT|%1|Company %1|GENERAL|SNAPSHOT";
        return dynamic_cast<TfrmBackground*>(desk.open(requestFrom(request.arg(company))).window());
    };
    const TfrmBackground* paused = snapshot(Paused);
    ASSERT_TRUE(paused);
    EXPECT_EQ(paused->GrdQuote->document().text(1, 6), "29/12/2026");
    EXPECT_TRUE(paused->DBChart1->document().subtitle.contains("271.25 on 29/12/2026"));

    const GridDocument& figures = snapshot(OnlyOnNse)->grdFinData->document();
    const TRecordSet expected = session->select(
        "SELECT NSEMCAP, NSEPRICE / LATEPS, NSEPRICE / LATBV FROM LATESTEQC WHERE CO_CODE = ?", {OnlyOnNse});
    int field = 0;
    for (const auto& [caption, column] :
         {std::pair("Market Capitalization", 4), std::pair("P/E(TTM)", 2), std::pair("P/BV", 4)}) {
        const int row = figures.findRow(QString(caption), column);
        EXPECT_NEAR(figures.number(column + 1, row).value_or(0), expected.FieldAsFloat(field++), 0.0051)
            << caption;
    }
}
