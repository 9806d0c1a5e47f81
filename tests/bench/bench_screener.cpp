/*
 * Times the screener from its statement to the finished sheet, and the work done on a sheet
 * afterwards. The first four benchmarks share one definition from sevenTables: the bare statement,
 * the run with its event loop, the run inside a window, and statistics over its result. The
 * sorting and the weekly statistics use made-up daily prices instead, and the last one looks for a
 * company in a long grid. Definitions and test data are prepared before the timing.
 */
#include "core/login/login.h"
#include "platform/grid/grid_sort.h"
#include "platform/grid/prof_grid.h"
#include "reports/company_from_grid.h"
#include "screener/model/fields/column_of_field.h"
#include "screener/model/fields/field_catalogue.h"
#include "screener/model/run/screener_run.h"
#include "screener/model/statement/screener_money.h"
#include "screener/statistics/page/group_statistics.h"
#include "screener/statistics/page/statistics_page.h"
#include "screener/statistics/ticks.h"
#include "screener/window/output/output_page.h"
#include "screener/window/output/output_sheet.h"
#include "support/fake_desk.h"

#include "measure_screens.h"

#include <QElapsedTimer>
#include <QEventLoop>
#include <QTimer>

// A screen of all companies over seven tables, against the statement that it runs. What counts is the ratio
// of one run, and how long the event loop ever waited.
//
//     bench_screener DATAFOLDER

