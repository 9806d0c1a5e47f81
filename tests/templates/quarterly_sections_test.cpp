/*
 * Checks figures of quarterly and yearly report templates against statements run on the same
 * database. Each row of the three tables becomes one run of the SectionFigures test, which finds
 * the cell by block, row and column; a statement that selects NULL says that the cell must hold no
 * number. QuarterlyVariance instead follows the column of changes in one template. Its tests call
 * openFor first, since heading and change read the grid and the row that it stores.
 */
#include "templates/section_figures.h"

namespace {

using Figure = SectionFigure;

// Company 53 has no results for June to December 2025. A loss of company 29 has grown. The shares of 1002
// were split after June 2025.
const Figure Variance[] = {
    {"SARNEL", 53, "QUARTERLY - RESULTS", "Net Sales", "3rd Qtr 202412",
     "SELECT STOHYL FROM QUARTERLY WHERE CO_CODE = 53 AND YRC = 202412"},
    {"SARNEL", 53, "QUARTERLY - RESULTS", "Net Sales", "3rd Qtr 202512", "SELECT NULL FROM RDB$DATABASE"},
    {"SARNEL", 53, "QUARTERLY - RESULTS", "Net Sales", "12", "SELECT NULL FROM RDB$DATABASE"},
    {"SARNEL", 29, "QUARTERLY - RESULTS", "Reported Profit After Tax", "3",
     "SELECT ROUND((N.NPHYL - B.NPHYL) / ABS(B.NPHYL) * 100, 1) FROM QUARTERLY N JOIN QUARTERLY B ON "
     "B.CO_CODE = N.CO_CODE AND B.YRC = 202509 WHERE N.CO_CODE = 29 AND N.YRC = 202609"},
    {"SARNEL", 1002, "QUARTERLY - RESULTS", "EPS (Adj) (Unit Curr.)", "1st Qtr 202506",
     "SELECT EPSHYL / 10 FROM QUARTERLY WHERE CO_CODE = 1002 AND YRC = 202506"},
    {"SARNEL", 53, "EQUITY - SHARE HOLDING PATTERN", "Total Public & Others", "2",
     "SELECT FIRST 1 NPMGT - NFORN_TOT - NINST_TO - NGOVT_TOT - NSUBS_COS - NOTHER_COS - NPROMOTER - "
     "NHOLDING_C FROM HOLDINGSIND WHERE CO_CODE = 53 ORDER BY \"DATE\" DESC"},
    {"SARNEL", 6, "Segment Assets", "Switchgear", "202503(12)",
     "SELECT SASS2 FROM FINSEGCA WHERE CO_CODE = 6 AND YRC = 202503 AND SEGTYPE = 1"},
    {"SARNEL", 6, "Share Price Data(Weekly)", "24/12/2026", "7",
     "SELECT SUM(NET_TURNOV) / 1000 FROM DLYPRICEBSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '12/21/2026' "
     "AND '12/24/2026'"},
};
// A change is divided by the absolute value of the older figure: a loss that grows from 10 to 15
// gives (-15 + 10) / 10 * 100 = -50, where a plain quotient would show a rise. The week is
// labelled by its last day: that of 24/12/2026 begins on Monday the 21st.
INSTANTIATE_TEST_SUITE_P(Variance, SectionFigures, testing::ValuesIn(Variance));

// The shares of company 6 were split in August 2023: a share had cost five times as much as prices say now.
const Figure Audited[] = {
    {"DORVQT", 6, "", "Price to the Earnings of the Period (Years: after Dividend)", "202306",
     "SELECT P.\"CLOSE\" * 5 / Q.EPSHYL FROM DLYPRICENSE P JOIN QUARTERLY Q ON Q.CO_CODE = P.CO_CODE AND "
     "Q.YRC = 202306 WHERE P.CO_CODE = 6 AND P.\"DATE\" = '6/30/2023'"},
    {"DORVQT", 6, "", "Lowest Price (Rs.)", "202309",
     "SELECT MIN(\"CLOSE\") FROM DLYPRICENSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '7/1/2023' AND "
     "'9/30/2023'"},
    {"DORVQT", 6, "", "Price to the Earnings of the Period (Years: after Dividend)",
     "19", // the year to March 2023
     "SELECT P.\"CLOSE\" * 5 / (A.EPS - A.DIVR / B.EQC * B.FV) FROM DLYPRICENSE P JOIN AG A ON A.CO_CODE = "
     "P.CO_CODE AND A.YRC = 202303 JOIN BS1 B ON B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC WHERE P.CO_CODE = 6 "
     "AND P.\"DATE\" = '3/31/2023'"},
    {"DORVQT", 23, "", "Adjustments", "10", // the year to December 2024
     "SELECT SUM(PYADJHYL) FROM QUARTERLY WHERE CO_CODE = 23 AND YRC BETWEEN 202403 AND 202412"},
    {"DORVQT", 53, "", "Net Profit", "202512", "SELECT NULL FROM RDB$DATABASE"},
    {"DORVQT", 53, "", "Net Profit", "202412",
     "SELECT NPHYL FROM QUARTERLY WHERE CO_CODE = 53 AND YRC = 202412"},
    {"DORVQT", 35, "", "Net Profit", "202303", "SELECT NP FROM AG WHERE CO_CODE = 35 AND YRC = 202303"},
};
// Prices from before the split are multiplied by 5 while the earnings stay as stored, so both
// sides count the old shares. For a year, the dividend per share comes off the earnings first:
// DIVR 10 on EQC 20 with FV 2 makes 1 a share.
INSTANTIATE_TEST_SUITE_P(Audited, SectionFigures, testing::ValuesIn(Audited));

// Company 53 has no accounts for 2023.
const Figure YearsOfShares[] = {
    {"BORDANEMUM", 53, "", "High PE", "202403",
     "SELECT MAX(P.DMCAP) / (A.NP - D.DIVTAX) FROM DLYPRICEBSE P JOIN AG A ON A.CO_CODE = P.CO_CODE AND "
     "A.YRC "
     "= 202403 JOIN PL2 D ON D.CO_CODE = A.CO_CODE AND D.YRC = A.YRC WHERE P.CO_CODE = 53 AND P.\"DATE\" "
     "BETWEEN '4/1/2023' AND '3/31/2024' GROUP BY A.NP, D.DIVTAX"},
    {"BORDANEMUM", 53, "", "FCF", "202403", "SELECT NULL FROM RDB$DATABASE"},
    {"BORDANEMUM", 6, "", "FCF", "202503",
     "SELECT (N.GP + N.\"INT\" - N.OTHINC - N.DEPN) * (1 - (N.TAX + N.FBTAX + N.DEFTAX) / (N.GP - N.DEPN)) + "
     "N.DEPN - (N.GBL + N.CWIP - B.GBL - B.CWIP) - (N.NWCAP + N.DTAXCL - N.DTAXCA - N.CASH - B.NWCAP - "
     "B.DTAXCL + B.DTAXCA + B.CASH) FROM AG N JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202403 WHERE "
     "N.CO_CODE = 6 AND N.YRC = 202503"},
    {"GUVO", 53, "Per Share (Rs.)", "Book Value, with Preference Capital", "202203",
     "SELECT BV FROM AG WHERE CO_CODE = 53 AND YRC = 202203"},
    {"GUVOCONS", 6, "Per Share (Rs.)", "Loans", "202403",
     "SELECT (A.SLOAN + A.TOTOLOAN) / B.NOEQPDUP * 1e7 FROM CAG A JOIN BS1 B ON B.CO_CODE = A.CO_CODE AND "
     "B.YRC = A.YRC WHERE A.CO_CODE = 6 AND A.YRC = 202403"},
    {"GUVOCONS", 6, "Ratios", "Loans to Net Worth", "202403",
     "SELECT (SLOAN + TOTOLOAN) / (SHARECAP + RESTOT) FROM CAG WHERE CO_CODE = 6 AND YRC = 202403"},
};
// FCF needs the balance sheet of the year before, so that of March 2024 is NULL for company 53.
// Its tax rate is all taxes over the profit after depreciation: 20 on 100 - 20 is a quarter.
INSTANTIATE_TEST_SUITE_P(YearsOfShares, SectionFigures, testing::ValuesIn(YearsOfShares));

class QuarterlyVariance : public ScreenTest
{
protected:
    // The report is built here, so a test changes settings and rows before this call. The function
    // returns void because ASSERT_TRUE leaves it with a plain return.
    void openFor(int company)
    {
        GridWindow* window =
            open(requestFor(company, "CUSTOMISED SCREENS", "SCHEDULEFMTSARNEL~SCHEDULEDETSARNEL"));
        ASSERT_TRUE(window);
        grid = window->document();
        // The search starts at the caption of the block, so that sales of a block further up are
        // not taken.
        sales = grid.findRow(u"Net Sales", 0, grid.findRow(u"QUARTERLY - RESULTS", 0));
    }
    QString heading(int column) const { return grid.text(column, sales - 3); }
    // By how many per cent the sales in one column differ from those in another.
    double change(int newer, int older) const
    {
        // From 100 to 120 gives 20. Both cells must hold a number, as each optional is
        // dereferenced.
        return (*grid.number(newer, sales) / *grid.number(older, sales) - 1) * 100;
    }

