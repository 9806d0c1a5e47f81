/*
 * Turns an output into the page for its statistics: those of companies are added to the rows of
 * its grid, and without them the grid is emptied to one hidden row.
 */
#include "screener/statistics/page/statistics_page.h"

#include "screener/statistics/page/company_statistics.h"

ScreenerSheet statisticsPage(ScreenerSheet source, const StatisticsChoice& choice)
{
    GridDocument& grid = source.grid;
    const int columns = grid.colCount();
    const bool hasCompanies = !choice.rowsOf(StatisticsGroup::Company).isEmpty();
    if (hasCompanies) {
        addCompanyStatistics(grid, choice);
    } else {
        grid.reset(firstField, 1); // without headings: groups bring their own
        grid.setFixedCols(1);
        grid.setColumnFormat(0, {.align = ToTheRight});
        grid.setRowHeight(0, 0);
        grid.setRowData(0, {.isSummary = true});
    }
    // An output of 12 columns, whose fields may be hidden, and 5 statistics of houses need 17
    // columns; without companies the 5 start at firstField.
    const qsizetype wanted = std::max(choice.rowsOf(StatisticsGroup::Industry).size(),
                                      choice.rowsOf(StatisticsGroup::House).size());
    grid.setColCount(std::max(grid.colCount(), int(wanted) + (hasCompanies ? columns : firstField)));
    source.isStatistics = true;
    source.query = {};
    source.notFoundCodes.clear();
    return source;
}
