/*
 * Times filling, editing, sorting and column fitting on grids of 100,000 rows by 20 columns. One
 * builder supplies texts, another numbers; the number grid is built once and copied by the
 * benchmarks that change it. Their setup stands before the state loop and so stays out of the
 * times, while the fill benchmarks build their grid inside it.
 */
#include "platform/grid/grid_document.h"
#include "platform/grid/grid_fit.h"
#include "platform/grid/grid_sort.h"

#include <benchmark/benchmark.h>

#include <QGuiApplication>

#include <malloc.h>

namespace {

constexpr int rows = 100000, cols = 20;

QStringList someTexts()
{
    QStringList texts;
    // 7919 shares no factor with 1000, so the thousand texts all differ but come out of order:
    // "0.25", "919.25", "838.25".
    for (int i = 0; i < 1000; ++i)
        texts.append(QString::number(i * 7919 % 1000) + ".25");
    return texts;
}

GridDocument filledWithTexts()
{
    static const QStringList texts = someTexts();
    GridDocument grid(cols, rows);
    for (int row = 0; row < rows; ++row) {
        for (int col = 0; col < cols; ++col) {
            const QString& text = texts.at((row * 31 + col) % 1000);
            grid.setText(col, row,
                         QString(text.constData(), text.size())); // no shared texts, as from a query
        }
    }
    return grid;
}

GridDocument filledWithNumbers()
{
    GridDocument grid(cols, rows);
    grid.setFixedRows(1);
    for (int row = 0; row < rows; ++row) {
        // The remainder scatters the values, and as 100003 is a prime above the row count, no
        // value comes twice in a column. In column 0, row 1 holds 7919 / 7.0 but row 13 only 2944
        // / 7.0.
        for (int col = 0; col < cols; ++col)
            grid.setNumber(col, row, (row * 7919LL + col) % 100003 / 7.0);
    }
    return grid;
}

const GridDocument& numbers()
{
    static const GridDocument grid = filledWithNumbers();
    return grid;
}

void fillTexts(benchmark::State& state)
{
    for (auto _ : state) {
        // glibc counts blocks got by mmap in hblkhd and the others in uordblks, so both are added.
        // The grid must still be alive at the second reading.
        const size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
        const GridDocument grid = filledWithTexts();
        state.counters["bytes_per_cell"] =
            double(mallinfo2().uordblks + mallinfo2().hblkhd - before) / (rows * cols);
    }
}

void fillNumbers(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(filledWithNumbers());
}

void fillFormattedRows(benchmark::State& state)
{
    for (auto _ : state) {
        GridDocument grid(cols, rows);
        for (int row = 0; row < rows; ++row) {
            for (int col = 0; col < cols; ++col) {
                grid.setNumber(col, row, row + col);
                grid.setFormat(col, row, {.colour = row % 2 ? Qt::red : Qt::blue, .align = Qt::AlignRight});
            }
        }
    }
}

void insertAndRemoveRowInTheMiddle(benchmark::State& state)
{
    GridDocument grid = numbers();
    // One write before the timing, so that whatever the first change after copying costs does not
    // fall into the loop.
    grid.setText(0, 0, "own copy");
    for (auto _ : state) {
        grid.openRow(rows / 2, 5);
        grid.closeRow(rows / 2);
    }
}

void changeAfterSnapshot(benchmark::State& state)
{
    GridDocument grid = numbers();
    for (auto _ : state) {
        const GridDocument snapshot = grid;
        // The snapshot is still alive here, so each pass writes to a grid that has a living copy.
        grid.setText(3, rows / 2, "changed");
    }
}

void sortNumbers(benchmark::State& state)
{
    GridDocument grid = numbers();
    int col = 0;
    for (auto _ : state)
        sortByColumns(grid, {col++ % cols});
}

void sortNames(benchmark::State& state)
{
    GridDocument grid(cols, rows);
    for (int row = 0; row < rows; ++row)
        grid.setText(0, row, "Company " + QString::number(row * 7919LL % 100003, 36));
    bool descending = false;
    // The order flips with each pass, descending first, so no pass finds the rows already in the
    // order it asks for.
    for (auto _ : state)
        sortByColumns(grid, {0}, descending = !descending);
}

void fitAllColumns(benchmark::State& state)
{
    GridDocument grid = filledWithTexts();
    for (auto _ : state)
        autoSizeGrid(grid);
}

} // namespace

BENCHMARK(fitAllColumns)->Unit(benchmark::kMillisecond);
BENCHMARK(fillTexts)->Unit(benchmark::kMillisecond);
BENCHMARK(fillNumbers)->Unit(benchmark::kMillisecond);
BENCHMARK(fillFormattedRows)->Unit(benchmark::kMillisecond);
BENCHMARK(insertAndRemoveRowInTheMiddle)->Unit(benchmark::kMillisecond);
BENCHMARK(changeAfterSnapshot)->Unit(benchmark::kMillisecond);
BENCHMARK(sortNumbers)->Unit(benchmark::kMillisecond);
BENCHMARK(sortNames)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv)
{
    // Qt picks its platform when the application object is built, so this has to come first.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv); // for the fonts
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
