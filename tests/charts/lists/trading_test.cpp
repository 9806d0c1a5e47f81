#include "charts/charts_fixture.h"

#include "platform/text/format_number.h"
#include "reports/window_money.h"
#include "support/expected_log.h"

namespace {

class Trading : public ChartScreens
{
protected:
    GridWindow* openAverages(int company, const QString& screen)
    {
        return ScreenTest::open(ScreenTest::requestFor(company, "AVERAGES", screen));
    }
    static QString average(const QString& table, const char* column, const char* pattern)
    {
        return formatNumber(
            database()
                .selectValue("SELECT " + QString(column) + " FROM " + table + " WHERE CO_CODE = 6")
                .toDouble(),
            QString(pattern));
    }
};

// The columns of each table are named after rules of their own.
TEST_F(Trading, SummariesOfTheCompanysExchangeOrTheOther)
{
    GridWindow* volume = openAverages(6, "VOLUME");
    ASSERT_TRUE(volume);
    EXPECT_EQ(volume->document().text(2, 6), average("AVGVOL", "YBAVGMVOL", "0"));
    EXPECT_EQ(volume->document().text(3, 1), average("AVGVOL", "WBNODAYS", "0"));
    choose(volume, "cmbAdjustment", "NSE");
    press<QPushButton>(volume, "BtnGo2");
    EXPECT_EQ(volume->document().text(2, 6), average("AVGVOL", "YNAVGMVOL", "0"));
    EXPECT_EQ(volume->caption().trimmed(), "AVERAGES  >>  VOLUME >> NSE >> Company 6 as on (30/12/2026)");
    EXPECT_EQ(desk.windows().size(), 1);

    GridWindow* capital = openAverages(6, "MCAP");
    EXPECT_EQ(capital->document().text(2, 5), average("AVGCLSMCP", "HAVGMCAP", "0.00"));
    EXPECT_EQ(openAverages(6, "NO OF TRADES")->document().text(1, 3), average("AVGTRDTVR", "MSUMTRD", "0"));

    const GridWindow* onNse = openAverages(77, "CLOSE PRICE");
    EXPECT_EQ(onNse->pnlBottom->get<ListCombo>("cmbAdjustment")->currentText(), "NSE");
}

TEST_F(Trading, DealsBetweenTwoDates)
{
    GridWindow* window = open(requestFor(6, "BULK DEALS"));
    ASSERT_TRUE(window);
    EXPECT_EQ(window->pnlBottom->shownControls(),
              QStringList({"cmbAdjustment", "lblFromYear", "DateTimePickerFrom", "lblToYear",
                           "DateTimePickerTo", "BtnGo"}));
    const GridDocument& grid = window->document();
    const int deals = grid.rowCount() - 1;
    const QDate second = QDate::fromString(grid.text(0, 2), "dd/MM/yyyy");
    const double price = *grid.number(4, 2);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    changeMoney(*window, dollars);
    dynamic_cast<TfrmSharePrice*>(window)->DateTimePickerFrom->setDate(second);
    go(window);
    EXPECT_EQ(grid.rowCount() - 1, deals - 1);
    EXPECT_NEAR(*grid.number(4, 1), price / *dollars.rateFor(second.year() * 100 + second.month()), 0.005);
    EXPECT_EQ(grid.text(4, 0), "Price (US$)");
}

TEST_F(Trading, DeliveriesNewestFirstOnTheExchangeThatHasThem)
{
    const GridWindow* window = open(requestFor(77, "DELIVERABLE VOLUME"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    EXPECT_EQ(grid.text(0, 1) + grid.text(0, 2), "30/12/202629/12/2026");
    EXPECT_NEAR(*grid.number(3, 1), *grid.number(2, 1) / *grid.number(1, 1) * 100, 0.005);
    EXPECT_FALSE(open(requestFor(35, "BULK DEALS"))) << "unlisted";
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(Trading, LayoutWithoutItsTableOpensNothing)
{
    const TestSession own; // whose layout is spoilt
    g_Connection->execute("UPDATE BSE_BULK_DISP_FMT SET FIELDFROM = 'AG; DROP'");
    const ExpectedLog expected("BULK DEALS.*DROP");
    EXPECT_FALSE(open(requestFor(6, "BULK DEALS")));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

} // namespace
