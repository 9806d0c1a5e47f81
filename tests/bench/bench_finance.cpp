/*
 * Sets the time of filling finance screens beside that of SQL statements written out by hand. For
 * the balance sheet there are also an empty window and a new one, to separate the cost of the
 * window from that of its figures. The table Others describes the remaining screens, and main
 * registers an SQL and a Fill benchmark for each of its rows. The Fill functions run the screen
 * once before the timed loop and then repeat the same request.
 */
#include "core/session/session.h"
#include "reports/windows/frm_bs_pl.h"
#include "support/fake_desk.h"

#include "measure_screens.h"

// Opening a company's balance sheet, and its results at a glance, against the statements that it runs. What
// counts is the ratio of one run.

namespace {

const char* screen = "BALANCE SHEET";

// Builds the request for the balance sheet of company 6. The benchmarks for other screens start
// from it and replace hParent and hChild, while dParent and dChild keep their values.
ScreenRequest request(const char* detail)
{
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = request.dParent = "FINANCE";
    request.hChild = request.dChild = screen;
    request.code = "6";
    request.coName = "Company";
    request.options = {{"detail", detail}, {"view", "Actual"}};
    return request;
}

// anew: the server prepares every statement again, as for a client that keeps none of them.
void runSql(bool detailed, bool anew = false)
{
    // Counts over all calls, so that no two of them share a mark. The first call with anew adds a
    // comment holding 1 to its statements, the next one 2, and the changed text keeps an earlier
    // prepared statement from being used again.
    static int run = 0;
    const QString mark = anew ? QString(" /* %1 */").arg(++run) : QString();
    const auto read = [&](const QString& sql, const SqlValues& values) {
        benchmark::DoNotOptimize(g_Connection->select(sql + mark, values).RecordCount());
    };
    read("SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?", {6});
    read("SELECT * FROM AG WHERE CO_CODE = ?", {6});
    read("SELECT * FROM FINANCE_FMT WHERE \"TYPE\" = ? AND BOP = ? AND DISPLAY_DETAILED = 'T'", {"GEN", "B"});
    // The condensed sheet needs these three statements, the detailed one seven: four more for the
    // subdivisions and the three tables below.
    if (!detailed)
        return;
    read("SELECT * FROM FINSUBDIV_FMT WHERE MAINTYPE = ? AND \"TYPE\" = ? AND DISPLAY_DETAILED = 'F'",
         {"B", "GEN"});
    for (const char* table : {"BS1", "BS2", "NETBLOCK"})
        read(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table), {6});
}

void Sql(benchmark::State& state)
{
    for (auto _ : state)
        runSql(state.range(0));
}

void SqlAnew(benchmark::State& state)
{
    for (auto _ : state)
        runSql(state.range(0), true);
}

// The same window filled again, as Go does.
void Fill(benchmark::State& state)
{
    FakeDesk desk;
    const ScreenRequest asked = request(state.range(0) ? "Detailed" : "Condensed");
    // The screens have to be registered before run can find one by its name.
    desk.registry.addAll();
    // The first run makes the window and is not timed.
    desk.present(desk.run("ShowFinanceScreen", asked));
    for (auto _ : state)
        desk.run("ShowFinanceScreen", asked);
}

// The least that any screen costs: the same window without figures, shown and painted.
void Empty(benchmark::State& state)
{
    FakeDesk desk;
    for (auto _ : state) {
        // Asks for the window directly instead of running the screen, so no figures are read and
        // no registry is needed.
        auto* window = desk.windowFor<TFrmBsPL>(request("Condensed"));
        window->resize(1000, 800);
        desk.present(ScreenResult::window(window));
        QCoreApplication::processEvents();
        delete window;
    }
}

// With a new window, shown and painted.
void Open(benchmark::State& state)
{
    FakeDesk desk;
    const ScreenRequest asked = request(state.range(0) ? "Detailed" : "Condensed");
    desk.registry.addAll();
    for (auto _ : state) {
        const ScreenResult result = desk.run("ShowFinanceScreen", asked);
        result.window()->resize(1000, 800);
        desk.present(result);
        QCoreApplication::processEvents();
        // The window has to go before the next round, or that round would fill it again instead of
        // making a new one. Its deletion is timed as well.
        delete result.window();
    }
}

