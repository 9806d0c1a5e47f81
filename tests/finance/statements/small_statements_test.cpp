/*
 * Checks two short statements, the abstract of a balance sheet and the ratios of banks, by writing
 * known values or nulls into their tables and looking for the resulting lines in the window's
 * text.
 */
#include "finance/finance_fixture.h"

namespace {

// Statements of a few rows, without an option bar.
class SmallStatements : public FinanceScreens
{
protected:
    static constexpr const char* BankRatios = "RBI / NHB  (BANKS)";

    QString dump(const ScreenRequest& request)
    {
        // A screen that opens no window gives an empty text, which the test for banks relies on.
        // The indent of the rows is cut so that expected lines can start with the caption.
        GridWindow* window = ScreenTest::open(request);
        return window ? window->document().dump().replace("\n      ", "\n") : QString();
    }
};

TEST_F(SmallStatements, AbstractOfTheLatestYear)
{
    g_Connection->execute("UPDATE ABSTRACT SET REGNO = '007-B', PAIDCAP = NULL, TURNOVER = 1234.5 "
                          "WHERE CO_CODE = 6 AND YRC = 202603");
    const QString abstract = dump(requestFor(6, "BALANCE SHEET ABSTRACT"));
    EXPECT_TRUE(abstract.startsWith("Rs. in Cr.\t202603\n")) << abstract.toStdString();
    for (const char* row : {"Registration Number\t007-B", "Paid-up Capital\t0.00", "Turnover\t1234.50"})
        EXPECT_TRUE(abstract.contains(row)) << row;
    // A missing number reads as a dash, while the missing capital above reads 0.00.
    g_Connection->execute("UPDATE ABSTRACT SET REGNO = NULL");
    EXPECT_TRUE(dump(requestFor(6, "BALANCE SHEET ABSTRACT")).contains("Registration Number\t - \n"));
}

TEST_F(SmallStatements, RatiosOfBanksAlone)
{
    g_Session.setFinanceYears(2);
    g_FinSortOrder = "Asc";
    g_Connection->execute("UPDATE BANKKEY SET NETNPA = NULL, CDRATIO = 80.5 WHERE YRC = 202503");
    const QString ratios = dump(ScreenTest::requestFor(11, "RATIOS", BankRatios));
    EXPECT_TRUE(ratios.startsWith("\t202503\t202603\n")) << ratios.toStdString();
    EXPECT_TRUE(ratios.contains("Net NPA to Net Advances (%)\t0.00\t"));
    EXPECT_TRUE(ratios.contains("Credit Deposit Ratio (%)\t80.50\t"));

    // Company 6 now has a record too, so the refusal must come from its not being a bank.
    g_Connection->execute("INSERT INTO BANKKEY (CO_CODE, YRC) VALUES (6, 202603)");
    EXPECT_EQ(dump(ScreenTest::requestFor(6, "RATIOS", BankRatios)), "");
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

} // namespace
