#include "core/session/session.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// Opening a company's full report against reading each of its tables once, ten years of prices among them.
// What counts is the ratio of one run.

namespace {

constexpr int Company = 6;

void read(benchmark::State& state, std::initializer_list<const char*> tables)
{
    for (auto _ : state) {
        for (const char* table : tables)
            benchmark::DoNotOptimize(
                g_Connection->select(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table), {Company})
                    .RecordCount());
    }
}

void StandaloneSql(benchmark::State& state)
{
    read(state, {"AG", "BS1", "FINSEG", "HILOW", "DLYPRICEBSE"});
}

void ConsolidatedSql(benchmark::State& state)
{
    read(state, {"CAG", "CBS1", "CONSEG", "HILOW", "DLYPRICEBSE"});
}

// The same window filled again, as after another company was chosen.
void open(benchmark::State& state, const QString& routine)
{
    RoutingDesk desk;
    ScreenRequest request = requestFrom(
        QString("COMPANY|CUSTOMISED SCREENS|REPORT|%1|Company|CUSTOMISED SCREENS|REPORT").arg(Company));
    request.rebuild = true;
    desk.present(desk.run(routine, request));
    for (auto _ : state)
        desk.run(routine, request);
}

void Standalone(benchmark::State& state)
{
    open(state, "ShowStandaloneFullReport");
}

void Consolidated(benchmark::State& state)
{
    open(state, "ShowConsolidatedFullReport");
}

BENCHMARK(StandaloneSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Standalone)->Unit(benchmark::kMicrosecond);
BENCHMARK(ConsolidatedSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Consolidated)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
