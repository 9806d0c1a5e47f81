/*
 * Checks figures of many section templates against statements on the same database, and then some
 * behaviour that a single figure can't show. Each of the six tables is handed to the shared
 * SectionFigures test, which runs once for a row and treats a NULL result as a cell without a
 * number. Two further tests open reports through the ScreenTest fixture, to fold rows and to read
 * the list of directors. The last two change the data, so each has its own session and desk and
 * makes its changes before it opens the report.
 */
#include "templates/section_figures.h"

namespace {

using Figure = SectionFigure;

// Company 17 has a segment that ended, one that began, and others that changed places; 23 told nothing about
// its own for the second-latest quarter, 53 has no results of a year before.
const Figure Segments[] = {
    {"INDSEC", 17, "Segment Revenues", "Others", "202512",
     "SELECT STO3 * 10 FROM SEGMENTRESULT WHERE CO_CODE = 17 AND YRC = 202512 AND RTYPE = 'Q' AND SEGTYPE = "
     "1"},
    {"INDSEC", 17, "Segmental results", "Caustic Soda", "202609",
     "SELECT PBT3 * 10 FROM SEGMENTRESULT WHERE CO_CODE = 17 AND YRC = 202609 AND RTYPE = 'Q' AND SEGTYPE = "
     "1"},
    {"INDSEC", 17, "Segment Revenues", "Speciality Chemicals", "202509", "SELECT NULL FROM RDB$DATABASE"},
    {"INDSEC", 17, "Net total reveunues", "% change (YoY)", "202412",
     "SELECT (N.NSTO / B.NSTO - 1) * 100 FROM SEGMENTRESULT N JOIN SEGMENTRESULT B ON B.CO_CODE = N.CO_CODE "
     "AND B.YRC = N.YRC - 100 AND B.RTYPE = 'Q' AND B.SEGTYPE = 1 WHERE N.CO_CODE = 17 AND N.YRC = 202412 "
     "AND "
     "N.RTYPE = 'Q' AND N.SEGTYPE = 1"},
    {"INDSECCONS", 6, "Capital Employed", "Total Capital Employed", "202606",
     "SELECT CAPEMP * 10 FROM CONSEGMENTRESULT WHERE CO_CODE = 6 AND YRC = 202606 AND RTYPE = 'Q' AND "
     "SEGTYPE = 1"},
    {"ROSKAQT", 6, "", "Net Profit", "Y on Y %",
     "SELECT (N.NPHYL / B.NPHYL - 1) * 100 FROM QUARTERLY N JOIN QUARTERLY B ON B.CO_CODE = N.CO_CODE AND "
     "B.YRC = N.YRC - 100 WHERE N.CO_CODE = 6 AND N.YRC = 202609"},
    {"ROSKAQT", 53, "", "Net Profit", "Y on Y %", "SELECT NULL FROM RDB$DATABASE"},
    {"ROSKAQT", 23, "Revenues", "Total Segment Revenue", "202603",
     "SELECT NSTO FROM SEGMENTRESULT WHERE CO_CODE = 23 AND YRC = 202603 AND RTYPE = 'Q' AND SEGTYPE = 1"},
    {"QTRLYTREND", 23, "EBIT Margins", "TOTAL", "9", // the full year
     "SELECT PBT / STO * 100 FROM SEGMENTRESULT WHERE CO_CODE = 23 AND YRC = 202512 AND RTYPE = 'F' AND "
     "SEGTYPE = 1"},
    // The year to March and the quarter that ends with it.
    {"QUISTRAL", 6, "PBIT", "Switchgear", "1",
     "SELECT PBIT2 FROM CONSEG WHERE CO_CODE = 6 AND YRC = 202603 AND SEGTYPE = 1"},
    {"QUISTRAL", 6, "PBIT", "Switchgear", "8",
     "SELECT PBT2 FROM CONSEGMENTRESULT WHERE CO_CODE = 6 AND YRC = 202603 AND RTYPE = 'Q' AND SEGTYPE = 1"},
    {"KELVANE", 6, "Segment EBIT", "% of VoP", "202509",
     "SELECT S.OTHEXP / (Q.STO + Q.STOCK_ADJ) * 100 FROM CONSEGMENTRESULT S JOIN CONQUARTERLY Q ON Q.CO_CODE "
     "= "
     "S.CO_CODE AND Q.YRC = S.YRC WHERE S.CO_CODE = 6 AND S.YRC = 202509 AND S.RTYPE = 'Q' AND S.SEGTYPE = "
     "1"},
    {"KELVANES", 17, "EBIT/Capital Employed", "Total", "202609",
     "SELECT PBT / CAPEMP * 100 FROM SEGMENTRESULT WHERE CO_CODE = 17 AND YRC = 202609 AND RTYPE = 'Q' AND "
     "SEGTYPE = 1"},
    {"KELVANES", 17, "Segment EBIT Contribution", "Ethyl Acetate", "202509",
     "SELECT PBT1 / PBT * 100 FROM SEGMENTRESULT WHERE CO_CODE = 17 AND YRC = 202509 AND RTYPE = 'Q' AND "
     "SEGTYPE = 1"},
};
// A segment has no fixed place in the table: slot 3 of company 17 is Others in 202512 and Caustic
// Soda in 202609, so a row of the report has to follow the name and not the slot. Speciality
// Chemicals has no figure for 202509, and its cell must stay empty. A year back is YRC - 100:
// 202412 is compared with 202312. RTYPE separates a quarter from a full year that ends in the same
// month, as with 202512 of company 23, whose full year is asked for with F.
INSTANTIATE_TEST_SUITE_P(Segments, SectionFigures, testing::ValuesIn(Segments));

// Company 17 sold no Butyl Acetate in the year to March 2023.
const Figure Products[] = {
    {"OSKELDATA", 17, "Sales  Value (Rs mn)", "Butyl Acetate", "202203",
     "SELECT SALEVAL * 10 FROM FINPROD WHERE CO_CODE = 17 AND YRC = 202203 AND PRNAME = 'Butyl Acetate'"},
    {"OSKELDATA", 17, "Sales  Value (Rs mn)", "Butyl Acetate", "202303", "SELECT NULL FROM RDB$DATABASE"},
    {"OSKELDATA", 17, "Sales  Value (Rs mn)", "Butyl Acetate", "202403",
     "SELECT SALEVAL * 10 FROM FINPROD WHERE CO_CODE = 17 AND YRC = 202403 AND PRNAME = 'Butyl Acetate'"},
    {"OSKELDATA", 17, "Sales  Value (Rs mn)", "Total", "202503",
     "SELECT SUM(SALEVAL) * 10 FROM FINPROD WHERE CO_CODE = 17 AND YRC = 202503"},
    {"OSKELDATA", 6, "Sales break-up (%)", "Others", "202603",
     "SELECT F.SALEVAL / A.STO * 100 FROM FINPROD F JOIN AG A ON A.CO_CODE = F.CO_CODE AND A.YRC = F.YRC "
     "WHERE F.CO_CODE = 6 AND F.YRC = 202603 AND F.PRNAME = 'Others'"},
    {"OSKELDATA", 17, "Raw Material volume (tons)", "Others", "202103", "SELECT NULL FROM RDB$DATABASE"},
    {"OSKELDATA", 17, "Raw Material Value", "Others", "202103",
     "SELECT SUM(\"VALUE\") * 10 FROM RAWPROD WHERE CO_CODE = 17 AND YRC = 202103 AND PRNAME IN ('Steam "
     "Coal', "
     "'Catalysts')"},
    {"OSKELDATA", 17, "Unit cost (Rs/ ton)", "Rock Salt", "202603",
     "SELECT \"VALUE\" * 10000000 / QTY FROM RAWPROD WHERE CO_CODE = 17 AND YRC = 202603 AND PRNAME = 'Rock "
     "Salt'"},
    {"INDSECT", 17, "Glauber's Salt(MT)", "% of Total Sales", "202203",
     "SELECT F.SALEVAL / A.STO * 100 FROM FINPROD F JOIN AG A ON A.CO_CODE = F.CO_CODE AND A.YRC = F.YRC "
     "WHERE "
     "F.CO_CODE = 17 AND F.YRC = 202203 AND F.PRNAME = 'Glauber''s Salt'"},
    {"INDSECT", 17, "Catalysts(KG)", "% of Total Raw Mat. Cost", "202303",
     "SELECT R.\"VALUE\" / A.RMC * 100 FROM RAWPROD R JOIN AG A ON A.CO_CODE = R.CO_CODE AND A.YRC = R.YRC "
     "WHERE "
     "R.CO_CODE = 17 AND R.YRC = 202303 AND R.PRNAME = 'Catalysts'"},
    {"INDSECT", 17, "Input-output ratio", "Finished goods Qty produced", "202603",
     "SELECT SUM(PRODN) FROM FINPROD WHERE CO_CODE = 17 AND YRC = 202603"},
    // Coal comes by the tonne, catalysts by the kilogram; the change in stock is known in rupees.
    {"INDSECT", 17, "", "Total Raw Material Purchased", "202603", "SELECT NULL FROM RDB$DATABASE"},
    {"INDSECT", 53, "", "Total Raw Material Purchased", "202603",
     "SELECT SUM(QTY) FROM RAWPROD WHERE CO_CODE = 53 AND YRC = 202603"},
    {"INDSECT", 53, "", "Raw Material Consumed", "202603", "SELECT NULL FROM RDB$DATABASE"},
};
// A product keeps its row through a year without sales: Butyl Acetate has figures for 202203 and
// 202403 and an empty cell between them. Quantities are added only where the units agree. The
// value of Others among the raw materials is the sum of Steam Coal and Catalysts, but its volume
// is NULL, since tonnes and kilograms make no total. In INDSECT a caption such as % of Total Sales
// belongs to one product, so the block names the product and its unit. The apostrophe of Glauber's
// Salt is doubled inside the SQL string.
INSTANTIATE_TEST_SUITE_P(Products, SectionFigures, testing::ValuesIn(Products));

// The shares of company 6 were split in 2023. Company 53 has no accounts for 2023 and no results for June to
// December 2025.
const Figure Years[] = {
    {"OBRINTA", 53, "", "Returns", "7",
     "SELECT SUM(Q.NPHYL - Q.PYADJHYL) / (SELECT LATEQC + LATRES FROM LATESTEQC WHERE CO_CODE = 53) * 100 "
     "FROM "
     "QUARTERLY Q WHERE Q.CO_CODE = 53 AND Q.YRC > 202509"},
    {"VOLK", 6, "Adjusted EPS (Rs.)", "Growth over Three Years (% a Year)", "202403",
     "SELECT (POWER(N.EPS / (B.EPS / H.FACTOR), 1e0 / 3) - 1) * 100 FROM AG N JOIN AG B ON B.CO_CODE = "
     "N.CO_CODE "
     "AND B.YRC = 202103 JOIN HILOW H ON H.CO_CODE = B.CO_CODE AND H.YRC = B.YRC WHERE N.CO_CODE = 6 AND "
     "N.YRC = "
     "202403"},
    {"VOLK", 29, "Net Profit", "Growth (%)", "202603",
     "SELECT (N.NP - B.NP) / ABS(B.NP) * 100 FROM AG N JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202503 "
     "WHERE N.CO_CODE = 29 AND N.YRC = 202603"},
    {"VOLK", 53, "", "Net Profit", "5",
     "SELECT SUM(NPHYL) FROM QUARTERLY WHERE CO_CODE = 53 AND YRC IN (202412, 202503)"},
    {"VOLKF", 65, "", "Total Income (Rs. in Millions)", "202609",
     "SELECT SUM(TOTINCHYL) * 10 FROM QUARTERLY WHERE CO_CODE = 65 AND YRC > 202509"},
    {"VOLKF", 65, "Advances", "Growth (%)", "202403",
     "SELECT (N.ADVAN / B.ADVAN - 1) * 100 FROM AG N JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202303 "
     "WHERE "
     "N.CO_CODE = 65 AND N.YRC = 202403"},
    {"XANDOL", 53, "", "Net Profit", "31-3-2025",
     "SELECT SUM(NPHYL) * 10 FROM QUARTERLY WHERE CO_CODE = 53 AND YRC BETWEEN 202406 AND 202503"},
    {"XANDOL", 53, "", "Net Profit", "34", "SELECT NULL FROM RDB$DATABASE"},
    {"XANDOL", 53, "", "Market Capitalisation", "43",
     "SELECT MCAP * 10 FROM HILOW WHERE CO_CODE = 53 AND YRC = 202603"},
    {"YORBEL", 6, "", "PE-ttm-Conso", "1",
     "SELECT L.DLYPRICE / (SUM(Q.NPAMI) / L.LATEQC * L.FV) FROM CONQUARTERLY Q JOIN LATESTEQC L ON L.CO_CODE "
     "= "
     "Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC > 202509 GROUP BY L.DLYPRICE, L.LATEQC, L.FV"},
    {"VESKA", 53, "", "Dividend Yield (%)", "202203",
     "SELECT A.ANNDIVP * B.FV / H.\"CLOSE\" FROM AG A JOIN BS1 B ON B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC "
     "JOIN "
     "HILOW H ON H.CO_CODE = A.CO_CODE AND H.YRC = A.YRC WHERE A.CO_CODE = 53 AND A.YRC = 202203"},
    {"ROSKACF", 53, "", "Net Cash Flow", "202603",
     "SELECT N.CASH - B.CASH FROM AG N JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202503 WHERE N.CO_CODE "
     "= 53 "
     "AND N.YRC = 202603"},
    {"ROSKACF", 53, "", "Net Cash Flow", "202403", "SELECT NULL FROM RDB$DATABASE"},
    {"ROSKACF", 6, "", "Cash Flow from Operations", "201903", "SELECT NULL FROM RDB$DATABASE"},
};
// The older EPS is divided by FACTOR to count today's shares: 50 with a factor of 5 is 10, and the
// cube root then spreads the growth over the three years from 202103 to 202403. The dividend is a
// percentage of the face value: 50 per cent on 10 rupees at a price of 100 yields 50 * 10 / 100 =
// 5 per cent. A sum over quarters can cover less than a year, as column 5 of VOLK does with 202412
// and 202503. Net Cash Flow is the difference of two balances, so 202403 has none without the
// accounts of 2023.
INSTANTIATE_TEST_SUITE_P(Years, SectionFigures, testing::ValuesIn(Years));

// A holder of company 6 had sold its shares in June 2026, and has them again.
const Figure Market[] = {
    {"CAG", 6, "Name of the Company", "Suryodaya Provident Fund", "2",
     "SELECT PERSTAKE FROM SHP1PER WHERE CO_CODE = 6 AND NAME = 'Suryodaya Provident Fund' AND \"DATE\" = "
     "'9/30/2026'"},
    {"CAG", 6, "Name of the Company", "Suryodaya Provident Fund", "4", "SELECT 0 FROM RDB$DATABASE"},
    {"CAG", 53, "Volumes Data", "Minimum of the above", "3", "SELECT OQUARTERMINE FROM ZRELMGLANCE(53)"},
    {"BRAX", 53, "", "Sensex", "202403", // the 31st was a Sunday
     "SELECT \"CLOSE\" FROM DLYPRICEBSE WHERE CO_CODE = 20558 AND \"DATE\" = (SELECT MAX(\"DATE\") FROM "
     "DLYPRICEBSE WHERE CO_CODE = 20558 AND \"DATE\" <= '3/31/2024')"},
    {"CONBRAX", 6, "", "Interest less New Loans to Profit", "202503",
     "SELECT (P.FDINT - C.CRLTBORR - C.CRSTBORR) / (A.NP + P.FDINT) FROM CAG A JOIN CPL2 P ON P.CO_CODE = "
     "A.CO_CODE AND P.YRC = A.YRC JOIN CONS_CASHFLOW C ON C.CO_CODE = A.CO_CODE AND C.YRC = A.YRC WHERE "
     "A.CO_CODE "
     "= 6 AND A.YRC = 202503"},
    {"MIROVEL", 6, "Quarterly Result (Rs Cr)", "Net Profit", "YoY (%)",
     "SELECT (N.NP / B.NP - 1) * 100 FROM CONQUARTERLY N JOIN CONQUARTERLY B ON B.CO_CODE = N.CO_CODE AND "
     "B.YRC = "
     "202509 WHERE N.CO_CODE = 6 AND N.YRC = 202609"},
    {"MIROVEL", 53, "Quarterly Result (Rs Cr)", "Tax", "Jun2026",
     "SELECT TAXHYL + FRBENTAX + DEFTAX FROM QUARTERLY WHERE CO_CODE = 53 AND YRC = 202606"},
    {"MIROVEL", 53, "Quarterly Result (Rs Cr)", "Tax", "2", "SELECT NULL FROM RDB$DATABASE"},
    {"MIROVEL", 6, "Stock Performance (%)", "3m", "Absolute",
     "SELECT (L.\"CLOSE\" / F.\"CLOSE\" - 1) * 100 FROM DLYPRICEBSE L JOIN DLYPRICEBSE F ON F.CO_CODE = "
     "L.CO_CODE "
     "AND F.\"DATE\" = '9/30/2026' WHERE L.CO_CODE = 6 AND L.\"DATE\" = '12/30/2026'"},
    {"MELVARD", 6, "", "Nearest Future (Rs.)", "2",
     "SELECT \"CLOSE\" FROM DERIVATIVES WHERE CO_CODE = 6 AND INSTRUMENT = 'FUTSTK' AND \"TIMESTAMP\" = "
     "'12/29/2026' AND EXPIRY_DT = '12/31/2026'"},
    {"MELVARD", 6, "Contracts by Strike", "260", "6",
     "SELECT SUM(CONTRACTS) FROM DERIVATIVES WHERE CO_CODE = 6 AND OPTION = 'PA' AND STRIKE_PR = 260 AND "
     "\"TIMESTAMP\" = '12/29/2026'"},
    {"MELVARD", 6, "Open Interest, Value in Crores", "29/12/2026", "10",
     "SELECT SUM(D.OPEN_INT * P.\"CLOSE\") / 5e7 FROM DERIVATIVES D JOIN DLYPRICENSE P ON P.CO_CODE = "
     "D.CO_CODE AND "
     "P.\"DATE\" = D.\"TIMESTAMP\" WHERE D.CO_CODE = 6 AND D.\"TIMESTAMP\" BETWEEN '12/22/2026' AND "
     "'12/29/2026'"},
};
// The row text need not be a name: it is a strike price or a date in two rows for MELVARD. A
// holder who had sold out is expected as 0, not as an empty cell, because the statement selects 0
// and not NULL. An index value for a month that ends on a day without trading comes from the last
// day before it, hence MAX of the dates up to 3/31/2024. For CONBRAX, interest of 30, new loans of
// 10 and a profit of 70 give (30 - 10) / (70 + 30) = 0.2.
INSTANTIATE_TEST_SUITE_P(Market, SectionFigures, testing::ValuesIn(Market));

// Nobody traded the share of company 53 a week before its last day; that of 77 is on the NSE alone.
const Figure Prices[] = {
    {"ZETRA", 53, "", "One Week", "1",
     "SELECT (L.\"CLOSE\" / F.\"CLOSE\" - 1) * 100 FROM DLYPRICEBSE L JOIN DLYPRICEBSE F ON F.CO_CODE = "
     "L.CO_CODE AND F.\"DATE\" = '12/22/2026' WHERE L.CO_CODE = 53 AND L.\"DATE\" = '12/30/2026'"},
    {"ZETRA", 41, "", "Three Months", "1", "SELECT NULL FROM RDB$DATABASE"},
    {"PELD", 77, "", "Return of One Month (%)", "12",
     "SELECT (L.\"CLOSE\" / F.\"CLOSE\" - 1) * 100 FROM DLYPRICENSE L JOIN DLYPRICENSE F ON F.CO_CODE = "
     "L.CO_CODE AND F.\"DATE\" = '11/30/2026' WHERE L.CO_CODE = 77 AND L.\"DATE\" = '12/30/2026'"},
};
// One week before 12/30 is 12/23, where company 53 has no price, so the base is the close of
// 12/22: the search goes back in time, not forward. The prices of company 77 come from
// DLYPRICENSE, as the other exchange has none for it.
INSTANTIATE_TEST_SUITE_P(Prices, SectionFigures, testing::ValuesIn(Prices));

// Company 71 is the largest of the industry of 77. The shares of 6 have a face value of 2 rupees, 29 loses
// more and more.
const Figure Competitors[] = {
    {"WYNT", 6, "", "Operating Profit before Other Expenses", "202509",
     "SELECT SUM(STOHYL + STOCK_ADJ - RMC - PURTRGDS - POWER_FUEL - EMC - SAC) FROM QUARTERLY WHERE CO_CODE "
     "= 6 "
     "AND YRC IN (202503, 202506, 202509)"},
    {"WYNT", 53, "", "Net Sales", "202509", "SELECT NULL FROM RDB$DATABASE"},
    {"WYNT", 77, "", "Profit before Other Expenses and Tax", "FY 202603",
     "SELECT STO - EXD + STOCK_ADJ - RMC - PFC - EMC - SAC - DEPN - \"INT\" FROM AG WHERE CO_CODE = 71 AND "
     "YRC = "
     "202603"},
    {"WYNT", 77, "", "Cash EPS (Rs.)", "FY 202603",
     "SELECT CEPS FROM FINVIEW WHERE CO_CODE = 71 AND YRC = 202603"},
    // Company 107 was founded two years ago.
    {"WYNT", 107, "", "Net Profit", "11", "SELECT NP FROM AG WHERE CO_CODE = 107 AND YRC = 202603"},
    {"WYNT", 6, "STOCK MARKET DATA", "LTM CASH P/E X", "1",
     "SELECT L.DLYPRICE / (SUM(Q.NPHYL + Q.DEPNHYL) / L.LATEQC * L.FV) FROM QUARTERLY Q JOIN LATESTEQC L ON "
     "L.CO_CODE = Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC > 202509 GROUP BY L.DLYPRICE, L.LATEQC, L.FV"},
    {"WYNT", 29, "Competitive analysis", "Net Profit", "3",
     "SELECT (N.NPHYL - B.NPHYL) / ABS(B.NPHYL) * 100 FROM QUARTERLY N JOIN QUARTERLY B ON B.CO_CODE = "
     "N.CO_CODE "
     "AND B.YRC = 202606 WHERE N.CO_CODE = 29 AND N.YRC = 202609"},
};
// The heading FY 202603 has to match as a whole, so it can't be mistaken for a quarter with the
// same digits. Two rows open the report of company 77 but take their figures from company 71, the
// competitor shown there. The column 202509 adds up three quarters, 202503 to 202509, and is NULL
// for company 53, which lacks two of them. Cash earnings per share divide by LATEQC / FV: a
// capital of 50 with a face value of 2 stands for 25 shares, not 50.
INSTANTIATE_TEST_SUITE_P(Competitors, SectionFigures, testing::ValuesIn(Competitors));

using SectionRows = ScreenTest;

// One click on a row that has segments hides them, and the next brings them back.
TEST_F(SectionRows, CloseAndOpenIntoSegments)
{
    auto* window = open(requestFor(6, "CUSTOMISED SCREENS", "SCHEDULEFMTWYNT~SCHEDULEDETWYNT"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    // Kept as text because the clicks change the document that grid refers to.
    const std::string whole = grid.dump().toStdString();
    // The number stays valid through both clicks, as only rows below this one come and go.
    const int row = grid.findRow(u"Revenue from Operations", 0);
    EXPECT_EQ(grid.text(0, row + 1).trimmed(), "Power Transformers");
    click(window, "Revenue from Operations");
    // With the segments hidden, the next row of the same level moves up to the place right below.
    EXPECT_EQ(grid.text(0, row + 1).trimmed(), "Less: Inter Segment Revenue");
    click(window, "Revenue from Operations");
    // Comparing the whole grid shows that nothing else was lost or moved on the way.
    EXPECT_EQ(grid.dump().toStdString(), whole);
}

TEST_F(SectionRows, DirectorsStandByTheirDesignations)
{
    auto* window = open(requestFor(6, "CUSTOMISED SCREENS", "SCHEDULEFMTPELD~SCHEDULEDETPELD"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    // Just the board of the latest year counts. The designations alone are compared, so the order
    // of directors who share one doesn't matter.
    TRecordSet directors = database().select(
        "SELECT TRIM(DIR_DESG) FROM BOARDNEW WHERE CO_CODE = 6 AND \"YEAR\" = (SELECT MAX(\"YEAR\") FROM "
        "BOARDNEW WHERE CO_CODE = 6) ORDER BY DIR_DESG");
    // Makes sure that the loop below has several rows to compare; with no directors it would pass
    // without a check.
    ASSERT_GT(directors.RecordCount(), 3);
    // The directors are the last rows of the grid: with 40 rows and 6 directors the loop runs from
    // 34 to 39. A row added below them in the template would shift this start.
    for (int row = grid.rowCount() - directors.RecordCount(); row < grid.rowCount(); ++row) {
        EXPECT_EQ(grid.text(12, row), directors.FieldAsString(0));
        // Keeps the record in step with the row of the grid.
        directors.MoveNext();
    }
}

// Takes days away: on a database of its own.
TEST(PricePerformance, CountsFromTheTradingDayBefore)
{
    TestSession session;
    RoutingDesk desk;
    // One month before 12/30 is 11/30. With the days from 11/18 on removed, the nearest earlier
    // price is that of 11/17, which the expected value uses as its base.
    session->execute("DELETE FROM DLYPRICENSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '11/18/2026' AND "
                     "'11/30/2026'");
    auto* window = dynamic_cast<GridWindow*>(
        desk.open(requestFrom("COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTPELD~SCHEDULEDETPELD|6|Company 6|"
                              "CUSTOMISED SCREENS|Report"))
            .window());
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    // This caption stands in column 11 and its figure in column 12.
    EXPECT_NEAR(grid.number(12, grid.findRow(u"Return of One Month (%)", 11)).value_or(0),
                session
                    ->selectValue("SELECT (L.\"CLOSE\" / F.\"CLOSE\" - 1) * 100 FROM DLYPRICENSE L JOIN "
                                  "DLYPRICENSE F ON F.CO_CODE = L.CO_CODE AND F.\"DATE\" = '11/17/2026' "
                                  "WHERE L.CO_CODE = 6 AND L.\"DATE\" = '12/30/2026'")
                    .toDouble(),
                0.0051);
}

// Changes industries: on a database of its own.
TEST(Peers, AreTheLargestFiveAndTheCompany)
{
    TestSession session;
    RoutingDesk desk;
    TFIBXConnection& database = session.connection();
    // Moves up to eleven companies into the industry of company 53. With more candidates than the
    // five places, the test shows that size decides who is listed.
    database.execute("UPDATE MASTER SET IND_CODE = (SELECT M.IND_CODE FROM MASTER M WHERE M.CO_CODE = 53) "
                     "WHERE CO_CODE BETWEEN 1001 AND 1011");
    // A book value of 0 can't be a divisor, so this company puts the last average below to the
    // test.
    database.execute("UPDATE LATESTEQC SET LATBV = 0 WHERE CO_CODE = 1001");
    ScreenRequest request =
        requestFrom("COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTCAG~SCHEDULEDETCAG|53|Company 53|CUSTOMISED "
                    "SCREENS|Report");
    auto* window = dynamic_cast<GridWindow*>(desk.open(request).window());
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    // The peers begin right below the caption: five rows of them, then the company itself, then
    // the average.
    const int first = grid.findRow(u"Industry Positioning and comparison with the peers", 0) + 1;
    // Sales are taken from the latest year of each company, which need not be the same year for
    // all.
    TRecordSet largest = database.select(
        "SELECT FIRST 5 TRIM(M.CO_NAME) FROM MASTER M JOIN LATFIN L ON L.CO_CODE = M.CO_CODE JOIN AG A ON "
        "A.CO_CODE = M.CO_CODE AND A.YRC = L.LATEST WHERE M.CO_CODE BETWEEN 1001 AND 1011 ORDER BY A.STO "
        "DESC");
    // Row and record advance together, so the order is checked as well as the choice.
    for (int i = 0; i < 5; ++i, largest.MoveNext())
        EXPECT_EQ(grid.text(0, first + i), largest.FieldAsString(0));
    // Company 53 gets the sixth row although it isn't among the five largest.
    EXPECT_EQ(grid.text(0, first + 5), "Ranavriksha Castings Ltd");
    EXPECT_EQ(grid.text(0, first + 6), "Average Industry");
    // The average covers the whole industry, with the companies that have no row of their own in
    // the report. The expression is an aggregate over the aliases M, L, A and E of the statement.
    const auto average = [&](const QString& expression) {
        return database
            .selectValue("SELECT " + expression +
                         " FROM MASTER M JOIN LATFIN L ON L.CO_CODE = M.CO_CODE JOIN AG A ON A.CO_CODE = "
                         "M.CO_CODE AND A.YRC = L.LATEST JOIN LATESTEQC E ON E.CO_CODE = M.CO_CODE WHERE "
                         "M.CO_CODE BETWEEN 1001 AND 1011 OR M.CO_CODE = 53")
            .toDouble();
    };
    // The mean of the single ratios, unlike the two below. The tolerance is just over half a step
    // of the third decimal.
    EXPECT_NEAR(*grid.number(1, first + 6), average("AVG(E.DLYPERAT)"), 0.0006);
    // Total sales over total market value, so large companies weigh more: 100 / 50 and 10 / 20
    // make 110 / 70 = 1.57, not the mean 1.25.
    EXPECT_NEAR(*grid.number(2, first + 6), average("SUM(A.STO - A.EXD) / SUM(E.MCAP)"), 0.0006);
    // A company without a positive book value adds no price either. With prices of 100 and 50 and
    // books of 20 and 0 the result is 100 / 20 = 5; counting both prices would give 7.5. NSEPRICE
    // steps in where DLYPRICE is NULL.
    EXPECT_NEAR(*grid.number(8, first + 6),
                average("SUM(IIF(E.LATBV > 0, COALESCE(E.DLYPRICE, E.NSEPRICE), 0)) / SUM(E.LATBV)"), 0.0006);
}

} // namespace
