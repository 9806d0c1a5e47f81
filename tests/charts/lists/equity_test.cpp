#include "reports/window_money.h"
#include "reports/windows/frm_popup.h"
#include "support/expected_log.h"
#include "support/screen_test.h"

namespace {

class Equity : public ScreenTest
{
protected:
    GridWindow* open(int company, const QString& screen)
    {
        return ScreenTest::open(requestFor(company, "EQUITY", screen));
    }
    static QString valueOf(const GridDocument& grid, const QString& caption, int column)
    {
        return grid.text(column, grid.findRow(caption, 0));
    }
};

TEST_F(Equity, HistoryWithRatiosAndNotes)
{
    GridWindow* window = open(6, "EQUITY HISTORY");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->document().dump().section('\n', 1),
              "14/09/2023\t399.04\tSub-division of shares\t\t10 : 2\n"
              "18/07/2019\t399.04\tBonus issue\t\t1 : 1\tNotes\n"
              "30/09/2015\t199.52\tRights issue\t240.00\t1 : 5\tNotes\n"
              "31/03/2014\t166.27\tPaid-up capital\n");
    clickCell(window, 5, 1);
    EXPECT_FALSE(TFrmPopup::current());
    clickCell(window, 5, 3);
    ASSERT_TRUE(TFrmPopup::current());
    EXPECT_EQ(TFrmPopup::current()->text(),
              "Rights issue - 30/09/2015\nOne share of Rs 10 for every five held, at Rs 250.");

    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    EXPECT_NEAR(*window->document().number(3, 3), 240 / *dollars.rateFor(201509), 0.005);
    EXPECT_NEAR(*window->document().number(1, 3), 1995.2 / *dollars.rateFor(201509), 0.005);
}

TEST_F(Equity, BonusPeriodsMayBeYearsAlone)
{
    database().execute("INSERT INTO BONUS (CO_CODE, YRC, \"YEAR\", BV) VALUES (17, 201907, 2019, 100)");
    GridWindow* window = open(17, "BONUS HISTORY"); // the other one is of 2024
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.text(0, 1) + grid.text(0, 2), "20242019") << "newest first";
    const double value = *grid.number(2, 1);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    changeMoney(*window, dollars);
    EXPECT_NEAR(*grid.number(2, 1), value / *dollars.rateFor(202403), 0.01);
}

// Of company 53 two years have no accounts; of company 47 there are no prices.
TEST_F(Equity, DividendYield)
{
    const GridWindow* window = open(53, "DIVIDEND HISTORY");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    EXPECT_EQ(grid.rowCount(), 7);
    const TRecordSet year = database().select(
        "SELECT A.DIVR, L.MCAP FROM AG A JOIN HILOW L ON L.CO_CODE = A.CO_CODE AND L.YRC = A.YRC "
        "WHERE A.CO_CODE = 53 AND A.YRC = 202503");
    EXPECT_NEAR(*grid.number(3, grid.findRow(u"202503", 0)),
                year.FieldAsFloat(0) / year.FieldAsFloat(1) * 100, 0.01);
    EXPECT_EQ(open(47, "DIVIDEND HISTORY")->document().text(3, 1), "");
}

TEST_F(Equity, LatestFiguresOfBothExchanges)
{
    GridWindow* window = open(6, "LATEST EQUITY");
    ASSERT_TRUE(window);
    GridDocument& grid = window->document();
    EXPECT_EQ(grid.text(0, 0), "Latest Data As On 30/12/2026");
    const TRecordSet latest = database().select(
        "SELECT L.*, C.LATEPS AS GROUPEPS, (SELECT FIRST 1 NP FROM AG WHERE CO_CODE = 6 ORDER BY YRC DESC) "
        "AS NP "
        "FROM LATESTEQC L JOIN CONSLATESTEQC C ON C.CO_CODE = L.CO_CODE WHERE L.CO_CODE = 6");
    const auto number = [&](const char* column) { return latest.FieldByNameAsFloat(column); };
    const auto shown = [&](const char* caption, int column) {
        return grid.number(column, grid.findRow(QString(caption), 0)).value_or(0);
    };
    EXPECT_NEAR(shown("Net Profit of the Year", 1), number("NP"), 0.005);
    EXPECT_NEAR(shown("Earnings per Share, Consolidated (Rs.)", 1), number("GROUPEPS"), 0.005);
    EXPECT_NEAR(shown("Price", 1), number("DLYPRICE"), 0.005);
    EXPECT_NEAR(shown("Price", 2), number("NSEPRICE"), 0.005);
    EXPECT_NEAR(shown("Price / Earnings, Consolidated", 2), number("NSEPRICE") / number("GROUPEPS"), 0.005);

    const double ratio = shown("Price / Book Value", 1);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    EXPECT_NEAR(shown("Market Capitalisation", 2), number("NSEMCAP") * 10 / *dollars.rateFor(202612), 0.005);
    EXPECT_NEAR(shown("Face Value (US$)", 1), 2 / *dollars.rateFor(202612), 0.005);
    EXPECT_EQ(shown("Price / Book Value", 1), ratio);

    const GridDocument& onNse = open(77, "LATEST EQUITY")->document();
    EXPECT_EQ(valueOf(onNse, "Price", 1), "");
    EXPECT_EQ(valueOf(onNse, "Last Traded On", 2), "30/12/2026");
    EXPECT_EQ(open(35, "LATEST EQUITY")->document().text(0, 0), "Latest Data") << "unlisted";
}

TEST_F(Equity, LayoutWithoutItsColumnOpensNothing)
{
    const TestSession own; // whose layout is spoilt
    g_Connection->execute("UPDATE GENDISPFMT SET FIELDNAME = 'MISSING' WHERE SUBMODULE = 'LATEST EQUITY' AND "
                          "ROWCOLNO = 2");
    const ExpectedLog expected("LATEST EQUITY.*MISSING");
    EXPECT_FALSE(open(6, "LATEST EQUITY"));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

} // namespace
