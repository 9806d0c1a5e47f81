#include "finance/finance_fixture.h"

#include "reports/window_money.h"
#include "support/expected_log.h"

namespace {

class InvestmentScreen : public FinanceScreens
{
protected:
    TFrmBsPL* open(int company) { return FinanceScreens::open(company, "INVESTMENTS"); }
    static void show(TFrmBsPL* window, const QString& section)
    {
        choose(window, "CmbDetail", section);
        go(window);
    }
};

// A price is one of today, in every row and in any currency. Shares held before a bonus have become more.
TEST_F(InvestmentScreen, QuotedSharesAtTheirCostAndAtTodaysPrice)
{
    TFrmBsPL* window = open(6);
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->caption().endsWith("INVESTMENTS - Equity-Quoted >> Company 6"));
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.dump().section('\n', 0, 0), "Investment Company Name\tYear\tNumber of Shares\tCost of "
                                               "Investment\tPrice Date\tPrice (US$)\tMarket Value");

    const TRecordSet held = database().select(
        "SELECT N_SH_HLD, VAL_F_INV, DLYPRICE FROM QUOTED Q JOIN LATESTEQC L ON L.CO_CODE = INVCO_CODE "
        "WHERE Q.CO_CODE = 6 AND INVCO_CODE = 17 AND Q.YRC = 202403");
    const int row = grid.findRow(u"D'Silva & Marlowe Chemicals Ltd", 0, 7);
    ASSERT_EQ(grid.text(2, row), "202403");
    const double price = held.FieldAsFloat(2) / *dollars.rateFor(0);
    EXPECT_NEAR(*grid.number(4, row), held.FieldAsFloat(1) / *dollars.rateFor(202403) * 10, 0.005);
    EXPECT_NEAR(*grid.number(6, row), price, 0.005);
    EXPECT_NEAR(*grid.number(7, row), price * held.FieldAsFloat(0) * 1.5 / 1e6, 0.005) << "one for two held";

    const int total = grid.rowCount() - 1;
    const double cost =
        database()
            .selectValue("SELECT SUM(VAL_F_INV) FROM QUOTED WHERE CO_CODE = 6 AND YRC = 202603")
            .toDouble();
    EXPECT_EQ(grid.text(0, total), "Total 202603");
    EXPECT_NEAR(*grid.number(4, total), cost / *dollars.rateFor(202603) * 10, 0.005);
}

TEST_F(InvestmentScreen, SectionsAreChosenInTheOptionBar)
{
    TFrmBsPL* window = open(6);
    ASSERT_TRUE(window);
    EXPECT_EQ(window->list("CmbDetail")->texts(),
              QStringList({"Debentures", "Equity-Quoted", "Equity-Unquoted", "Government Securities",
                           "Units-Quoted", "Units-UnQuoted"}));
    const std::pair<const char*, const char*> firstCells[] = {
        {"Units-Quoted", "Arunodaya Gold Fund"},
        {"Units-UnQuoted", "Navnidhi Overnight Fund - Growth"},
        {"Equity-Unquoted", "Indravanta Components Ltd"},
        {"Government Securities", "6.54% Government of India 2032"},
    };
    for (const auto& [section, first] : firstCells) {
        show(window, section);
        EXPECT_EQ(window->document().text(0, 1), first);
        EXPECT_TRUE(window->windowTitle().contains(QString("INVESTMENTS - ") + section + " - Company 6"));
    }
    const double cost =
        database()
            .selectValue("SELECT SUM(VAL_F_INV) FROM GOVTSEC WHERE CO_CODE = 6 AND YRC = 202603")
            .toDouble();
    EXPECT_EQ(window->document().dump().section('\n', 3), QString("Total\t\t%1\n").arg(cost, 0, 'f', 2))
        << "the latest year alone";
    EXPECT_EQ(open(6), window);
    EXPECT_EQ(window->choice("CmbDetail"), "Government Securities") << "the node shows it again";
}

TEST_F(InvestmentScreen, WhereAllOrSomeIsMissing)
{
    EXPECT_FALSE(open(29));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));

    g_Connection->execute("DELETE FROM QUOTED WHERE CO_CODE = 53");
    g_Connection->execute("DELETE FROM QUOTEDUNITS WHERE CO_CODE = 53");
    g_Connection->execute("UPDATE GENDISPFMT SET FIELDFROM = 'BONDS' WHERE SCREENERNODE = 'Debentures'");
    TFrmBsPL* window = open(53);
    ASSERT_TRUE(window) << "other sections have something";
    const QString empty = window->document().dump();
    EXPECT_TRUE(empty.endsWith("Market Value\nTotal\t\t\t0.00\t\t\t0.00\n"));

    show(window, "Units-Quoted");
    EXPECT_EQ(messages.texts(), QStringList({"No Data Found", "No Data Found"}));
    const ExpectedLog log("handler failed: The database has no table BONDS");
    show(window, "Debentures");
    EXPECT_EQ(messages.texts().last(), "The database has no table BONDS");
    EXPECT_EQ(window->document().dump(), empty);
    EXPECT_EQ(window->choice("CmbDetail"), "Equity-Quoted");
}

} // namespace
