/*
 * Checks the valuation reports FELUXA and CONFELUXA, where several tables stand side by side and a
 * figure is found by the caption to its left. Each CaptionedFigure opens its report through
 * openReport, looks for the block, then for the caption in its own column, and compares the cell
 * with a statement run on the same database. ValuationOfGroup changes results before it opens the
 * report, so it brings its own session and desk and reads cells at fixed places.
 */
#include "support/screen_test.h"

namespace {

// The name and the company each fill two places: FELUXA and 6 give
// SCHEDULEFMTFELUXA~SCHEDULEDETFELUXA, then 6 and Company 6. The result is null if the desk opens
// another kind of window, so callers assert it before use. The desk is a parameter because one
// caller has it from the fixture and the other makes its own.
GridWindow* openReport(RoutingDesk& desk, const QString& name, int company)
{
    return dynamic_cast<GridWindow*>(
        desk.open(requestFrom(QString("COMPANY|CUSTOMISED SCREENS|SCHEDULEFMT%1~SCHEDULEDET%1|%2|Company "
                                      "%2|CUSTOMISED SCREENS|Valuation")
                                  .arg(name)
                                  .arg(company)))
            .window());
}

// A figure right of its caption, and the statement that gives it.
struct CaptionedFigure
{
    const char* name; // of the template
    int company;
    const char* block; // the text of the first column that it stands below, or beside
    // Needed because a caption can occur in more than one table: Net Sales is sought in column 7
    // for the quarters and in column 0 for the growth rates.
    int captionColumn;
    const char* caption;
    // Counted from the left edge of the grid, not from the caption.
    int column;
    const char* sql;
};

void PrintTo(const CaptionedFigure& figure, std::ostream* out)
{
    *out << figure.name << " " << figure.company << ": " << figure.caption << ", " << figure.column;
}

class ValuationReport : public ScreenTest, public testing::WithParamInterface<CaptionedFigure>
{
};

TEST_P(ValuationReport, ShowsFigureBesideItsCaption)
{
    const CaptionedFigure& figure = GetParam();
    GridWindow* window = openReport(desk, figure.name, figure.company);
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const int block = grid.findRow(QString(figure.block), 0);
    ASSERT_GE(block, 0);
    const int row = grid.findRow(QString(figure.caption), figure.captionColumn, block);
    ASSERT_GE(row, 0);
    ASSERT_LT(figure.column, grid.colCount());
    const Value expected = database().selectValue(figure.sql);
    // The tolerance is half a step of the second decimal and a little more, so a figure rounded to
    // two decimals still passes.
    if (expected.isNull())
        EXPECT_FALSE(grid.isNumber(figure.column, row)) << grid.text(figure.column, row).toStdString();
    else
        EXPECT_NEAR(grid.number(figure.column, row).value_or(qQNaN()), expected.toDouble(), 0.0051);
}

// Company 53 has no accounts for 2023 and no results for June to December 2025; 29 has lost its capital, 35
// has no shares on an exchange.
const CaptionedFigure Figures[] = {
    {"FELUXA", 6, "Year Ending", 7, "Net Sales", 8,
     "SELECT SUM(CAST(STOHYL AS INTEGER)) FROM QUARTERLY WHERE CO_CODE = 6 AND YRC > 202509"},
    {"FELUXA", 6, "Year Ending", 7, "TTM CEPS", 8,
     "SELECT SUM(Q.NPHYL - Q.PYADJHYL + Q.DEPNHYL) / L.LATEQC * L.FV FROM QUARTERLY Q JOIN LATESTEQC L ON "
     "L.CO_CODE = Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC > 202509 GROUP BY L.LATEQC, L.FV"},
    {"FELUXA", 6, "Year Ending", 9, "EV/EBITDA (x)", 10,
     "SELECT (L.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH) / SUM(Q.OPHYL) FROM QUARTERLY Q JOIN LATESTEQC L ON "
     "L.CO_CODE = Q.CO_CODE JOIN AG A ON A.CO_CODE = Q.CO_CODE AND A.YRC = 202603 WHERE Q.CO_CODE = 6 AND "
     "Q.YRC > 202509 GROUP BY L.MCAP, A.SLOAN, A.TOTOLOAN, A.CASH"},
    {"FELUXA", 6, "Year Ending", 7, "P/E (x)", 11, // of a quarter
     "SELECT L.DLYPRICE / ((Q.NPHYL - Q.PYADJHYL) / L.LATEQC * L.FV * 4) FROM QUARTERLY Q JOIN LATESTEQC L "
     "ON L.CO_CODE = Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC = 202603"},
    {"FELUXA", 6, "Year Ending", 0, "Return on Equity (%)", 2,
     "SELECT A.NP / F.NETWORTH * 100 FROM AG A JOIN FINVIEW F ON F.CO_CODE = A.CO_CODE AND F.YRC = A.YRC "
     "WHERE A.CO_CODE = 6 AND A.YRC = 202503"},
    // Company 95 had an extraordinary gain.
    {"FELUXA", 95, "Dupont Analysis (Standalone)", 0, "PAT / Net Sales", 1,
     "SELECT (NP - PYADJ - EXTRAITEM) / (STO - EXD) * 100 FROM AG WHERE CO_CODE = 95 AND YRC = 202603"},
    {"FELUXA", 95, "Year Ending", 0, "Return on Equity (%)", 1,
     "SELECT (A.NP - A.PYADJ - A.EXTRAITEM) / F.NETWORTH * 100 FROM AG A JOIN FINVIEW F ON F.CO_CODE = "
     "A.CO_CODE AND F.YRC = A.YRC WHERE A.CO_CODE = 95 AND A.YRC = 202603"},
    {"FELUXA", 6, "CAGR 5 Yrs (Standalone)", 0, "Cash Profit", 1,
     "SELECT (POWER((N.NP - N.PYADJ + N.DEPN) / (B.NP - B.PYADJ + B.DEPN), 0.2e0) - 1) * 100 FROM AG N JOIN "
     "AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202103 WHERE N.CO_CODE = 6 AND N.YRC = 202603"},
    {"FELUXA", 53, "Year Ending", 7, "Net Sales", 8, "SELECT NULL FROM RDB$DATABASE"},
    {"FELUXA", 53, "Year Ending", 7, "TTM EPS", 8, "SELECT LATEPS FROM LATESTEQC WHERE CO_CODE = 53"},
    {"FELUXA", 53, "CAGR 3 Yrs (Standalone)", 0, "Net Sales", 1, "SELECT NULL FROM RDB$DATABASE"},
    {"FELUXA", 53, "CAGR 3 Yrs (Standalone)", 0, "Net Sales", 4, // to 2022
     "SELECT (POWER((N.STO - N.EXD) / (B.STO - B.EXD), 1e0 / 3) - 1) * 100 FROM AG N JOIN AG B ON B.CO_CODE "
     "= N.CO_CODE AND B.YRC = 201903 WHERE N.CO_CODE = 53 AND N.YRC = 202203"},
    {"FELUXA", 29, "Year Ending", 0, "Return on Equity (%)", 1, "SELECT NULL FROM RDB$DATABASE"},
    {"FELUXA", 29, "CAGR 3 Yrs (Standalone)", 0, "Net Profit", 1, "SELECT NULL FROM RDB$DATABASE"},
    {"FELUXA", 35, "Year Ending", 0, "Enterprise Value", 1, "SELECT NULL FROM RDB$DATABASE"},
    {"CONFELUXA", 6, "Year Ending", 7, "P/E (x)", 9,
     "SELECT L.DLYPRICE / ((Q.NPAMI - Q.PYADJ) / L.LATEQC * L.FV * 4) FROM CONQUARTERLY Q JOIN LATESTEQC L "
     "ON L.CO_CODE = Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC = 202609"},
    {"CONFELUXA", 6, "Value at the Latest Share Price", 7, "Price to Book Value", 8,
     "SELECT L.DLYPRICE / ((L.LATEQC + A.RESTOT) / L.LATEQC * L.FV) FROM CAG A JOIN LATESTEQC L ON L.CO_CODE "
     "= A.CO_CODE WHERE A.CO_CODE = 6 AND A.YRC = 202603"},
    {"CONFELUXA", 6, "Ratios", 0, "Return on Capital (%)", 1,
     "SELECT PBIT / (CAPEMP + (SELECT MININTL FROM CAG WHERE CO_CODE = 6 AND YRC = 202603)) * 100 FROM "
     "CONSFINVIEW WHERE CO_CODE = 6 AND YRC = 202603"},
};
// Quarters after 202509 are the four up to 202609, which make the trailing year. Profit / LATEQC *
// FV is profit per share: 40 on a capital of 20 with a face value of 2 is 40 / 10 = 4. The P/E of
// a single quarter takes its earnings times 4. Growth over five years is the fifth root: from 100
// to 200 gives about 14.9 per cent a year. Where an end year is missing, or a loss or lost capital
// leaves no meaningful ratio, the statement is NULL.
INSTANTIATE_TEST_SUITE_P(Figures, ValuationReport, testing::ValuesIn(Figures));

// Changes results: on a database of its own.
TEST(ValuationOfGroup, ShowsStandaloneQuartersWhereItHasNone)
{
    // The session is declared before the desk, so it also outlives it: locals are destroyed in
    // reverse order.
    TestSession session;
    RoutingDesk desk;
    // Only the quarters of the group go; its yearly accounts in CAG stay and are still expected in
    // column 1 below.
    session->execute("DELETE FROM CONQUARTERLY WHERE CO_CODE = 6");
    session->execute("UPDATE QUARTERLY SET NPHYL = -50 WHERE CO_CODE = 6 AND YRC = 202609");
    session->execute("UPDATE QUARTERLY SET NPHYL = -100 WHERE CO_CODE = 6 AND YRC = 202606");
    GridWindow* window = openReport(desk, "CONFELUXA", 6);
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const auto sql = [&](const char* text) { return session->selectValue(text).toDouble(); };
    EXPECT_EQ(grid.text(7, 2), "Quarterly  Results (Rs Cr) - Standalone");
    EXPECT_EQ(grid.text(13, 3), "202509");
    // The report shows whole numbers here, so the expected value is rounded too. An optional
    // without a value equals no number, so an empty cell fails as well.
    EXPECT_EQ(grid.number(13, 5),
              std::round(sql("SELECT OPHYL FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = 202509")));
    // The margin is the quotient of two sums, not the mean of four margins: 10 on 100 and 30 on
    // 200 make 40 / 300 = 13.3 per cent, not 12.5.
    EXPECT_NEAR(
        *grid.number(8, 33),
        sql("SELECT SUM(GPHYL - DEPNHYL) / SUM(STOHYL) * 100 FROM QUARTERLY WHERE CO_CODE = 6 AND YRC "
            "> 202509"),
        0.0051);
    // Nothing of the group stands among them.
    EXPECT_NEAR(*grid.number(10, 28),
                sql("SELECT SUM(Q.STOHYL) / A.GBL FROM QUARTERLY Q JOIN AG A ON A.CO_CODE = Q.CO_CODE AND "
                    "A.YRC = 202603 WHERE Q.CO_CODE = 6 AND Q.YRC > 202509 GROUP BY A.GBL"),
                0.0051);
    // Columns 9 to 13 run from 202609 back to 202509, and each quarter is compared with the one
    // before it. Column 9 is thus (-50 + 100) / 100 = 50 per cent, from the two values set above.
    // Column 10 has a loss after a profit, for which the report gives NA instead of a percentage.
    const int growth = grid.findRow(u"Growth of Net Profit (%)", 7);
    EXPECT_EQ(grid.text(9, growth), "50.00"); // half the loss
    EXPECT_EQ(grid.text(10, growth), "NA");   // from profit to loss
    EXPECT_EQ(grid.number(1, 4), std::round(sql("SELECT STO - EXD FROM CAG WHERE CO_CODE = 6 AND YRC = "
                                                "202603")));
}

} // namespace
