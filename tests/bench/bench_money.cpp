// How long a user waits for figures in another currency: 10,000 of them there and back.
#include "core/currency/money_view.h"
#include "platform/grid/grid_document.h"

#include <benchmark/benchmark.h>

static void showAnotherCurrency(benchmark::State& state)
{
    constexpr int columns = 10;
    // The argument counts figures, not rows: 10,000 gives 1,000 rows of ten, with a heading row
    // and a name column added.
    const int rows = int(state.range(0)) / columns;
    GridDocument grid(1 + columns, 1 + rows);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    for (int column = 1; column <= columns; ++column)
        grid.setColData(column, {.period = (2010 + column) * 100 + 3});
    for (int row = 1; row <= rows; ++row) {
        grid.setText(0, row, "Reserves and Surplus");
        // Rows 3, 6, 9 and so on get "S", the others "B", so both kinds are in the sheet.
        grid.setRowData(row, {.currOpt = row % 3 ? "B" : "S"});
        for (int column = 1; column <= columns; ++column)
            grid.setNumber(column, row, row * 7.31 + column);
    }
    QList<RateTable::Entry> rates;
    // One entry for each of 132 months, at 40.1 in a January up to 41.2 in a December. After 31
    // January the day becomes 28 and stays so, as addMonths shortens it for February.
    for (QDate month(2010, 1, 31); month < QDate(2021, 1, 1); month = month.addMonths(1))
        rates << RateTable::Entry{month, 40 + month.month() / 10.0};
    const MoneyView dollars("S1", "US$", "Mn.", RateTable(rates, QDate(2021, 1, 1)));
    for (auto _ : state) {
        // Each pass ends with the default view, so the next one sets out from there again.
        showMoney(grid, dollars);
        showMoney(grid, MoneyView());
    }
}
BENCHMARK(showAnotherCurrency)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
