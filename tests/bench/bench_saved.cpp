/*
 * Times the opening of a window with all saved outputs against reading their documents from the
 * table. Both benchmarks hold an Outputs object, which saves the documents before the timing and
 * removes them afterwards.
 */
#include "core/session/session.h"
#include "reports/desk.h"
#include "screener/model/saved/screener_store.h"
#include "support/routing_desk.h"

#include "measure_screens.h"

// "View All" with a hundred outputs of a megabyte each, against reading their documents. It may take three
// times as long.
//
//     bench_saved

namespace {

constexpr int Count = 100;

// Saves the outputs when made and removes them when destroyed, so each call of a benchmark begins
// and ends without them. It needs the database connection and the user, so it is made inside the
// benchmarks and not as a global.
class Outputs
{
public:
    Outputs()
    {
        // The saved sheet has to exist, as the result is dereferenced at once.
        ScreenerSheet sheet =
            *m_store.savedSheet(StoreKind::Screen, {StoreOwner::User, "Results", "Two Years, as Found"});
        constexpr int rows = 4000;
        // Repeats rows 1 to 4 in turn below the sheet until it has 4,000 rows; row 5, for one, is
        // a copy of row 5 % 4 + 1 = 2.
        for (int row = sheet.grid.rowCount(); row < rows; ++row)
            sheet.grid.copyRow(sheet.grid, row % 4 + 1, sheet.grid.appendRow());
        for (int i = 0; i < Count; ++i)
            m_store.saveOutput({item(i)}, sheet);
    }
    ~Outputs()
    {
        for (int i = 0; i < Count; ++i)
            m_store.remove(StoreKind::Screen, item(i));
    }

    // Names an output for saving and for removal alike. ReadDocuments finds them by the prefix
    // "Output ", so the two must change together.
    static SavedItem item(int number)
    {
        return {StoreOwner::User, "Results", "Output " + QString::number(number)};
    }

private:
    ScreenerStore m_store{*g_Connection, g_UserId};
};

void ReadDocuments(benchmark::State& state)
{
    const Outputs outputs;
    qsizetype size = 0;
    for (auto _ : state) {
        // Set back in each pass, so the counter shows the size of one reading and not a sum.
        size = 0;
        for (TRecordSet rows = g_Connection->select(
                 "SELECT QRY_DETAIL FROM SCREENERDETAILS WHERE QRY_NAME STARTING WITH 'Output '");
             !rows.Eof(); rows.MoveNext())
            size += rows.FieldAsString(0).size();
    }
    state.counters["megabytes"] = double(size) / 1e6;
}

void ViewAll(benchmark::State& state)
{
    const Outputs outputs;
    for (auto _ : state) {
        RoutingDesk desk;
        desk.present(desk.run("ViewAllScreener", {}));
        desk.activeWindow()->resize(1600, 800);
        desk.activeWindow()->grab();
    }
}

// Real time counts the waiting for the database, which the processor time of this thread would
// leave out.
BENCHMARK(ReadDocuments)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ViewAll)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
