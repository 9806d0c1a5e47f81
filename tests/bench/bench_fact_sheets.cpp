/*
 * Times a full read of SCOREBOARD as the yardstick, then opens fact sheets of several kinds
 * through the desk. The windows are neither shown nor painted, so the time covers making the desk,
 * routing the request and building the result.
 */
#include "core/session/session.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// Fact sheets of all companies against reading the score board. What counts is the ratio of one run.
//
//     bench_fact_sheets DATAFOLDER

namespace {

void scoreBoard(benchmark::State& state)
{
    for (auto _ : state)
        state.counters["companies"] = g_Connection->select("SELECT * FROM SCOREBOARD").RecordCount();
}
BENCHMARK(scoreBoard)->Unit(benchmark::kMillisecond);

// The kind, code and node make up the request; without a node it asks for ACTUAL.
void open(benchmark::State& state, const char* kind, const char* code, const char* node = "ACTUAL")
{
    for (auto _ : state) {
        RoutingDesk desk;
        // The code is the second argument but the fourth part of the text: industries asks for
        // INDUSTRY|FACT SHEET|ACTUAL|1-999999|Companies|FACT SHEET|ACTUAL.
        const ScreenResult result =
            desk.open(QString("%1|FACT SHEET|%3|%2|Companies|FACT SHEET|%3").arg(kind, code, node));
        // Without this check, a request that opens nothing would pass for a very fast one.
        if (!result)
            state.SkipWithError("nothing opened");
    }
}
BENCHMARK_CAPTURE(open, industries, "INDUSTRY", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, houses, "HOUSE", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, places, "LOCATION", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, indices, "INDICES", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, banks, "BANKER", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, exchanges, "STOCK EXCHANGE", "1-999999")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, companiesOfAnExchange, "STOCK EXCHANGE", "1")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, balanceSheetsOfAnExchange, "STOCK EXCHANGE", "1", "BALANCE SHEET")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(open, listedCompanies, "COMPANY-LISTED", "1-999999")->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
