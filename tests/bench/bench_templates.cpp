#include "core/prices/prices.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/holders.h"
#include "reports/blocks/peers.h"
#include "support/routing_desk.h"
#include "templates/engine/template_report.h"
#include "templates/sections/market/contracts.h"
#include "templates/sections/template_section.h"

#include "measure_screens.h"

// Filling reports that templates lay out, against the statements that they run. What counts is the ratio of
// one run.

namespace {

ScreenRequest requestFor(const QString& name)
{
    const QString screen = "CUSTOMISED SCREENS|SCHEDULEFMT" + name + "~SCHEDULEDET" + name;
    return requestFrom("COMPANY|" + screen + "|6|Company|" + screen);
}

void read(const QString& sql, const SqlValues& values = {6})
{
    benchmark::DoNotOptimize(g_Connection->select(sql, values).RecordCount());
}

// Names that come from data are looked up before they are used.
void readFigures(const QStringList& tables)
{
    for (const QString& table : tables) {
        read("SELECT TRIM(RDB$FIELD_NAME) FROM RDB$RELATION_FIELDS WHERE RDB$RELATION_NAME = ?", {table});
        read(QString("SELECT * FROM %1 WHERE CO_CODE = ? ORDER BY YRC DESC").arg(table));
    }
}

void readLayout(const QString& name)
{
    read("SELECT SCHID, SCHORDER, SCHNAME, DISPNAME, ROWNO, COLNO, COLMERGE, ROWMERGE, BOLD, FORMAT, "
         "PERIODTYPE, PERIOD, QUERY, \"TYPE\" FROM SCHEDULEFMT" +
             name + " WHERE ACTIVE = 'T'",
         {});
    read("SELECT * FROM SCHEDULEDET" + name + " WHERE ACTIVE = 'T'", {});
    read("SELECT SCHID, RAW, QUERY, COLMERGE, ACTIVE FROM SCHEDULEFMT WHERE SCHID IN (1, 12, 13, 14)", {});
    read("SELECT TRIM(IND_S_NAME), TRIM(HSE_S_NAME) FROM MASTER WHERE CO_CODE = ?");
}

void AccountsSql(benchmark::State& state)
{
    for (auto _ : state) {
        readLayout("STAND");
        readFigures({"AG", "AG", "HY3", "KEYFINRATIOS"}); // figures and their growth
    }
}

void ChartSql(benchmark::State& state)
{
    for (auto _ : state) {
        readLayout("LUMBRIX");
        readFigures({"AG", "FINVIEW"});
        read("SELECT * FROM GRAPHMASTER WHERE GRAPHID = ?", {15});
        read("SELECT * FROM WEEKLY_DLYPRICEBSE(?, 20558, '12/30/2025', '12/30/2026', 'DLYPRICEBSE', 0)");
    }
}

// The same window filled again, as after another company was chosen.
void open(benchmark::State& state, const char* name)
{
    RoutingDesk desk;
    ScreenRequest request = requestFor(name);
    request.rebuild = true;
    desk.present(desk.run("ShowTemplateReport", request));
    for (auto _ : state)
        desk.run("ShowTemplateReport", request);
}

void Accounts(benchmark::State& state)
{
    open(state, "STAND");
}

void Chart(benchmark::State& state)
{
    open(state, "LUMBRIX");
}

// What a section writes, against what it reads.
void section(benchmark::State& state, const char* name)
{
    const QString detail = "SCHEDULEDET" + QString(name);
    const TemplateKey key{"SCHEDULEFMT" + QString(name), detail};
    const TemplateLayout layout = readTemplate(*g_Connection, key, templateOptions(key));
    const TemplateReport filled = fillTemplate(*g_Connection, layout, 6);
    for (auto _ : state) {
        TemplateReport report = filled;
        writeTemplateSection(detail, *g_Connection, 6, report);
    }
}

void SegmentsSql(benchmark::State& state)
{
    for (auto _ : state)
        read("SELECT * FROM SEGMENTRESULT WHERE CO_CODE = ? AND SEGTYPE = 1 AND RTYPE = 'Q' ORDER BY YRC "
             "DESC");
}

void GrowthSql(benchmark::State& state)
{
    for (auto _ : state) {
        for (const char* table : {"AG", "HILOW", "QUARTERLY"})
            read(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table));
    }
}

void ProductsSql(benchmark::State& state)
{
    for (auto _ : state) {
        for (const char* table : {"FINPROD", "RAWPROD", "AG"})
            read(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table));
    }
}

void DerivativesSql(benchmark::State& state)
{
    for (auto _ : state) {
        benchmark::DoNotOptimize(readContracts(*g_Connection, 6, 9));
        read("SELECT FIRST 9 \"DATE\", \"CLOSE\", DMCAP FROM DLYPRICENSE WHERE CO_CODE = ? ORDER BY \"DATE\" "
             "DESC");
    }
}

void PeersSql(benchmark::State& state)
{
    const DateRange year{QDate(2025, 12, 31), QDate(2026, 12, 31)};
    for (auto _ : state) {
        benchmark::DoNotOptimize(readHolders(*g_Connection, 6, 4));
        for (const Peer& peer : readPeers(*g_Connection, 6))
            benchmark::DoNotOptimize(readDays(*g_Connection, Exchange::Bse, peer.company, year));
        benchmark::DoNotOptimize(readDays(*g_Connection, Exchange::Bse, SensexCode, year));
        read("SELECT * FROM ZRELMGLANCE(?)");
        benchmark::DoNotOptimize(graphMasterChart(*g_Connection, 15, 6));
    }
}

BENCHMARK(SegmentsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(section, Segments, "INDSEC")->Unit(benchmark::kMicrosecond);
BENCHMARK(GrowthSql)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(section, Growth, "VOLK")->Unit(benchmark::kMicrosecond);
BENCHMARK(ProductsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(section, Products, "INDSECT")->Unit(benchmark::kMicrosecond);
BENCHMARK(DerivativesSql)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(section, Derivatives, "MELVARD")->Unit(benchmark::kMicrosecond);
BENCHMARK(PeersSql)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(section, Peers, "CAG")->Unit(benchmark::kMicrosecond);
BENCHMARK(AccountsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Accounts)->Unit(benchmark::kMicrosecond);
BENCHMARK(ChartSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(Chart)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
