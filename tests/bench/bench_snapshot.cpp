#include "core/prices/risk.h"
#include "core/session/session.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// Opening a company's snapshot against the statements that it runs. What counts is the ratio of one run.

namespace {

constexpr int company = 6;

void readOnce()
{
    const auto read = [](const char* sql) {
        benchmark::DoNotOptimize(g_Connection->select(sql, {company}).RecordCount());
    };
    for (const char* table : {"AG", "QUARTERLY", "HILOW", "LATESTEQC", "RATIOS", "COMPDATA", "SEBI"})
        read(qPrintable(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table)));
    read("SELECT FIRST 2 D.*, L.* FROM DLYPRICEBSE D LEFT JOIN LATESTEQC L ON L.CO_CODE = D.CO_CODE "
         "WHERE D.CO_CODE = ? ORDER BY D.\"DATE\" DESC");
    read("SELECT FIRST 2 D.*, L.* FROM DLYPRICENSE D LEFT JOIN LATESTEQC L ON L.CO_CODE = D.CO_CODE "
         "WHERE D.CO_CODE = ? ORDER BY D.\"DATE\" DESC");
    read("SELECT FIRST 1 NPROMOTER FROM HOLDINGSIND WHERE CO_CODE = ? ORDER BY \"DATE\" DESC");
    read(
        "SELECT SUM(S.MKTCAP), SUM(S.RLFYNP) FROM INDCDATA OWN JOIN INDCDATA I ON I.NEW335 = OWN.NEW335 JOIN "
        "SCOREBOARD S ON S.SNO = I.CO_CODE WHERE OWN.CO_CODE = ?");
    read("SELECT FIRST 4 DISTINCT \"DATE\", CAPTION, SR_NO FROM NEWSCODE WHERE CO_CODE = ? ORDER BY \"DATE\" "
         "DESC");
    read("SELECT N.CO_OLDNAME, M.IND_S_NAME FROM NEWCOMPDATA N JOIN MASTER M ON M.CO_CODE = N.CO_CODE WHERE "
         "M.CO_CODE = ?");
    // A year of the share and the index on each exchange, the share's once more for the chart
    for (const Exchange exchange : {Exchange::Bse, Exchange::Nse}) {
        const DateRange dates = daysUpToLastPrice(exchange, company);
        for (const int code : {company, exchange == Exchange::Bse ? SensexCode : NiftyCode})
            benchmark::DoNotOptimize(readDays(exchange, code, dates).size());
    }
    benchmark::DoNotOptimize(
        readDays(Exchange::Bse, company, daysUpToLastPrice(Exchange::Bse, company)).size());
}

void Sql(benchmark::State& state)
{
    for (auto _ : state)
        readOnce();
}

// The same window filled again, as when the currency is changed.
void Snapshot(benchmark::State& state)
{
    RoutingDesk desk;
    const ScreenRequest request =
        requestFrom(QString("COMPANY|GENERAL|SNAPSHOT|%1|Company|GENERAL|SNAPSHOT").arg(company));
    desk.present(desk.run("ShowSnapshot", request));
    for (auto _ : state)
        desk.run("ShowSnapshot", request);
}

BENCHMARK(Sql)->Unit(benchmark::kMillisecond);
BENCHMARK(Snapshot)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
