#include "core/figures/group_books.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/windows/grid_window.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// Views of a commodity, lists and statements of sectors against the statements that read their figures. What
// counts is the ratio of one run.

namespace {

const char* const Prices = "COMMODITY|COMMODITY SHEET|PRICE|STL|Steel|COMMODITY SHEET|PRICE";

// The same window filled again, as Go does.
void fill(benchmark::State& state, const ScreenRequest& request, RoutingDesk& desk,
          const QString& routine = "BuildFormattedDisplay")
{
    desk.present(desk.open(request));
    for (auto _ : state)
        desk.run(routine, request);
}

void readAll(benchmark::State& state, const QStringList& statements)
{
    for (auto _ : state) {
        for (const QString& sql : statements)
            benchmark::DoNotOptimize(g_Connection->select(sql).RecordCount());
    }
}

const QString OfSteel =
    "FROM CDTYDATA_KIV, UNIQCOMMMAST, COMMMASTLINKS WHERE CDTYDATA_KIV.UNIQUECOMMCODE = "
    "UNIQCOMMMAST.UNIQUECOMMCODE AND COMMMASTLINKS.UNIQUECOMMCODE = UNIQCOMMMAST.UNIQUECOMMCODE "
    "AND COMMMASTLINKS.COMMODITYCODE = 'STL' ";
const QString Month =
    "EXTRACT(YEAR FROM CDTYDATA_KIV.CDDATE) * 100 + EXTRACT(MONTH FROM CDTYDATA_KIV.CDDATE)";

void ComparedPricesSql(benchmark::State& state)
{
    readAll(
        state,
        {"SELECT MIN(CDDATE), MAX(CDDATE) " + OfSteel,
         "SELECT COMMODITYNAME, UNIT, CURRNAME, PERIOD, " + Month + ", AVG(CDDATA) " + OfSteel +
             "AND (CDDATE >= '2026-12-01' AND CDDATE < '2027-01-01' OR CDDATE >= '2025-12-01' AND CDDATE < "
             "'2026-01-01') GROUP BY 1, 2, 3, 4, 5 ORDER BY 1, 5 DESC"});
}

void ComparedPrices(benchmark::State& state)
{
    RoutingDesk desk;
    fill(state, requestFrom(Prices), desk);
}

void YearsSql(benchmark::State& state)
{
    const QString ofSeries = "FROM CDTYDATA_KIV, UNIQCOMMMAST WHERE CDTYDATA_KIV.UNIQUECOMMCODE = "
                             "UNIQCOMMMAST.UNIQUECOMMCODE AND CDTYDATA_KIV.UNIQUECOMMCODE = 'STLP01' ";
    readAll(state,
            {"SELECT MIN(CDDATE), MAX(CDDATE) " + ofSeries,
             "SELECT COMMODITYNAME, " + Month + ", AVG(CDDATA) " + ofSeries +
                 "AND CDDATE >= '2022-01-01' AND CDDATE < '2027-01-01' GROUP BY 1, 2 ORDER BY 2 DESC"});
}

void YearsWithChart(benchmark::State& state)
{
    RoutingDesk desk;
    desk.present(desk.open(requestFrom(Prices)));
    auto* list = dynamic_cast<GridWindow*>(desk.activeWindow());
    emit list->ProfGrid1->cellActivated(2, list->document().rowCount() - 1);
    fill(state, desk.activeWindow()->request(), desk);
}

void AllPricesSql(benchmark::State& state)
{
    readAll(state, {"SELECT M.COMMODITYNAME, U.*, V.* FROM COMMODITYMASTER_KIV M JOIN COMMMASTLINKS L ON "
                    "L.COMMODITYCODE = M.COMMODITYCODE JOIN UNIQCOMMMAST U ON U.UNIQUECOMMCODE = "
                    "L.UNIQUECOMMCODE JOIN CDTYVAR V ON V.UNIQUECOMMCODE = U.UNIQUECOMMCODE ORDER BY 1, 3"});
}

void AllPrices(benchmark::State& state)
{
    RoutingDesk desk;
    fill(state, requestFrom("COMMODITY|FACT SHEET|ALL COMMODITIES PRICE|1-999999"), desk,
         "ShowAllCommoditiesPrices");
}

// Of the sector with the most companies.
void BalanceSheetBooks(benchmark::State& state)
{
    const CompanyCodes finance{"SELECT CO_CODE FROM BDLYMCAP WHERE SECTORCODE = ?", {14}};
    for (auto _ : state)
        GroupBooks(*g_Connection, finance, "BANK", statementTables("B"), g_FinanceYears);
}

void BalanceSheet(benchmark::State& state)
{
    RoutingDesk desk;
    fill(state, requestFrom("SECTOR|SECTOR SHEET|BALANCE SHEET|14|Finance"), desk, "SectorAggregateFinance");
}

BENCHMARK(AllPricesSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(AllPrices)->Unit(benchmark::kMicrosecond);
BENCHMARK(BalanceSheetBooks)->Unit(benchmark::kMicrosecond);
BENCHMARK(BalanceSheet)->Unit(benchmark::kMicrosecond);
BENCHMARK(ComparedPricesSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(ComparedPrices)->Unit(benchmark::kMicrosecond);
BENCHMARK(YearsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(YearsWithChart)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
