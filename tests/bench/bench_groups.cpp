#include "core/figures/group_books.h"
#include "core/session/session.h"
#include "reports/desk.h"
#include "reports/windows/frm_bs_pl.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// The largest group, which with 5,000 companies has 2,800 of them:
//
//     make_sample_database --companies 5000 --out FOLDER && bench_groups FOLDER
//
// Reading it should take at most twice as long as letting the server add it up, showing its companies side by
// side at most three times as long as reading.

namespace {

const CompanyCodes& members()
{
    static const CompanyCodes members = GetCoCodeList("HOUSE", "4-INDP");
    return members;
}

void ServerAddsUp(benchmark::State& state)
{
    QStringList sums{"COUNT(*)"};
    for (const LayoutRow& row : readLayout(*g_Connection, "FINANCE_FMT", {"GEN", "P"})) {
        if (!row.field.isEmpty())
            sums << "SUM(" + row.field + ")";
    }
    const QString books =
        " FROM AG D JOIN (SELECT DISTINCT CO_CODE FROM (" + members().sql + ")) G ON G.CO_CODE = D.CO_CODE";
    for (auto _ : state) {
        TRecordSet years = g_Connection->select(
            "SELECT FIRST 5 DISTINCT D.\"YEAR\"" + books + " ORDER BY 1 DESC", members().values);
        years.MoveLast();
        SqlValues values = members().values;
        values.add("OLDEST", years.FieldAsInteger(0));
        g_Connection->select("SELECT " + sums.join(", ") + books +
                                 " JOIN YRCLATEST L ON L.CO_CODE = D.CO_CODE AND L.YRC_AG = D.YRC",
                             members().values);
        g_Connection->select("SELECT \"YEAR\", " + sums.join(", ") + books +
                                 " WHERE D.\"YEAR\" >= :OLDEST GROUP BY 1",
                             values);
    }
}

void Read(benchmark::State& state)
{
    for (auto _ : state)
        GroupBooks(*g_Connection, members(), "GEN",
                   {{.figures = "AG", .layout = "FINANCE_FMT", .statement = "P"}}, 5);
}

// The same window filled again, as Go does.
void fill(benchmark::State& state, const QVariantMap& options)
{
    RoutingDesk desk;
    ScreenRequest request = requestFrom("HOUSE|FINANCE|PROFIT AND LOSS|4-INDP");
    request.options = options;
    desk.present(desk.run("ShowGroupProfitLoss", request));
    for (auto _ : state)
        desk.run("ShowGroupProfitLoss", request);
}

void ShowAddedUp(benchmark::State& state)
{
    fill(state, {});
}

void ShowSideBySide(benchmark::State& state)
{
    fill(state, {{"detail", "Comparative"}, {"period", "Latest"}});
}

BENCHMARK(ServerAddsUp)->Unit(benchmark::kMillisecond);
BENCHMARK(Read)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowAddedUp)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowSideBySide)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
