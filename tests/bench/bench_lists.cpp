/*
 * Measures list windows in pairs: a benchmark ending in Sql runs bare statements, and its partner
 * produces the list. The short lists go through a desk that runs a routine by name, with the first
 * run and the presenting left out of the time. The long list skips the desk and times the making
 * of the grid alone, from records read beforehand. A pair is comparable as long as its statements
 * match those of the routine.
 */
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "reports/list/open_list.h"
#include "support/fake_desk.h"

#include "measure_screens.h"

// Filling lists, short ones of a company and a long one, against the statements that they run. What counts is
// the ratio of one run.

namespace {

// Shared by the three statement lists of a company, so a change here moves all three baselines.
const char* const IndustryAndHouse =
    "SELECT TRIM(IND_S_NAME), TRIM(HSE_S_NAME) FROM MASTER WHERE CO_CODE = :CODE";

// Parent and node go into both the h and the d fields. The company is the same for all benchmarks,
// so a pair reads the same rows.
ScreenRequest requestFor(const char* parent, const char* node)
{
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = request.dParent = parent;
    request.hChild = request.dChild = node;
    request.code = "6";
    request.coName = "Company";
    return request;
}

// Runs the statements one after another, so a pass costs their sum. The same request goes with
// each, also with those that have no :CODE in them.
void readAll(benchmark::State& state, const QStringList& statements)
{
    for (auto _ : state) {
        for (const QString& sql : statements)
            benchmark::DoNotOptimize(readList(sql, requestFor("", "")).RecordCount());
    }
}

// The same window filled again, as Go does.
void fill(benchmark::State& state, const char* routine, const ScreenRequest& request)
{
    // The desk outlives the loop, so the passes refill what the first run opened. The registry is
    // filled before that run because the routine is asked for by its name.
    FakeDesk desk;
    desk.registry.addAll();
    desk.present(desk.run(routine, request));
    for (auto _ : state)
        desk.run(routine, request);
}

void DeferredTaxSql(benchmark::State& state)
{
    readAll(state, {"SELECT * FROM DEFTAX WHERE CO_CODE = :CODE ORDER BY YRC DESC", IndustryAndHouse});
}

void DeferredTax(benchmark::State& state)
{
    fill(state, "ShowDeferredTax", requestFor("FINANCE", "DEFERRED TAX"));
}

void ProductsSql(benchmark::State& state)
{
    readAll(state, {"SELECT DISTINCT PRNAME, PRCODEN FROM FINPROD WHERE CO_CODE = :CODE",
                    "SELECT * FROM FINPROD WHERE CO_CODE = :CODE ORDER BY YRC DESC, PER_SALE DESC",
                    "SELECT DISPLAYNAME, CURROPT FROM GENDISPFMT WHERE MAINMODULE = 'COMPANY' AND MODULE = "
                    "'PRODUCTS' AND SUBMODULE = 'FINISHED PRODUCTS' ORDER BY ROWCOLNO",
                    IndustryAndHouse});
}

void Products(benchmark::State& state)
{
    fill(state, "ShowFinishedProducts", requestFor("PRODUCTS", "FINISHED PRODUCTS"));
}

void InvestmentsSql(benchmark::State& state)
{
    // The first statement fetches one row at most, the second and fourth read the set-up of the
    // screen, and the third brings the figures with their prices. The left joins keep a holding
    // that has no price.
    readAll(state,
            {"SELECT FIRST 1 CO_CODE FROM QUOTED WHERE CO_CODE = :CODE",
             "SELECT DISTINCT SCREENERNODE FROM GENDISPFMT WHERE SUBMODULE = 'INVESTMENTS'",
             "SELECT D.*, L.PRICEDATE, L.DLYPRICE, H.FACTOR FROM QUOTED D LEFT JOIN LATESTEQC L ON "
             "L.CO_CODE = D.INVCO_CODE LEFT JOIN HILOW H ON H.CO_CODE = D.INVCO_CODE AND H.YRC = D.YRC "
             "WHERE D.CO_CODE = :CODE ORDER BY D.YRC DESC, D.INVCO_NAME",
             "SELECT DISPLAYNAME, CURROPT FROM GENDISPFMT WHERE MAINMODULE = 'COMPANY' AND MODULE = "
             "'FINANCE' AND SUBMODULE = 'INVESTMENTS' AND SCREENERNODE = 'Equity-Quoted' ORDER BY "
             "ROWCOLNO",
             IndustryAndHouse});
}

void Investments(benchmark::State& state)
{
    fill(state, "ShowInvestments", requestFor("FINANCE", "INVESTMENTS"));
}

// FIRST caps the list at 20,000 rows, so its length does not grow with a larger database. DATE,
// OPEN and CLOSE are SQL keywords and need their quotes in the statement; the field names below go
// without.
const ListScreen Prices{
    .sql = "SELECT FIRST 20000 CO_CODE, \"DATE\", \"OPEN\", \"HIGH\", \"LOW\", \"CLOSE\", VOLUME FROM "
           "DLYPRICEBSE",
    .fields = {{"Company", "CO_CODE"},
               {"Date", "DATE", "dd/MM/yyyy"},
               {"Open", "OPEN", "0.00", "S"},
               {"High", "HIGH", "0.00", "S"},
               {"Low", "LOW", "0.00", "S"},
               {"Close", "CLOSE", "0.00", "S"},
               {"Volume", "VOLUME", "0"}},
    .periodField = "DATE",
};

void LongListSql(benchmark::State& state)
{
    readAll(state, {Prices.sql});
}

void LongListGrid(benchmark::State& state)
{
    const ScreenRequest request = requestFor("", "");
    // Read once before the loop: the statement has its own benchmark above, and the time here is
    // that of the grid only.
    const TRecordSet records = readList(Prices.sql, request);
    for (auto _ : state)
        benchmark::DoNotOptimize(listGrid(Prices, request, records).rowCount());
}

// Both halves of a pair use the same unit, so that their ratio can be read off directly.
BENCHMARK(DeferredTaxSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(DeferredTax)->Unit(benchmark::kMicrosecond);
BENCHMARK(ProductsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Products)->Unit(benchmark::kMicrosecond);
BENCHMARK(InvestmentsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Investments)->Unit(benchmark::kMicrosecond);
BENCHMARK(LongListSql)->Unit(benchmark::kMillisecond);
BENCHMARK(LongListGrid)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
