/*
 * Follows one balance sheet window through dollars, euros and rupees, and compares its whole text
 * at each stop. Going back to a currency must give the same text as before, whether the figures
 * were converted in place or read again by go().
 */
#include "finance_fixture.h"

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
    changeMoney(*window, loadMoneyView(database()->connection(), "S2", "Cr."));
    const QString euros = window->document().dump();
    EXPECT_NE(euros, dollars);
    go(window);
    EXPECT_EQ(window->document().dump(), euros)
        << "read anew or converted in place, the figures are the same";
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: EUR in Cr.)"));

    click(window, "Share Capital");
    const QString opened = window->document().dump();
    // Two changes in a row with the same end: a conversion that started from rounded dollars could
    // miss the euros held in opened.
    changeMoney(*window, loadMoneyView(database()->connection(), "S1", "Mn."));
    changeMoney(*window, loadMoneyView(database()->connection(), "S2", "Cr."));
    EXPECT_EQ(window->document().dump(), opened);
    click(window, "Share Capital");
    changeMoney(*window, MoneyView());
    EXPECT_EQ(window->document().dump(), rupees);
}

} // namespace
