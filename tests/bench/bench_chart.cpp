/*
 * Times turning a chart of ten years of made-up prices into an image, for one and for five
 * companies. The document is built before the timed loop, so only chartImage counts.
 */
#include "platform/chart/chart_drawing.h"

#include <benchmark/benchmark.h>

#include <QApplication>

#include <random>

namespace {

// Working days of some years.
ChartDocument priceChart(int years, int companies)
{
    ChartDocument document;
    // The fixed seed gives the same prices on each run, which keeps the timings comparable.
    std::mt19937 random(1);
    std::normal_distribution<double> change(0.0004, 0.016);
    for (int i = 0; i < companies; ++i) {
        ChartSeries& series = document.addSeries(QString::number(i));
        double price = 100;
        // The end day is left out: 10 years run from 1 April 1999 to 31 March 2009.
        for (QDate date(2009 - years, 4, 1); date < QDate(2009, 4, 1); date = date.addDays(1)) {
            if (date.dayOfWeek() <= 5)
                series.add(date, price *= std::exp(change(random)));
        }
    }
    return document;
}

void drawPrices(benchmark::State& state)
{
    const ChartDocument document = priceChart(10, int(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(chartImage(document, {1200, 700}));
}
BENCHMARK(drawPrices)->Arg(1)->Arg(5)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