namespace {

// Looks up eight fields by their full path, two of them from the same table, which makes seven
// tables. It walks the whole tree for each path, so callers do it once, outside their loops.
ScreenerDefinition sevenTables()
{
    static const QStringList fields = {"FINANCE - PROFIT AND LOSS ACCOUNT - Net Sales",
                                       "FINANCE - PROFIT AND LOSS ACCOUNT - Net Profit",
                                       "FINANCE - BALANCE SHEET - Equity Capital",
                                       "FINANCE - CASH FLOW - Net Cash from Operating Activities",
                                       "FINANCE - KEY RATIOS - Return on Net Worth (%)",
                                       "FINANCE - FINANCIAL OVERVIEW - Net Worth",
                                       "RESULTS - FULL YEARLY - Net Sales",
                                       "GENERAL - COMPANY - Industry"};
    const ScreenerCatalogue catalogue(*g_Connection);
    const QList<TableNode> tree = BuildScreenerTrees(*g_Connection, "FILTERS", false, "ANALYST");
    ScreenerDefinition screen;
    screen.domain = {{"All Companies", "-1"}};
    // The paths form the outer loop, so the columns come in the order of the list and not in that
    // of the tree. Each column is made with the screen as it stands so far.
    for (const QString& path : fields) {
        for (int i = 0; i < tree.size(); ++i) {
            for (const TFldNodeInfo& field : fieldsOf(*g_Connection, tree, i, false, "ANALYST")) {
                if (pathOf(tree, i) + " - " + field.DisplayName == path)
                    screen.columns << columnOf(field, screen, catalogue);
            }
        }
    }
    // A path that matches nothing adds no column. Stopping here keeps a renamed field from quietly
    // making the screen smaller and its time better.
    if (screen.columns.size() != fields.size())
        throw std::runtime_error("A field is missing.");
    return screen;
}

void Statement(benchmark::State& state)
{
    const ScreenerDefinition screen = sevenTables();
    // The statement is generated and given its currency factors once, so the loop times only
    // running it and counting its rows.
    const QString sql =
        TScreenerCurrConv(*g_Connection, "S17", "Cr.")
            .withFactors(GenerateScreenerSql(screen, ScreenerCatalogue(*g_Connection), {}).sql);
    int rows = 0;
    for (auto _ : state)
        rows = g_Connection->select(sql).RecordCount();
    state.counters["rows"] = rows;
}

void Run(benchmark::State& state)
{
    const ScreenerDefinition screen = sevenTables();
    qint64 longest = 0;
    int rows = 0;
    for (auto _ : state) {
        ScreenerRun run(*g_Connection, screen, {.user = "ANALYST"});
        QEventLoop loop;
        // Connected before the start. The signal has to arrive while loop.exec() runs, since a
        // quit before that would have no effect.
        QObject::connect(&run, &ScreenerRun::finished, &loop, &QEventLoop::quit);
        QElapsedTimer last;
        QTimer beat;
        // The timer is due every millisecond, so the time between two ticks shows how long the
        // loop was kept busy. If a step holds it for 40 ms, the next tick comes that much late and
        // records it.
        QObject::connect(&beat, &QTimer::timeout, &loop,
                         [&] { longest = std::max(longest, last.restart()); });
        last.start();
        run.start();
        // The call to start runs outside the event loop, where no tick can measure it, so it is
        // measured by itself. The restart also keeps its time out of the first tick.
        longest = std::max(longest, last.restart());
        beat.start(1);
        loop.exec();
        rows = run.sheet().records;
    }
    state.counters["rows"] = rows;
    state.counters["longest_wait_ms"] = double(longest);
}

// As the user has it: with the sheet in the window, its columns fitted.
void RunWithSheet(benchmark::State& state)
{
    const ScreenerDefinition screen = sevenTables();
    // One page serves all passes, and each pass asks it for a new sheet.
    OutputPage page(*g_Connection, [] { return new TProfGrid; });
    page.resize(1600, 800);
    page.show();
    QEventLoop loop;
    QObject::connect(&page, &OutputPage::finished, &loop, &QEventLoop::quit);
    for (auto _ : state) {
        page.run(screen, ScreenerOutput::NewSheet);
        loop.exec();
        // Painting the grid belongs to what the user waits for, so it is inside the loop.
        page.current()->Grid->grab();
    }
    state.counters["rows"] = page.current()->facts().records;
}

// The screen above by industry, without its page.
void StatisticsByIndustry(benchmark::State& state)
{
    // The screen is run once, before the timing; the passes then work on its sheet, which the run
    // object holds and which therefore has to stay alive.
    ScreenerRun run(*g_Connection, sevenTables(), {.user = "ANALYST"});
    QEventLoop loop;
    QObject::connect(&run, &ScreenerRun::finished, &loop, &QEventLoop::quit);
    run.start();
    loop.exec();
    StatisticsChoice choice;
    choice.setFields(statisticsFields(run.sheet().grid));
    // The middle part has one mark for each field, so the fields must be set before the string is
    // built.
    tick(choice, "010|" + QString("1").repeated(choice.fields.size()) + "|110000");
    int rows = 0;
    for (auto _ : state) {
        // Starts with a single row and enough columns for the fixed ones plus one for each row of
        // the choice. The row count read afterwards tells how many rows there are with the groups
        // added.
        GridDocument page(firstField + int(choice.rows.size()), 1);
        addGroups(page, run.sheet().grid, StatisticsGroup::Industry, choice,
                  companyGroups(*g_Connection, StatisticsGroup::Industry), {});
        rows = page.rowCount();
    }
    state.counters["rows"] = rows;
}

// Daily prices of 40 companies over ten years.
ScreenerSheet dailyPrices()
{
    ScreenerSheet sheet;
    // A heading and 100,000 rows, which gives 2,500 prices for each of the 40 companies.
    sheet.grid.setSize(5, 100001);
    sheet.grid.setFixedRows(1);
    sheet.grid.setRowTexts(0, {"", "Co_Code", "Co_Name", "Date", "Closing Price"});
    for (int row = 1; row < sheet.grid.rowCount(); ++row) {
        const int company = row % 40;
        // Forty rows share a day, and every five such steps go back seven calendar days, as with
        // weeks of five trading days. Row 40 falls on 30 December and row 200 on 24 December.
        // Integer division drops the fraction at each step, so the order of the factors matters.
        const QDate day = QDate(2026, 12, 31).addDays(-row / 40 * 7 / 5);
        sheet.grid.setRowTexts(row, {QString::number(row), QString::number(company),
                                     "Company " + QString::number(company), day.toString("dd/MM/yyyy")});
        // The texts above fill the first four columns; the price is set as a number, from 100.00
        // up to 148.80.
        sheet.grid.setNumber(4, row, 100 + row % 977 * .05);
    }
    return sheet;
}

void SortPrices(benchmark::State& state)
{
    const ScreenerSheet prices = dailyPrices();
    for (auto _ : state) {
        // Sorting changes the grid in place, so each pass takes a fresh copy; otherwise all but
        // the first would sort rows already in order. The copying is part of the time.
        GridDocument grid = prices.grid;
        sortByColumns(grid, {2, 3});
    }
}

void WeeksOfPrices(benchmark::State& state)
{
    const ScreenerSheet prices = dailyPrices();
    StatisticsChoice choice;
    choice.setFields(statisticsFields(prices.grid));
    tick(choice, "100|01|110000");
    choice.periods = StatisticsChoice::Periods::Weeks;
    int rows = 0;
    for (auto _ : state) {
        // Makes the whole page anew in each pass, from prices that stay unchanged.
        const GridDocument page = statisticsPage(prices, choice).grid;
        // Taking a value from the page puts the result to use; toInt gives 0 if the cell holds no
        // number.
        rows = page.text(0, 1).toInt();
    }
    state.counters["first"] = rows;
}

void ClickOnCompany(benchmark::State& state)
{
    constexpr int companies = 5000;
    constexpr int rows = 175000;
    GridDocument grid(3, rows + 1);
    grid.setFixedRows(1);
    for (int row = 1; row <= rows; ++row) {
        // Gives each company 35 rows in a block: rows 1 to 35 belong to company 1, row 36 begins
        // company 2, and row 175,000 ends company 5,000.
        const int company = (row - 1) * companies / rows + 1;
        grid.setText(1, row, QString::number(company));
        grid.setText(2, row, "Company " + QString::number(company));
    }
    FakeDesk desk;
    for (auto _ : state)
        SelectCompanyFromGrid(desk, {"COMPANY", "7", "Company 7"}, grid, 2, 1);
}

// Processor time is taken for the whole process, so work on other threads is counted, while real
// time decides how many passes are made.
BENCHMARK(Statement)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(Run)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(RunWithSheet)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(StatisticsByIndustry)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(SortPrices)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(WeeksOfPrices)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(ClickOnCompany)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
