/*
 * Opens the share price tools and the beta analysis and holds their grids against figures worked
 * out a second way: by SQL on the price tables, by ShareRisk or by CalcBeta. A window keeps one
 * document, so a test that changes the controls presses go and then reads the same grid again. The
 * betas are checked over the year from 30 December 2025 to 30 December 2026.
 */
#include "charts/charts_fixture.h"

#include "core/prices/risk.h"
#include "platform/text/format_number.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QRadioButton>

using RiskScreens = ChartScreens;

// The figures of a day are those of the year before it, on the days on which share and index were traded.
TEST_F(RiskScreens, ToolsShowTheYearUpToEachDay)
{
    auto* window = open<TfrmSharePrice>(requestFor(6, "SHARE PRICE TOOLS"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.dump().section('\n', 0, 0), "Date\tStandard Deviation\tBeta");
    EXPECT_EQ(grid.text(0, 1), "30/12/2026");
    // The 31st of December 2025 is the base: its own return doesn't count.
    const double deviation =
        database()
            .selectValue("SELECT STDDEV_SAMP(ROUND(\"RETURN\", 4)) FROM DLYPRICEBSE WHERE "
                         "CO_CODE = 6 AND \"DATE\" > '2025-12-31'")
            .toDouble();
    EXPECT_EQ(grid.text(1, 1), formatNumber(deviation, u"0.0000"));
    const DateRange year{{2025, 12, 30}, {2026, 12, 30}};
    const ShareRisk risk(readDays(Exchange::Bse, 6, year), readDays(Exchange::Bse, SensexCode, year));
    EXPECT_EQ(grid.text(2, 1), riskText(risk.beta(year, Variance::Sample)));
    // The default variance has to give another text here; were both alike, the line above couldn't
    // tell which of them the screen uses.
    EXPECT_NE(grid.text(2, 1), riskText(risk.beta(year)));

    choose(window, "cmbAdjustment", "NSE");
    choose(window, "cmbPeriod", "Monthly");
    EXPECT_EQ(window->cmbAdjustment->currentText(), "BSE");
    window->DateTimePickerFrom->setDate({2026, 7, 1});
    go(window);
    // The heading and the six months from July to December. Months start with the earliest,
    // whereas by day the latest came first; December in row 6 therefore repeats the deviation that
    // stood in row 1.
    EXPECT_EQ(grid.rowCount(), 7);
    EXPECT_EQ(grid.text(0, 1), "31/07/2026");
    EXPECT_EQ(grid.text(1, 6), formatNumber(deviation, u"0.0000"));
}

TEST_F(RiskScreens, NewcomersCountFromTheirFirstDay)
{
    auto* window = open<TfrmSharePrice>(requestFor(41, "SHARE PRICE TOOLS"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_TRUE(grid.isNumber(1, 1) && grid.isNumber(2, 1));
    const int first = grid.findRow(u"30/11/2026", 0);
    ASSERT_GT(first, 0);
    EXPECT_EQ(open<TfrmSharePrice>(requestFor(35, "SHARE PRICE TOOLS")), nullptr);
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(RiskScreens, BetaAgainstIndicesAndAMixture)
{
    auto* window = open<Tfrmbeta>(requestFor(6, "BETA ANALYSIS"));
    ASSERT_TRUE(window);
    const DateRange year{{2025, 12, 30}, {2026, 12, 30}};
    EXPECT_EQ(window->document().dump(), "Company Name\tSENSEX\nCompany 6\t" +
                                             riskText(CalcBeta(Exchange::Bse, SensexCode, 6, year)) + "\n");

    press<QCheckBox>(window, "ChkUD");
    // Gives the latest message, or an empty string while there is none. After an accepted mixture
    // the refusal before it may still be the latest, so the result counts only where a refusal is
    // expected.
    const auto weigh = [&](const char* sensex, const char* nifty) {
        window->findChild<QLineEdit*>("txtSensex")->setText(sensex);
        window->findChild<QLineEdit*>("txtNifty")->setText(nifty);
        go(window);
        return messages.texts().value(messages.texts().size() - 1);
    };
    const QString before = window->document().dump();
    EXPECT_EQ(weigh("50", "40"), "The Sum Of Combined User Defined Indexes Has to be 100 !");
    EXPECT_EQ(weigh("100", ""), "The value should be less than 100 !");
    EXPECT_EQ(weigh("sixty", "40"), "The weights of Sensex and Nifty have to be numbers !");
    EXPECT_EQ(window->document().dump(), before);

    weigh("60", "40");
    // Closes are taken as a percentage of the close before: 101 for a rise of 1%. Mixed by .6 and
    // .4, 101 and 102 give 101.4, and the constant 100 in it changes neither covariance nor
    // variance. The inner joins keep the days on which all three have a price; the first drops
    // out, as LAG finds nothing before it.
    const double mixed =
        database()
            .selectValue(
                "SELECT COVAR_POP(S, .6 * X + .4 * N) / VAR_POP(.6 * X + .4 * N) FROM (SELECT "
                "S.\"CLOSE\" / LAG(S.\"CLOSE\") OVER (ORDER BY S.\"DATE\") * 100 AS S, "
                "X.\"CLOSE\" / LAG(X.\"CLOSE\") OVER (ORDER BY S.\"DATE\") * 100 AS X, "
                "N.\"CLOSE\" / LAG(N.\"CLOSE\") OVER (ORDER BY S.\"DATE\") * 100 AS N "
                "FROM DLYPRICEBSE S JOIN DLYPRICEBSE X ON X.CO_CODE = 20558 AND X.\"DATE\" = S.\"DATE\" "
                "JOIN DLYPRICENSE N ON N.CO_CODE = 20559 AND N.\"DATE\" = S.\"DATE\" "
                "WHERE S.CO_CODE = 6 AND S.\"DATE\" BETWEEN '2025-12-30' AND '2026-12-30') WHERE S IS NOT "
                "NULL")
            .toDouble();
    EXPECT_EQ(window->document().text(1, 0), "USER DEFINED");
    EXPECT_NEAR(window->document().number(1, 1).value_or(0), mixed, 2e-3);
    EXPECT_EQ(window->document().text(2, 0), "SENSEX");
}
