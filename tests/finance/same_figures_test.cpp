/*
 * Opens many finance screens for several companies and compares the text of cells that should hold
 * the same figure. The table in the test groups such cells; the first place of a group supplies
 * the text that the rest must match. Each lookup opens its screen anew and finds the cell by its
 * row caption and column heading.
 */
#include "finance/finance_fixture.h"

namespace {

using SameFigures = FinanceScreens;

struct Place
{
    const char* parent;
    const char* screen;
    const char* row;
    // Has to equal the heading to the letter, blanks included: one screen writes 202603 (12),
    // another 202603(12).
    const char* column;
};

// In rupees a figure reads the same wherever it appears.
TEST_F(SameFigures, StandOnEveryScreenThatHasThem)
{
    // Each inner list is one figure. Some groups join different names or periods for one amount:
    // the first half of 202609 is the sum of the quarters 202609 and 202606, the cash at the end
    // of 202503 is that at the beginning of 202603, and total assets equal total liabilities.
    const QList<QList<Place>> figures{
        {{"FINANCE", "PROFIT AND LOSS", "Net Profit", "202603 (12)"},
         {"FINANCE", "FINANCIAL OVERVIEW", "PAT", "202603"},
         {"FINANCE", "BALANCE SHEET ABSTRACT", "Profit After Tax", "202603"},
         {"QUARTERLY", "RESULTS AT A GLANCE", "Net Profit", "Full Year 202603"},
         {"QUARTERLY", "LATEST RESULTS", "Net Profit", "(Mar 26)  (12)"},
         {"FULL YEARLY", "REPORTED", "Net Profit", "Full Year 202603"},
         {"FULL YEARLY", "INDEXING", "Net Profit", "202603"},
         {"FINANCE", "SEGMENT FINANCE", "Net Profit After Tax", "202603(12)"},
         {"QUARTERLY", "RESULTS ANALYSIS", "Net Profit", "202603"},
         {"QUARTERLY", "RESULTS ANALYSIS(A)", "Net Profit", "202603"}},
        {{"QUARTERLY", "REPORTED", "Net Profit", "2nd Qtr 202509"},
         {"QUARTERLY", "LATEST RESULTS", "Net Profit", "(Sep 25)"},
         {"QUARTERLY", "TRAILING QUARTERS", "Net Profit", "202509"},
         {"QUARTERLY", "TRAILING QUARTERLY RESULTS", "Net Profit", "2nd Qtr 202509"},
         {"QUARTERLY", "INDEXING", "Net Profit", "202509"},
         {"QUARTERLY", "RESULTS ANALYSIS", "Net Profit", "202509"},
         {"QUARTERLY", "RESULTS ANALYSIS(A)", "Net Profit", "202509"},
         {"QUARTERLY", "RESULTS ANALYSIS(AA)", "Net Profit", "202509"},
         {"QUARTERLY", "FORMAT ANALYSIS", "Net Profit", "202509"}},
        {{"HALF YEARLY", "REPORTED", "Net Profit", "1st Half 202609"},
         {"HALF YEARLY", "INDEXING", "Net Profit", "202609"},
         {"QUARTERLY", "TRAILING QUARTERS", "Net Profit", "202609-202606"}},
        {{"QUARTERLY", "TRAILING QUARTERS", "Net Profit", "202609-202512"},
         {"QUARTERLY", "TRAILING QUARTERLY RESULTS", "Net Profit", "Current Year TTM"}},
        {{"QUARTERLY", "TRAILING QUARTERLY RESULTS", "EPS (Rs.)", "Current Year TTM"},
         {"QUARTERLY", "INDEXING", "EPS TTM (Unit Curr.)", "202609"}},
        {{"FINANCE", "CASH FLOW", "Cash and Cash Equivalents at the End", "202503"},
         {"FINANCE", "CASH FLOW", "Cash and Cash Equivalents at the Beginning", "202603"}},
        {{"FINANCE", "BALANCE SHEET", "Total Assets", "202603"},
         {"FINANCE", "FINANCIAL OVERVIEW", "Total Assets", "202603"},
         {"FINANCE", "BALANCE SHEET ABSTRACT", "Total Liabilities", "202603"}},
        {{"FINANCE", "FINANCIAL OVERVIEW", "PAT to Net Sales (%)", "202403"},
         {"RATIOS", "KEY FINANCIAL RATIOS", "Net Profit Margin (%)", "202403"},
         {"RATIOS", "DUPONT MODEL", "PAT to Net Sales (%)", "202403"}},
        {{"RATIOS", "VALUATION RATIOS", "Price to Earnings", "202603"},
         {"RATIOS", "TTM RATIOS", "Price to Trailing Earnings", "202603"},
         {"QUARTERLY", "RESULTS ANALYSIS(A)", "Price to Earnings", "202603"}},
        {{"FINANCE", "SEGMENT FINANCE", "Total Segment Revenue", "202603(12)"},
         {"QUARTERLY", "RESULTS ANALYSIS", "Net Sales", "202603"}},
    };
    const auto figure = [this](int company, const Place& place) {
        const GridWindow* window = openBelow(place.parent, place.screen, company);
        const GridDocument& grid = window->ProfGrid1->document();
        const int row = grid.findRow(QString(place.row), 0);
        // Column 0 holds the row captions. Where headings take several rows, the lowest fixed one
        // is compared, and the first match from the left wins.
        for (int col = 1; col < grid.colCount(); ++col) {
            if (grid.text(col, grid.fixedRows() - 1) == place.column)
                return row < 0 ? QString("no row") : grid.text(col, row);
        }
        return QString("no column");
    };
    for (const int company : {6, 11, 29, 77}) {
        for (const QList<Place>& places : figures) {
            const QString first = figure(company, places.first());
            // Two screens that both lack the cell would agree on "no row" or "no column", so the
            // reference has to be a real cell before equality means anything.
            EXPECT_FALSE(first.startsWith("no ")) << places.first().screen;
            // This includes the first place, which is thereby also compared with a second opening
            // of its own screen.
            for (const Place& place : places)
                EXPECT_EQ(figure(company, place), first)
                    << company << " " << place.screen << ": " << place.row;
        }
    }
}

} // namespace