    GridDocument grid;
    int sales = 0; // their row
};

TEST_F(QuarterlyVariance, ComparesTheNewerYearWhereverItStands)
{
    // Puts the older year on the left: the newer one is then in column 14, and column 13 is the
    // base.
    g_Session.settings.finSortOrder = "Asc";
    openFor(6);
    EXPECT_EQ(heading(13), "Full Year\n202503");
    EXPECT_EQ(heading(14), "Full Year\n202603");
    // Half a step of the one decimal that the column shows.
    EXPECT_NEAR(*grid.number(15, sales), change(14, 13), 0.05);
    EXPECT_EQ(grid.style(15, sales).colour, QColor(Qt::darkGreen));
    EXPECT_EQ(grid.text(15, sales - 1), "0.0"); // there is no excise duty
    EXPECT_EQ(grid.style(15, sales - 1).colour, QColor(Qt::blue));
    EXPECT_EQ(grid.span(0, 0).width(), grid.colCount()) << "further pages would show a part of the title";
}

TEST_F(QuarterlyVariance, AYearIsComparedWithTheOneBeforeWhereverThatEnded)
{
    // The company closes its books in December since that year, and not in March.
    for (const char* table : {"AG", "HY3"})
        database().execute(QString("DELETE FROM %1 WHERE CO_CODE = 83 AND YRC > 202212").arg(table));
    openFor(83);
    // Nine months, April to December 2022, follow the year that ended in March. Going back 100
    // from 202212 would ask for 202112 and miss that year.
    EXPECT_EQ(heading(13), "Full Year\n202212 (9)");
    EXPECT_EQ(heading(14), "Full Year\n202203");
    // The newer period is on the left here, so the arguments change places.
    EXPECT_NEAR(*grid.number(15, sales), change(13, 14), 0.05);
}

} // namespace
