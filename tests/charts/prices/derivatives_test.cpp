#include "charts/charts_fixture.h"

#include "reports/window_money.h"

#include <QLineEdit>

using Derivatives = ChartScreens;

TEST_F(Derivatives, FiltersChooseTheContracts)
{
    auto* window = open<TfrmSharePrice>(requestFor(6, "DERIVATIVES"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const auto contracts = [](const QString& condition) {
        return database()
            .selectValue("SELECT COUNT(*) FROM DERIVATIVES WHERE CO_CODE = 6 AND " + condition)
            .toInteger();
    };
    EXPECT_EQ(grid.rowCount() - 1, contracts("INSTRUMENT = 'FUTSTK'"));
    EXPECT_EQ(grid.text(0, 1), "30/12/2026");
    EXPECT_EQ(grid.text(1, 1), "25/02/2027"); // the latest expiry first

    choose(window, "cmbins", "Option");
    choose(window, "cmbopt", "Call");
    choose(window, "cmbmth", "2027");
    go(window);
    EXPECT_EQ(grid.rowCount() - 1, contracts("\"OPTION\" = 'CA' AND EXPIRY_DT >= '2027-01-01'"));
    choose(window, "cmbmth", "2026");
    choose(window, "cmbyr", "12");
    const QString strike = grid.text(6, 1);
    auto* edit = qobject_cast<QLineEdit*>(window->pnlBottom->control("edtstr"));
    edit->setText(strike);
    go(window);
    EXPECT_EQ(grid.rowCount() - 1, contracts("\"OPTION\" = 'CA' AND EXPIRY_DT BETWEEN '2026-12-01' AND "
                                             "'2026-12-31' AND STRIKE_PR = " +
                                             strike));
    EXPECT_EQ(edit->text(), strike);
    const QString price = grid.text(5, 1);
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    EXPECT_EQ(grid.text(6, 1), strike) << "names the contract in any currency";
    EXPECT_NE(grid.text(5, 1), price);
    changeMoney(*window, MoneyView());

    const QString before = grid.dump();
    edit->setText("270 or so");
    go(window);
    edit->setText("1");
    go(window);
    EXPECT_EQ(messages.texts(), (QStringList{"The strike price has to be a number", "No Data Found"}));
    EXPECT_EQ(grid.dump(), before);
    EXPECT_EQ(edit->text(), strike);
}