void ResultsSql(benchmark::State& state)
{
    // Most of the statements ask for company 6, so that is the default; the layout statement
    // passes its own value.
    const auto read = [](const QString& sql, const SqlValues& values = {6}) {
        benchmark::DoNotOptimize(g_Connection->select(sql, values).RecordCount());
    };
    for (auto _ : state) {
        read("SELECT * FROM QUARTERLY_DISP_FMT WHERE \"TYPE\" = ? AND DISPLAY_DETAILED = 'T'", {"GEN"});
        // Both tables take the same three statements, so one round runs seven with the layout.
        // DISP_TYPE is read twice on purpose here, once for each table.
        for (const char* table : {"QUARTERLY", "HYREPORTED"}) {
            read("SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?");
            read(QString("SELECT * FROM %1 WHERE CO_CODE = ?").arg(table));
            read(QString("SELECT D.*, L.FACTOR FROM %1 D JOIN HILOW L ON L.CO_CODE = D.CO_CODE AND "
                         "L.YRC = D.YRC WHERE D.CO_CODE = ?")
                     .arg(table));
        }
    }
}

void ResultsFill(benchmark::State& state)
{
    FakeDesk desk;
    ScreenRequest asked = request("");
    asked.hParent = "QUARTERLY";
    asked.hChild = "RESULTS AT A GLANCE";
    desk.registry.addAll();
    desk.present(desk.run("ShowFinanceScreen", asked));
    for (auto _ : state)
        desk.run("ShowFinanceScreen", asked);
}

// Every other screen of a company against what it reads, for the ratio of both.
struct OtherScreen
{
    const char* parent;
    const char* name;
    QStringList tables; // read whole, for one company
    // Read without a company. An entry may carry its own WHERE, as the one for LATEST RESULTS
    // does.
    QStringList layouts;
};

// The alias D is needed: OtherSql filters by D.CO_CODE, since CO_CODE alone would be ambiguous
// between the two joined tables.
const char* const WithFactors = "CONQUARTERLY D JOIN HILOW L ON L.CO_CODE = D.CO_CODE AND L.YRC = D.YRC";

// A subquery in the place of a table, so that its own conditions apply before the company is
// chosen. The alias D stands outside the parentheses, where the filter can reach it.
const char* const SegmentQuarters = "(SELECT * FROM SEGMENTRESULT WHERE SEGTYPE = 1 AND RTYPE = 'Q') D";
const char* const SegmentYears = "(SELECT * FROM SEGMENTRESULT WHERE SEGTYPE = 1 AND RTYPE = 'F') D";

