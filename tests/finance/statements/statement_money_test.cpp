/*
 * Checks that statements keep their figures right when the currency changes. A window's text is
 * compared before and after conversions, after a new reading by go(), and with the text of a plain
 * rupee window. For changes between years, the differences are worked out from a second window
 * that shows the actual figures in the same currency.
 */
#include "finance/finance_fixture.h"

#include "reports/window_money.h"
#include "support/fakes.h"

namespace {

using StatementMoney = FinanceScreens;

TEST_F(StatementMoney, AWindowKeepsTheCurrencyGivenLast)
{
    const FakeMessages messages;
    const QString rupees = open(6, "BALANCE SHEET")->document().dump();
    qDeleteAll(desk.windows());

    ScreenRequest request = requestFor(6, "BALANCE SHEET");
    request.currency = "S1";
    request.unit = "Mn.";
    TFrmBsPL* window = open(request);
    const QString dollars = window->document().dump();
    changeMoney(*window, loadMoneyView(database(), "S2", "Cr."));
    const QString euros = window->document().dump();
    EXPECT_NE(euros, dollars);
    go(window);
    EXPECT_EQ(window->document().dump(), euros)
        << "read anew or converted in place, the figures are the same";
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: EUR in Cr.)"));

    click(window, "Share Capital");
    const QString opened = window->document().dump();
    // Goes to dollars and back while a row is open, so its sub-items must be converted as well and
    // come back unchanged.
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    changeMoney(*window, loadMoneyView(database(), "S2", "Cr."));
    EXPECT_EQ(window->document().dump(), opened);
    click(window, "Share Capital");
    changeMoney(*window, MoneyView());
    EXPECT_EQ(window->document().dump(), rupees);
}

TEST_F(StatementMoney, RupeesStandInForACurrencyThatIsNoMore)
{
    const FakeMessages messages;
    const QString rupees = open(6, "BALANCE SHEET")->document().dump();
    qDeleteAll(desk.windows());
    // No currency has this code, so the window must open in rupees instead of failing.
    g_CurrCode = "99";
    EXPECT_EQ(open(6, "BALANCE SHEET")->document().dump(), rupees);
}

// Each year is converted before the difference is taken. For example, 800 at a rate of 80 and 500
// at 100 give 10 - 5 = 5, whereas converting the difference of 300 at 80 would give 3.75.
TEST_F(StatementMoney, ChangesInMoneyAreThoseOfTheFiguresShown)
{
    const FakeMessages messages;
    ScreenRequest request = requestFor(6, "PROFIT AND LOSS");
    request.currency = "S1";
    request.unit = "Mn.";
    const GridDocument actual = open(request)->document();
    request.options = {{"view", "Y - o - Y (Actual)"}};
    TFrmBsPL* window = open(request);
    const auto expectChanges = [window, &actual] {
        for (const QString caption : {"Gross Sales", "Tax"}) {
            const int row = window->document().findRow(caption, 0), shown = actual.findRow(caption, 0);
            // Stops at the fourth column, as the fifth has no earlier year beside it in actual.
            // The tolerance leaves room for rounding.
            for (int col = 1; col < 5; ++col) {
                EXPECT_NEAR(*window->document().number(col, row),
                            *actual.number(col, shown) - *actual.number(col + 1, shown), 0.011)
                    << caption.toStdString() << " " << col;
            }
        }
    };
    expectChanges();
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: US$ in Mn.)"));
    EXPECT_EQ(window->document().text(0, 0), "US$ in Mn.");
    go(window);
    expectChanges();
}

} // namespace
