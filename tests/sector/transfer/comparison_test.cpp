/*
 * Checks companies set side by side, and one company's benchmark, against percentages that SQL
 * computes from AG and PL2. compare opens a window for a node and a list of codes, and part gives
 * the text expected in one cell. Tests that change rows put them back in their last statement, so
 * the checks use EXPECT, which lets a test run on to that point after a failure.
 */
#include "sector/transfer/transfer_fixture.h"
#include "support/expected_log.h"

namespace {

class Comparison : public TransferScreens
{
protected:
    GridWindow* compare(const QString& node, const QStringList& companies)
    {
        ScreenRequest request;
        request.package = "7";
        request.module = "PRODUCT";
        request.hChild = request.dChild = node;
        request.codes = companies;
        // Names are built from the codes, so the headings can be foretold: code 6 gives Company 6.
        for (const QString& code : companies)
            request.names << "Company " + code;
        return open(request);
    }
    // The share of expression in base, as a percentage rounded by the server: 1 of 3 gives 33.33.
    // Both are pasted in as SQL and need their brackets, since a sum would otherwise be divided by
    // its first term alone.
    static QString part(const QString& expression, const QString& base, int company, int period)
    {
        const TRecordSet value =
            database().select("SELECT CAST((" + expression + ") * 100 / (" + base +
                                  ") AS NUMERIC(18, 2)) FROM AG JOIN PL2 ON PL2.CO_CODE = AG.CO_CODE AND "
                                  "PL2.YRC = AG.YRC WHERE AG.CO_CODE = ? AND AG.YRC = ?",
                              {company, period});
        // Puts back the zeros that a number loses, so 12.5 reads 12.50.
        return QString::number(value.FieldAsFloat(0), 'f', 2);
    }
};

// What the shares of the COST node are taken of. PL2.VRS is the reason why part joins PL2.
const char* const Costs = "AG.EXD + AG.RMC + AG.OMFGEXP + AG.PFC + AG.EMC - PL2.VRS - AG.STOCK_ADJ";

TEST_F(Comparison, EachFigureStandsBelowItsOwnCompanyAndYear)
{
    // Books that end in March 2020, March 2026 and December 2025.
    const QStringList companies = {"89", "6", "83"};
    // The codes are given as 89, 6, 83, but the columns run from the latest period back: 202603,
    // 202512, 202003.
    GridWindow* costs = compare("COST", companies);
    EXPECT_EQ(costs->document().text(1, 0) + costs->document().text(1, 1), "Company 6Mar 2026");
    EXPECT_EQ(rowOf(costs, "Raw materials"),
              QStringList({"Raw materials", part("AG.RMC", Costs, 6, 202603),
                           part("AG.RMC", Costs, 83, 202512), part("AG.RMC", Costs, 89, 202003)}));
    EXPECT_EQ(rowOf(compare("SALES", companies), "Raw materials").value(2),
              part("AG.RMC", "AG.STO", 83, 202512));

    GridWindow* sheet = compare("BALANCE SHEET", companies);
    EXPECT_EQ(sheet->document().text(3, 0) + sheet->document().text(3, 1), "Company 89202003");
    // Compared as numbers, so the way the window writes them doesn't matter.
    EXPECT_EQ(
        rowOf(sheet, "Net Block").value(2).toDouble(),
        database()
            .selectValue("SELECT CAST(GBL - ACCDEPN - IMPARBS + LSETADJ AS NUMERIC(18, 2)) FROM AG WHERE "
                         "CO_CODE = 83 AND YRC = 202512")
            .toDouble());
    EXPECT_EQ(compare("PROFIT AND LOSS", companies)->document().text(2, 1), "202512 (12)");
}

TEST_F(Comparison, WithoutAccountsThereIsNothingToCompare)
{
    const QStringList indices = {"20558", "20559"};
    EXPECT_EQ(compare("COST", indices)->document().colCount(), 1); // the rows alone
    for (const char* node : {"SALES", "BALANCE SHEET"})
        EXPECT_EQ(compare(node, indices), nullptr) << node;
    EXPECT_EQ(compare("BALANCE SHEET", {}), nullptr);
    // Two from the loop and one for the empty list; COST opens a window and gives none.
    EXPECT_EQ(messages.texts(), QStringList(3, "No data Found"));
}

TEST_F(Comparison, AFigureThatTheServerRefusesCostsNoOther)
{
    // The formula is stored as text and divides by zero for company 6, but by 71 - 6 = 65 for
    // company 71.
    database().execute("INSERT INTO FINSTAT (SRNO, DESCRIPTION, DETAILS) VALUES (90, 'Per employee', 'AG.STO "
                       "/ (AG.CO_CODE - 6)')");
    const ExpectedLog log("divide by zero");
    GridWindow* costs = compare("COST", {"6", "71"});
    EXPECT_EQ(rowOf(costs, "Per employee"),
              QStringList({"Per employee", "", part("AG.STO / 65", Costs, 71, 202603)}));
    // The other rows of company 6 keep their figures, though one of its formulas failed.
    EXPECT_EQ(rowOf(costs, "Raw materials").value(1), part("AG.RMC", Costs, 6, 202603));
    database().execute("DELETE FROM FINSTAT WHERE SRNO = 90");
}

TEST_F(Comparison, SalesThatWereNotPublishedHaveNoParts)
{
    const QString sales =
        database().selectValue("SELECT STO FROM AG WHERE CO_CODE = 71 AND YRC = 202603").toString();
    database().execute("UPDATE AG SET STO = NULL WHERE CO_CODE = 71 AND YRC = 202603");
    // A share of unknown sales is left empty and isn't shown as zero.
    EXPECT_EQ(rowOf(compare("SALES", {"71"}), "Raw materials").value(1), "");
    follow(benchmarkOf("71", "Vishvakarya"));
    EXPECT_EQ(rowOf(front(), "Raw materials").value(1), "");
    database().execute("UPDATE AG SET STO = ? WHERE CO_CODE = 71 AND YRC = 202603", {sales});
}

TEST_F(Comparison, ABenchmarkIsOfTheLatestCompleteYear)
{
    // Takes the PL2 row away from its AG row, so 202503 becomes the latest year found in both
    // tables.
    database().execute("UPDATE PL2 SET YRC = 190003 WHERE CO_CODE = 71 AND YRC = 202603");
    follow(benchmarkOf("71", "Vishvakarya"));
    EXPECT_EQ(front()->document().text(1, 0), "Mar 2025");
    EXPECT_EQ(rowOf(front(), "Raw materials").value(1), part("AG.RMC", "AG.STO", 71, 202503));
    EXPECT_EQ(rowOf(front(), "Net Profit before interest and tax").value(3), "100.00");
    // A comparison leaves out whose latest year isn't complete.
    EXPECT_EQ(compare("SALES", {"6", "71"})->document().colCount(), 2);
    database().execute("UPDATE PL2 SET YRC = 202603 WHERE CO_CODE = 71 AND YRC = 190003");
}

} // namespace
