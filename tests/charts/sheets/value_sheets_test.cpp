/*
 * Types into the discounted cash flow and the economic value added sheets and follows the figures
 * that depend on the input. The DCF sheet recalculates as cells change, while the EVA sheet waits
 * for go. Expected values are worked out by hand, by SQL on the accounts or from other cells of
 * the sheet. Missing accounts or prices have to show as NA or an empty cell.
 */
#include "charts/charts_fixture.h"

#include "charts/sheets/dcf_analysis.h"
#include "platform/text/format_number.h"

#include <QComboBox>
#include <QLineEdit>

class ValueSheets : public ChartScreens
{
protected:
    TQXAnalysis* openDcf(int company)
    {
        return open<TQXAnalysis>(ScreenTest::requestFor(company, "QX ANALYTICAL TOOL", "DCF ANALYSIS"));
    }
    static void type(GridWindow* window, int column, int row, const QString& text)
    {
        // The qualified name is needed: type() of this class hides the inherited one, which takes
        // a grid.
        ScreenTest::type(*window->ProfGrid1, column, row, text);
    }
};

TEST_F(ValueSheets, TheSharesValueFollowsWhatIsTyped)
{
    TQXAnalysis* window = openDcf(6);
    ASSERT_TRUE(window);
    GridDocument& sheet = window->document();
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: Rs. in Cr.)")) << "whatever the user's currency is";
    EXPECT_EQ(sheet.text(11, 1), ""); // no rates yet
    // Inputs that make round figures; the rest is the user's.
    for (const auto& [column, value] : {std::pair(1, 1.0), {2, .3}, {3, 500.0}, {4, 10.0}, {5, .5}, {6, .5}})
        sheet.setNumber(column, 2, value);
    type(window, 0, 6, "7");
    type(window, 1, 6, "5");
    type(window, 4, 6, "8");
    // 7 + 1.0 * 8 makes 15, and half of it is 7.50. The 2.45 below is 7 * (1 - .3) * .5. Their sum
    // of 9.95 is rounded to a whole 10, and it is the rounded rate that discounts the flows.
    EXPECT_EQ(sheet.text(11, 1), "7.50");
    EXPECT_EQ(sheet.text(11, 2), "2.45");
    EXPECT_EQ(sheet.text(11, 3), "10");
    EXPECT_EQ(sheet.text(11, 29), "");
    for (const auto& [column, flow] :
         {std::pair(1, "110"), {2, "121"}, {3, "-133.1"}, {4, "146.41"}, {5, "100"}})
        type(window, column, 27, flow);
    EXPECT_EQ(sheet.text(1, 29), "100.00");
    EXPECT_EQ(sheet.text(3, 29), "-100.00");
    // The flow after the fifth year goes on growing by the 5 of row 6: 100 * 1.05 / (.10 - .05).
    // It is discounted over six years, 2100 / 1.1^6 = 1185.40.
    EXPECT_EQ(sheet.text(6, 27), "2100.00");
    // 100 + 100 - 100 + 100 + 62.09 + 1185.40, without 500 of debt, for ten crore shares
    EXPECT_EQ(sheet.text(11, 29), "94.75");

    type(window, 0, 6, "7.5"); // 7.75 + 2.625 (2.63) are 10 per cent as well
    EXPECT_EQ(sheet.text(0, 6), "7.5");
    EXPECT_EQ(sheet.text(11, 1), "7.75");
    type(window, 0, 6, "9.5");
    // 8.75 + 3.325 is 12.075, so 12. The last flow falls to 105 / .07 = 1500, and all six
    // together, less the debt, give 509.7 for ten crore shares.
    EXPECT_EQ(sheet.text(11, 3), "12");
    EXPECT_EQ(sheet.text(11, 29), "50.97");

    sheet.setText(0, 6, ""); // without a rate there is no result, not the old one
    EXPECT_EQ(sheet.text(11, 29), "");
}

TEST_F(ValueSheets, BetaFollowsItsPeriodWhereverBothHaveMoved)
{
    TQXAnalysis* window = openDcf(6);
    GridDocument& sheet = window->document();
    const QString before = sheet.text(1, 2);
    // Beta moves from column 1, row 2 to column 2, row 3, and its period along with it. A sheet
    // that wrote to fixed places would fill the inserted column, which the last check expects
    // empty.
    sheet.insertRows(1);
    sheet.insertCols(1);
    ASSERT_TRUE(window->ProfGrid1->edit(0, 3));
    auto* periods = qobject_cast<QComboBox*>(window->ProfGrid1->findChild<QWidget*>("cellEditor"));
    ASSERT_TRUE(periods);
    periods->setCurrentText("3 YEAR");
    ASSERT_TRUE(window->ProfGrid1->takeEdit());
    EXPECT_TRUE(sheet.isNumber(2, 3));
    EXPECT_NE(sheet.text(2, 3), before);
    EXPECT_EQ(sheet.text(1, 3), "");
}

