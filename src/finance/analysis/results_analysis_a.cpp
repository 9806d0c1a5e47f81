#include "core/database/connection.h"
#include "core/prices/price_columns.h"
#include "core/session/session.h"
#include "finance/analysis/analysed_results.h"
#include "finance/analysis/segment_blocks.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"

namespace {

const char* const Layout = "RESULTS_ANALYSIS_FMT_OSKEL";

// The layout has no more than captions for these rows; their numbers say what they show.
constexpr std::pair<int, const char*> Valuations[] = {
    {25, "PE"}, {26, "PROFIT_YIELD"}, {27, "OPERATING_YIELD"}, {28, "NPROMOTER"}};

// The profit of a quarter counts four times, beside the debt of the latest accounts at its end.
const QString OfQuarters = knownPrices(
    "SELECT Q.YRC, H.CLOSEPE AS PE, "
    "(Q.GPHYL - Q.DEPNHYL) * 4 / H.MCAP * 100 AS PROFIT_YIELD, "
    "(Q.OPHYL - Q.DEPNHYL) * 4 / NULLIF(H.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH, 0) * 100 AS OPERATING_YIELD, "
    "(SELECT FIRST 1 P.NPROMOTER + P.NHOLDING_C FROM HOLDINGSIND P "
    "WHERE P.CO_CODE = Q.CO_CODE AND P.YRC = Q.YRC ORDER BY P.\"DATE\" DESC) AS NPROMOTER "
    "FROM QUARTERLY Q LEFT JOIN HILOW H ON H.CO_CODE = Q.CO_CODE AND H.YRC = Q.YRC "
    "LEFT JOIN AG A ON A.CO_CODE = Q.CO_CODE AND A.YRC = "
    "(SELECT MAX(L.YRC) FROM AG L WHERE L.CO_CODE = Q.CO_CODE AND L.YRC <= Q.YRC) WHERE Q.CO_CODE = ?");
const QString OfYears =
    knownPrices("SELECT F.YRC, R.PE AS PE, F.PBT / F.MCAP * 100 AS PROFIT_YIELD, "
                "F.PBIT / NULLIF(F.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH, 0) * 100 AS OPERATING_YIELD, "
                "CAST(NULL AS DOUBLE PRECISION) AS NPROMOTER "
                "FROM FINVIEW F JOIN AG A ON A.CO_CODE = F.CO_CODE AND A.YRC = F.YRC "
                "LEFT JOIN RATIOS R ON R.CO_CODE = F.CO_CODE AND R.YRC = F.YRC WHERE F.CO_CODE = ?");

// What the market paid for the company at the end of quarters and years.
class MarketValues
{
public:
    explicit MarketValues(const QString& company)
        : m_quarters(g_Connection->select(OfQuarters, {company})),
          m_years(g_Connection->select(OfYears, {company}))
    {
    }

    Figure figure(const char* column, const BookPeriod& period)
    {
        TRecordSet& records = period.isQuarter() ? m_quarters : m_years;
        const bool isThere = records.RecordCount() > 0 && records.MoveTo({{"YRC", period.period}}) &&
                             !records.FieldByNameIsNull(column);
        return isThere ? Figure(records.FieldByNameAsFloat(column)) : "N.A";
    }

private:
    TRecordSet m_quarters;
    TRecordSet m_years;
};

const char* valuationOf(const LayoutRow& row)
{
    for (const auto& [rowNo, column] : Valuations) {
        if (row.rowNo == rowNo)
            return column;
    }
    return nullptr;
}

Figure figureOf(AnalysedResults& results, MarketValues& market, const LayoutRow& row,
                const StatementColumn& column)
{
    const bool isToDate = AnalysedResults::isYearToDate(column);
    if (const char* valuation = valuationOf(row))
        return isToDate ? "" : market.figure(valuation, column.period);
    // Ratios aren't added up.
    return isToDate && !row.other("FORMULA").isEmpty() ? "" : results.figure(row, column);
}

// The latest quarter beside the same one a year before and the one just before, the latest year, the year so
// far, and what the market makes of them.
ScreenResult showResultsAnalysisA(const ScreenRequest& request, Desk& desk)
{
    const auto results = std::make_shared<AnalysedResults>(request, Layout);
    if (results->isEmpty())
        return ScreenResult::noData();
    const int latest = results->quarters().first().period;
    const StatementColumn now = results->quarter(latest), yearBefore = results->quarter(latest - 100);
    const StatementColumn before = results->quarter(results->quarters().value(1).period);
    const StatementColumn year = results->year(0), lastYear = results->year(1);
    const StatementColumn toDate = results->yearToDate(latest), then = results->yearToDate(latest - 100);

    StatementGrid analysis{.unit = MoneyView().caption(), .rows = results->rows(), .isMoney = false};
    analysis.columns << grouped("Quarter", 0xFBFBFF,
                                {now, yearBefore, changeOf(now, yearBefore), before, changeOf(now, before)});
    analysis.columns << grouped("Full Year", 0xF9FFF9, {year, lastYear, changeOf(year, lastYear)});
    analysis.columns << grouped("Cummulative", 0xFFF3EC, {toDate, then, changeOf(toDate, then)});
    for (LayoutRow& row : analysis.rows) {
        if (const char* valuation = valuationOf(row)) {
            row.field = valuation;
            row.currOpt = "B";
        }
    }
    const auto market = std::make_shared<MarketValues>(request.code.trimmed());
    analysis.figure = [results, market](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(*results, *market, row, column);
    };
    addSegments(analysis, std::make_shared<SegmentBlocks>(request.code.trimmed().toInt(), RevenuesAndEbit),
                [results](const StatementColumn& column) { return results->periodsIn(column); });
    TFrmBsPL* window = openStatement(request, desk, analysis);
    window->stayInRupees();
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add(
        "ShowResultsAnalysisA",
        reported("Error in Function Results Analysis (A) in module Finance - ", showResultsAnalysisA));
});

} // namespace
