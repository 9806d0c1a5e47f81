#include "platform/grid/grid_document.h"
#include "platform/text/format_number.h"
#include "templates/sections/market/share_prices.h"
#include "templates/sections/template_section.h"

namespace {

// Rows of the template, whose figures stand in the second column.
constexpr int IndicesRow = 11;
constexpr int YearRangeRow = 13;
constexpr int FirstReturnRow = 24;

constexpr int LastColumn = 4;
constexpr int ComparisonChart = 5; // in GRAPHMASTER: the share and the Sensex
constexpr int ChartRows = 9;
constexpr int ChartRowHeight = 28;

QString lastLevel(TFIBXConnection& database, Exchange exchange, int index)
{
    const QDate last = priceDates(exchange, index).last;
    const DayPrices days = readDays(database, exchange, index, {last, last});
    return days.empty() ? "NA" : formatNumber(days.back().close, u"0.00");
}

void writeReturns(SectionSheet& sheet, const DayPrices& share)
{
    const QDate last = share.empty() ? QDate() : share.back().date;
    int row = FirstReturnRow;
    for (const QDate& since :
         {last.addDays(-7), last.addMonths(-1), last.addMonths(-3), last.addMonths(-6), last.addYears(-1)})
        sheet.write(1, row++, returned(share, since, last));
}

void addChart(SectionSheet& sheet)
{
    const int heading = sheet.addRows(ChartRows + 2);
    sheet.grid.setText(0, heading, "1 Year Price Performance (Rel. to Sensex) ");
    sheet.grid.setBold(0, heading);
    sheet.grid.merge(0, heading, LastColumn, heading);
    const QRect cells(0, heading + 1, LastColumn, ChartRows);
    sheet.grid.merge(cells);
    for (int row = cells.top(); row <= cells.bottom(); ++row)
        sheet.grid.setRowHeight(row, ChartRowHeight);
    sheet.charts << PlacedChart{
        cells, graphMasterChart(sheet.company.database(), ComparisonChart, sheet.company.company())};
}

void ShowRelativePriceSection(SectionSheet& sheet)
{
    TFIBXConnection& database = sheet.company.database();
    GridDocument& grid = sheet.grid;
    sheet.missing = "NA";
    grid.setColCount(std::max(grid.colCount(), LastColumn + 1));
    grid.merge(1, 0, LastColumn, 0);
    grid.setAlign(1, 0, Qt::AlignLeft);
    grid.setText(1, IndicesRow,
                 lastLevel(database, Exchange::Nse, NiftyCode) + "/" +
                     lastLevel(database, Exchange::Bse, SensexCode));
    grid.setAlign(1, IndicesRow, Qt::AlignRight);
    writeYearRange(sheet, 1, YearRangeRow);
    const DayPrices share = readShare(sheet.company, Exchange::Bse);
    writeReturns(sheet, share);
    if (!share.empty())
        addChart(sheet);
}

const TemplateSectionFile section("SCHEDULEDETZETRA", ShowRelativePriceSection);

} // namespace