TEST_F(ValueSheets, HistoryOfTheCashFlow)
{
    const GridDocument& sheet = openDcf(53)->document();
    // Profit after tax at the year's own rate, plus depreciation and BPOFA, less the growth of
    // working capital. With PBIT 200, taxes 30, GP 150, DEPN 50 and no BPOFA, the rate is 30 / 100
    // and the flow 140 + 50; working capital growing from 60 to 80 leaves 170.
    const double expected =
        database()
            .selectValue(
                "SELECT F.PBIT * (1 - (A.TAX + A.FBTAX + A.DEFTAX) / (A.GP - A.DEPN)) + A.DEPN + C.BPOFA "
                "- (A.TOTCASSET - A.DTAXCA - A.TOTCLIAB - A.DTAXCL) + (B.TOTCASSET - B.DTAXCA - "
                "B.TOTCLIAB - B.DTAXCL) FROM AG A JOIN AG B ON B.CO_CODE = A.CO_CODE AND B.YRC = 202503 "
                "JOIN FINVIEW F ON F.CO_CODE = A.CO_CODE AND F.YRC = A.YRC JOIN CASHFLOW C ON C.CO_CODE = "
                "A.CO_CODE AND C.YRC = A.YRC WHERE A.CO_CODE = 53 AND A.YRC = 202603")
            .toDouble();
    EXPECT_EQ(sheet.text(1, 14), formatNumber(expected, u"0.00"));
    EXPECT_EQ(sheet.text(3, 9), "202403"); // there are no accounts for 2023
    // The flow needs the working capital of the year before, so the earliest year after a gap has
    // none.
    EXPECT_EQ(sheet.text(3, 12), "NA");
    EXPECT_EQ(sheet.text(3, 14), "NA");

    TQXAnalysis* unlisted = openDcf(35);
    ASSERT_TRUE(unlisted);
    EXPECT_EQ(unlisted->document().text(1, 2), "NA");
    type(unlisted, 0, 6, "7");
    type(unlisted, 1, 6, "5");
    type(unlisted, 4, 6, "8");
    // Without a beta there is no cost of equity, and so no rate even when everything else is typed
    // in.
    EXPECT_EQ(unlisted->document().text(11, 3), "");
}

TEST_F(ValueSheets, EconomicValueAddedFollowsItsAssumptions)
{
    auto* window = open<GridWindow>(requestFor(6, "EVA"));
    ASSERT_TRUE(window);
    const GridDocument& sheet = window->document();
    const double average = *sheet.number(1, 2), beta = *sheet.number(1, 8), cost = *sheet.number(1, 17);
    // What doesn't depend on the assumptions, taken before they change. For an average of 1000 and
    // a beta of 1.2 the charge is 1000 * (7 * 1.2 + 7.3) / 100 = 157; at 6.5 it is 149, and the
    // value rises by 8.
    const double before = *sheet.number(1, 20) - *sheet.number(1, 21) - cost;
    const auto value = [&](double expectation, double riskFree) {
        return formatNumber(before - average * (expectation * beta + riskFree) / 100, u"0.00");
    };
    EXPECT_EQ(sheet.text(1, 24), value(7, 7.3));
    const QString other = sheet.text(2, 24);

    auto* riskFree = qobject_cast<QLineEdit*>(window->pnlBottom->control("Edit1"));
    riskFree->setText("6.5");
    go(window);
    EXPECT_EQ(sheet.text(1, 24), value(7, 6.5));
    // The assumptions touch the first column alone; the years beside it stay as they were.
    EXPECT_EQ(sheet.text(2, 24), other);
    EXPECT_TRUE(window->hasOwnWork()) << "it never closes by itself";
    EXPECT_EQ(open<GridWindow>(requestFor(6, "EVA")), window);
    EXPECT_EQ(sheet.text(1, 24), value(7, 6.5)) << "as it was left";
    riskFree->setText("six");
    go(window);
    EXPECT_EQ(sheet.text(1, 24), value(7, 6.5));
    EXPECT_EQ(messages.texts(), QStringList("Both rates have to be numbers"));
    EXPECT_EQ(open<GridWindow>(requestFor(53, "EVA"))->document().text(3, 2), "NA"); // the year before lacks
}
