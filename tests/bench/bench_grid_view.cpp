/*
 * Times the painting of a grid widget when a long list is scrolled and when a wide sheet with
 * merged cells is redrawn. Each benchmark fills the document of a fresh widget inside a batch,
 * ends the batch, shows the widget at the size given by its arguments, and times the frames alone.
 */
#include "platform/grid/prof_grid.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QScrollBar>

namespace {

void show(TProfGrid& grid, const benchmark::State& state)
{
    grid.resize(int(state.range(0)), int(state.range(1)));
    grid.show();
    // Handles the events of the first showing here, before the caller starts timing.
    QApplication::processEvents();
}

// One frame of scrolling, by a notch of the wheel or by a page.
void scroll(benchmark::State& state)
{
    TProfGrid grid;
    {
        GridDocument& document = grid.document();
        const GridDocument::Batch batch(document);
        document.setSize(20, 100'000);
        document.setFixedRows(1);
        document.setFixedCols(1);
        document.setColWidth(0, 160);
        for (int column = 1; column < 20; ++column)
            document.setColumnFormat(column, {.align = Qt::AlignRight});
        for (int row = 0; row < document.rowCount(); ++row) {
            document.setText(0, row, QString("Company %1 Limited").arg(row));
            for (int column = 1; column < 20; ++column)
                document.setNumber(column, row, (row * 7919LL + column) % 100003 / 7.0);
        }
    }
    show(grid, state);
    QScrollBar* bar = grid.verticalScrollBar();
    for (auto _ : state) {
        // The bar clips a value beyond its maximum, so the last step lands on the maximum and the
        // next pass starts again at 0. Without the jump back, later passes would scroll nothing.
        bar->setValue(bar->value() >= bar->maximum() ? 0 : bar->value() + int(state.range(2)));
        QApplication::processEvents();
    }
}

// The whole picture after a change of the document, with its layout.
void paintMerged(benchmark::State& state)
{
    TProfGrid grid;
    GridDocument& document = grid.document();
    {
        const GridDocument::Batch batch(document);
        document.setSize(400, 45);
        document.setFixedRows(2);
        document.setFixedCols(1);
        for (int row = 0; row < 45; ++row) {
            for (int column = 0; column < 400; ++column)
                document.setNumber(column, row, row * column / 3.0);
            // Every third row, 0 to 42, is merged in blocks of four: columns 1 to 4, 5 to 8, up to
            // 393 to 396. Columns 397 to 399 stay single, as a block there would pass the edge.
            for (int column = 1; column + 3 < 400 && row % 3 == 0; column += 4)
                document.merge(column, row, column + 3, row);
        }
    }
    show(grid, state);
    for (auto _ : state) {
        // Switches between 64 and 65, so each pass is a real change of the document; repaint then
        // draws at once instead of queueing an update.
        document.setColWidth(3, document.colWidth(3) == 64 ? 65 : 64);
        grid.viewport()->repaint();
    }
}

BENCHMARK(scroll)
    ->ArgNames({"width", "height", "step"})
    ->Args({1920, 1080, 57})
    ->Args({1920, 1080, 1000})
    ->Args({3840, 2160, 57})
    ->Unit(benchmark::kMillisecond);
BENCHMARK(paintMerged)->Args({1920, 1080})->Args({26'000, 900})->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    // A platform named in the environment wins, so the frames can be measured on a real display
    // too.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication app(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
