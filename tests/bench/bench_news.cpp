/*
 * Compares the search of the news archive with the bare statement that finds the same word, and
 * times the filling of a whole page. The items of a test database are first multiplied to about
 * 100,000 by fill, once and before the benchmarks start. Search and FillPage drive the event loop
 * by hand, so that they can time each round of events as well as the whole.
 */
#include "core/session/session.h"
#include "news/archive/frm_palvo.h"
#include "news/archive/news_output.h"
#include "news/archive/news_page.h"
#include "news/archive/news_search.h"
#include "support/database/test_session.h"
#include "support/fake_desk.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QElapsedTimer>
#include <QEventLoop>

// Finding a word among 100,000 items of a half-year: at most 1.5 times the time of the statement that finds
// it, and no step may hold the window longer than 100 ms (counter "longest").

namespace {

// 184 days, the same number over which fill spreads its copies.
const DateRange HalfYear{{2026, 7, 1}, {2026, 12, 31}};

// CONTAINING ignores case and matches inside a text, so no index helps it and the texts have to be
// read. The word is bound twice, once for the caption and once for the text.
void Sql(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(
            g_Connection
                ->select("SELECT N.SR_NO, N.\"DATE\", N.PUBCODE, N.CAPTION FROM NEWSCODE2602 N "
                         "JOIN NEWSTEXT2602 T ON T.SR_NO = N.SR_NO WHERE N.\"DATE\" BETWEEN ? AND ? "
                         "AND (N.CAPTION CONTAINING ? OR T.MEMO CONTAINING ?) ORDER BY N.\"DATE\" DESC",
                         {HalfYear.first, HalfYear.last, "singapore", "singapore"})
                .RecordCount());
}

void Search(benchmark::State& state)
{
    qint64 longest = 0;
    for (auto _ : state) {
        NewsSearch search({.days = HalfYear, .words = {"singapore"}});
        bool done = false;
        // Connected after the search is made, which works because the signal comes while events
        // are handled in the loop below.
        QObject::connect(&search, &NewsSearch::finished, [&] { done = true; });
        while (!done) {
            QElapsedTimer step;
            step.start();
            QCoreApplication::processEvents();
            // Whole milliseconds of one round of events, which may hold several of them. The
            // maximum is kept over all passes, so one slow round in any pass shows.
            longest = std::max(longest, step.elapsed());
        }
    }
    state.counters["longest"] = double(longest);
}

// All 100,000 items into a page of the archive's window.
void FillPage(benchmark::State& state)
{
    FakeDesk desk;
    qint64 longest = 0;
    for (auto _ : state) {
        TPalvoForm window(desk);
        window.search({.period = AnyDays, .days = HalfYear});
        while (window.output->isSearching()) {
            QElapsedTimer step;
            step.start();
            QCoreApplication::processEvents();
            longest = std::max(longest, step.elapsed());
        }
        // Shows with the result how many items the page really held, so a search that found too
        // little is noticed.
        state.counters["items"] = double(window.output->current()->items().size());
    }
    state.counters["longest"] = double(longest);
}

BENCHMARK(FillPage)->Unit(benchmark::kMillisecond);
BENCHMARK(Sql)->Unit(benchmark::kMillisecond);
BENCHMARK(Search)->Unit(benchmark::kMillisecond);

// The items that are there, many times over, spread over the half-year.
void fill(TFIBXConnection& database)
{
    const char* const copy = R"(
        EXECUTE BLOCK AS DECLARE I INTEGER = 1; DECLARE N INTEGER; BEGIN
            SELECT COUNT(*) FROM NEWSCODE2602 INTO N;
            WHILE (I <= 100000 / N) DO BEGIN
                INSERT INTO NEWSCODE2602 (SR_NO, "DATE", PUBCODE, CAPTION)
                SELECT SR_NO + :I * 1000000, DATEADD(DAY, MOD(SR_NO + :I, 184), DATE '2026-07-01'), PUBCODE, CAPTION
                FROM NEWSCODE2602 WHERE SR_NO < 1000000;
                INSERT INTO NEWSTEXT2602 (SR_NO, CAPTION, MEMO)
                SELECT SR_NO + :I * 1000000, CAPTION, MEMO FROM NEWSTEXT2602 WHERE SR_NO < 1000000;
                I = I + 1;
            END
        END)";
    database.execute(copy);
    // Firebird does not renew the selectivity of an index as rows are added, so without this the
    // statements would be planned for the small tables. The names are trimmed because the system
    // table pads them with blanks.
    database.execute("EXECUTE BLOCK AS DECLARE NAME VARCHAR(63); BEGIN FOR SELECT RDB$INDEX_NAME FROM "
                     "RDB$INDICES WHERE RDB$RELATION_NAME STARTING WITH 'NEWS' INTO NAME DO "
                     "EXECUTE STATEMENT 'SET STATISTICS INDEX \"' || TRIM(NAME) || '\"'; END");
}

} // namespace

int main(int count, char** arguments)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(count, arguments);
    TestSession session;
    // Done before the benchmarks run, so the copying is in none of the times.
    fill(session.connection());
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