// A table named twice in a row is read twice, so the lists count reads and not just different
// tables.
const OtherScreen Others[] = {
    {"FINANCE", "CASH FLOW", {"CASHFLOW"}, {"CF_CONDENSED_FMT"}},
    {"FINANCE", "BALANCE SHEET ABSTRACT", {"ABSTRACT"}, {"ABSTRACT_DISP_FMT"}},
    {"FINANCE", "FINANCIAL OVERVIEW", {"FINVIEW"}, {"FINVIEW_DISP_FMT_PLUS"}},
    {"FINANCE", "FUNDS FLOW", {"FUNDFLOW"}, {"FUNDFORMAT"}},
    {"RATIOS", "KEY FINANCIAL RATIOS", {"KEYFINRATIOS"}, {"KEYFINRATIOS_FMT"}},
    {"QUARTERLY", "LATEST RESULTS", {"LATRES"}, {"GENDISPFMT WHERE SUBMODULE = 'LATEST RESULTS'"}},
    {"QUARTERLY", "TRAILING QUARTERS", {"QUARTERLY", "QUARTERLY"}, {"TTM_DISP_FMT"}},
    {"QUARTERLY", "TRAILING QUARTERLY RESULTS", {"QUARTERLY"}, {"QUARTERLY_TRAIL_DISP_FMT"}},
    {"QUARTERLY", "INDEXING", {"QUARTERLY", "QUARTERLY"}, {"RESULT_INDEX_DISP_FMT"}},
    {"QUARTERLY", "CONSOLIDATED RESULTS", {WithFactors, WithFactors}, {"CONH_QUARTERLY_DISP_FMT"}},
    {"FINANCE", "SEGMENT FINANCE", {"FINSEG", "FINSEGCA"}, {"SEGMENT_DISP_FMT", "SEGMENT_SUB_DISP_FMT"}},
    {"QUARTERLY", "FORMAT ANALYSIS", {"QUARTERLY", SegmentQuarters, SegmentYears}, {"FORMATANALYSIS"}},
    {"QUARTERLY",
     "RESULTS ANALYSIS",
     {"QUARTERLY", "QUARTERLY", "HY3", "HY3", SegmentQuarters, SegmentYears},
     {"RESULTS_ANALYSIS_FMT", "RESULTS_ANALYSIS_FMT"}},
    {"QUARTERLY",
     "RESULTS ANALYSIS(A)",
     {"QUARTERLY", "QUARTERLY", "HY3", "HY3", SegmentQuarters, SegmentYears, "HILOW", "FINVIEW"},
     {"RESULTS_ANALYSIS_FMT_OSKEL", "RESULTS_ANALYSIS_FMT_OSKEL"}},
    {"QUARTERLY",
     "RESULTS ANALYSIS(AA)",
     {"QUARTERLY", "QUARTERLY", SegmentQuarters, SegmentYears},
     {"\"RESULT_ANALYSIS(AA)_FMT\""}},
};

void OtherSql(benchmark::State& state, const OtherScreen& other)
{
    for (auto _ : state) {
        g_Connection->selectValue("SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?", {6});
        // A space tells a join or subquery from a plain name: CASHFLOW is filtered by CO_CODE,
        // WithFactors by D.CO_CODE. A new entry with a space in it must therefore define the alias
        // D.
        for (const QString& table : other.tables)
            benchmark::DoNotOptimize(
                g_Connection
                    ->select("SELECT * FROM " + table +
                                 (table.contains(' ') ? " WHERE D.CO_CODE = ?" : " WHERE CO_CODE = ?"),
                             {6})
                    .RecordCount());
        for (const QString& layout : other.layouts)
            benchmark::DoNotOptimize(g_Connection->select("SELECT * FROM " + layout).RecordCount());
    }
}

// Looks the screen up by parent and name, so both must match what ShowFinanceScreen expects.
void OtherFill(benchmark::State& state, const OtherScreen& other)
{
    FakeDesk desk;
    ScreenRequest asked = request("");
    asked.hParent = other.parent;
    asked.hChild = other.name;
    desk.registry.addAll();
    desk.present(desk.run("ShowFinanceScreen", asked));
    for (auto _ : state)
        desk.run("ShowFinanceScreen", asked);
}

BENCHMARK(ResultsSql)->Unit(benchmark::kMicrosecond);
BENCHMARK(ResultsFill)->Unit(benchmark::kMicrosecond);
BENCHMARK(Sql)->ArgName("detailed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(SqlAnew)->ArgName("detailed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(Fill)->ArgName("detailed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
BENCHMARK(Empty)->Unit(benchmark::kMicrosecond);
BENCHMARK(Open)->ArgName("detailed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int argc, char** argv)
{
    // Registered from the table at run time, so a new row in Others gets its pair, such as "CASH
    // FLOW SQL" and "CASH FLOW Fill", without further code. This has to happen before
    // measureScreens takes over.
    for (const OtherScreen& other : Others) {
        const std::string name = other.name;
        benchmark::RegisterBenchmark((name + " SQL").c_str(), OtherSql, other)->Unit(benchmark::kMicrosecond);
        benchmark::RegisterBenchmark((name + " Fill").c_str(), OtherFill, other)
            ->Unit(benchmark::kMicrosecond);
    }
    return measureScreens(argc, argv);
}
