/*
 * Times opening a balance sheet and then the ways of writing it: alone into a workbook, as a
 * document, and as a further sheet in a workbook that already holds a large grid. The writing
 * benchmarks share Opened, which holds one open report and a temporary folder, and so leave the
 * opening out of their time. WriteCells writes the large grid alone, to show what its cells cost.
 */
#include "core/session/session.h"
#include "export/save/document/document_writer.h"
#include "export/save/report_sheet.h"
#include "export/save/workbook/workbook_file.h"
#include "platform/grid/grid_document.h"
#include "support/routing_desk.h"

#include <QTemporaryDir>

#include "measure_screens.h"

// Writing a report against opening it, and adding one to a large workbook against writing it alone. What
// counts is the ratio of one run.

namespace {

const char* const Screen = "COMPANY|FINANCE|BALANCE SHEET|6|Company|FINANCE|BALANCE SHEET";

// With its window, shown and painted.
void Open(benchmark::State& state)
{
    for (auto _ : state) {
        // The desk is made and destroyed within the round, so its cost is part of the opening.
        RoutingDesk desk;
        const ScreenResult result = desk.open(Screen);
        result.window()->resize(1000, 800);
        desk.present(result);
        QCoreApplication::processEvents();
    }
}

// The order of the members matters: the window comes from the desk, and the path is built from the
// folder.
struct Opened
{
    RoutingDesk desk;
    const ReportWindow* window = desk.open(Screen).window();
    QTemporaryDir folder;
    QString path = folder.filePath("report.xlsx");
};

void WriteWorkbook(benchmark::State& state)
{
    const Opened report;
    for (auto _ : state) {
        WorkbookWriter writer;
        // Turning the window into a sheet is timed too, not just writing the file.
        writer.addSheet(sheetReport(*report.window));
        if (!writer.save(report.path).isEmpty())
            state.SkipWithError("not saved");
    }
}

void WriteDocument(benchmark::State& state)
{
    const Opened report;
    for (auto _ : state)
        benchmark::DoNotOptimize(saveDocument({"", "", report.window->GetPrintObject(), {}}, report.path));
}

// 2000 cells give 20 columns and 100 rows; a remainder below 20 is dropped. The cell in row 3,
// column 2 holds 6.5.
GridDocument gridWith(int64_t cells)
{
    GridDocument grid(20, int(cells / 20));
    for (int row = 0; row < grid.rowCount(); ++row) {
        for (int col = 0; col < grid.colCount(); ++col)
            grid.setNumber(col, row, row * 1.5 + col);
    }
    return grid;
}

// Beside sheets with this many cells.
void AddToWorkbook(benchmark::State& state)
{
    const Opened report;
    const GridDocument large = gridWith(state.range(0));
    WorkbookWriter writer;
    writer.addSheet({"", "", {{{&large}}}});
    const QString before = report.folder.filePath("before.xlsx");
    if (!writer.save(before).isEmpty())
        state.SkipWithError("not saved");
    for (auto _ : state) {
        // Each round starts from a fresh copy, made outside the time. The save below overwrites
        // the file, so without the copy the workbook would grow by a sheet per round.
        state.PauseTiming();
        QFile::remove(report.path);
        QFile::copy(before, report.path);
        state.ResumeTiming();
        WorkbookFile book(report.path);
        if (!book.addSheet(sheetReport(*report.window)).isEmpty() || !book.save(report.path).isEmpty())
            state.SkipWithError("not saved");
    }
}

void WriteCells(benchmark::State& state)
{
    const Opened report;
    const GridDocument large = gridWith(state.range(0));
    for (auto _ : state) {
        WorkbookWriter writer;
        writer.addSheet({"", "", {{{&large}}}});
        if (!writer.save(report.path).isEmpty())
            state.SkipWithError("not saved");
    }
}

BENCHMARK(Open)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteWorkbook)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteDocument)->Unit(benchmark::kMillisecond);
// The number of rounds is fixed instead of being left to the library, which would repeat until
// enough time was measured, with an untimed copy before each round.
BENCHMARK(AddToWorkbook)->Unit(benchmark::kMillisecond)->Arg(2'000)->Arg(1'000'000)->Iterations(20);
BENCHMARK(WriteCells)->Unit(benchmark::kMillisecond)->Arg(1'000'000)->Iterations(1);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
