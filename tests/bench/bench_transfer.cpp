#include "core/session/session.h"
#include "sector/transfer/screen_links.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// The companies of a product, and twenty of them compared, with 5,000 companies:
//
//     make_sample_database --companies 5000 --out FOLDER && bench_transfer FOLDER
//
// Product details should take at most 1.5 times their SQL, a comparison what the statement of a peer set of
// as many companies takes.

namespace {

const QString Product = "30049099"; // tablets and capsules, which many companies sell and many need

void DetailsSql(benchmark::State& state)
{
    for (auto _ : state) {
        for (const char* table : {"SELLERS", "BUYERS"})
            g_Connection->select(
                QString("SELECT * FROM %1 WHERE PRCODEN STARTING WITH ? ORDER BY CO_NAME").arg(table),
                {Product});
    }
}

// The same window filled again.
void Details(benchmark::State& state)
{
    RoutingDesk desk;
    ScreenLink step = companiesOf(Product);
    step.request.rebuild = true;
    desk.present(desk.run(step.routine, step.request));
    for (auto _ : state)
        desk.run(step.routine, step.request);
}

ScreenRequest comparisonOf(const QString& node)
{
    ScreenRequest request;
    request.package = "7";
    request.module = "PRODUCT";
    request.hChild = request.dChild = node;
    for (TRecordSet companies = g_Connection->select(
             "SELECT FIRST 20 CO_CODE, CO_NAME FROM SELLERS WHERE PRCODEN = ? ORDER BY CO_NAME", {Product});
         !companies.Eof(); companies.MoveNext()) {
        request.codes << companies.FieldAsString(0);
        request.names << companies.FieldAsString(1);
    }
    return request;
}

void Compare(benchmark::State& state, const char* node)
{
    RoutingDesk desk;
    const ScreenRequest request = comparisonOf(node);
    desk.present(desk.open(request));
    for (auto _ : state)
        desk.open(request);
}

void PeerSet(benchmark::State& state)
{
    const QStringList companies = comparisonOf("COST").codes;
    g_Connection->execute("DELETE FROM PEERSET WHERE PS_NAME = 'Twenty'");
    for (const QString& code : companies)
        g_Connection->execute(
            "INSERT INTO PEERSET (PS_NAME, PS_TYPE, USERID, CO_CODE) VALUES ('Twenty', 'COM', ?, ?)",
            {g_UserId, code.toInt()});
    RoutingDesk desk;
    ScreenRequest request;
    request.module = "PEERSET";
    request.hParent = "FINANCE";
    request.hChild = "BALANCE SHEET";
    request.code = request.coName = "Twenty";
    request.options = {{"detail", "Comparative"}, {"period", "Latest"}};
    desk.present(desk.run("ShowGroupBalanceSheet", request));
    for (auto _ : state)
        desk.run("ShowGroupBalanceSheet", request);
}

BENCHMARK(DetailsSql)->Unit(benchmark::kMillisecond);
BENCHMARK(Details)->Unit(benchmark::kMillisecond);
BENCHMARK(PeerSet)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Compare, Cost, "COST")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Compare, BalanceSheet, "BALANCE SHEET")->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
