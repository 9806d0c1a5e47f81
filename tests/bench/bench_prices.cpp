/*
 * Times share prices at several depths: a bare statement, whole screens opened from a request and
 * painted, risk figures for each day, and a chart drawn to an image. Each pass builds its desk,
 * chart or price list anew, so the times are those of a first opening and not of a refill. The
 * statement and readShareAndIndex are the yardsticks for the rest.
 */
#include "core/prices/price_chart.h"
#include "core/prices/risk.h"
#include "core/session/session.h"
#include "platform/chart/chart_drawing.h"
#include "support/fake_desk.h"

#include "measure_screens.h"

// Ten years of daily prices, from the request to the picture, and the bare statement they come from.

namespace {

// The routine is the same for all four screens; the name in hChild tells them apart. The dates and
// the company match those of the statement below.
ScreenRequest requestFor(const QString& screen)
{
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = "SHARE PRICE";
    request.hChild = screen;
    request.code = "6";
    request.coName = "Company";
    request.options = {{"from", QDate(2016, 1, 1)}, {"to", QDate(2026, 12, 30)}, {"exchange", "BSE"}};
    return request;
}

void selectPrices(benchmark::State& state)
{
    for (auto _ : state) {
        const int rows = g_Connection
                             ->select("SELECT * FROM DAILY_DLYPRICEBSE(6, 20558, '01/01/2016', '12/30/2026', "
                                      "'DLYPRICEBSE', 0)")
                             .RecordCount();
        // The number of days goes with the time, since a time means little without the rows behind
        // it.
        state.counters["days"] = rows;
    }
}
BENCHMARK(selectPrices)->Unit(benchmark::kMillisecond);

void openScreen(benchmark::State& state, const char* screen)
{
    for (auto _ : state) {
        FakeDesk desk;
        desk.registry.addAll();
        const ScreenResult result = desk.run("ShowSharePriceModule", requestFor(screen));
        // Sized before it is presented, so the layout is done for the final size.
        result.window()->resize(1200, 700);
        desk.present(result);
        // Rendering the window to a pixmap forces it to paint, which brings the drawing into the
        // time.
        benchmark::DoNotOptimize(result.window()->grab());
    }
}
// The second argument becomes part of the benchmark's name, as in openScreen/prices; the third is
// passed on as the screen.
BENCHMARK_CAPTURE(openScreen, prices, "SHARE PRICE DATA")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openScreen, returns, "STOCK RETURN")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openScreen, risk, "SHARE PRICE TOOLS")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openScreen, chart, "CHART")->Unit(benchmark::kMillisecond);

// Deviation and beta of every day may take five times as long as reading the prices of share and index.
const DateRange AllDays{{2016, 1, 1}, {2026, 12, 30}};

// Reads just what riskOfEveryDay reads, so the difference between the two is the cost of the
// calculation.
void readShareAndIndex(benchmark::State& state)
{
    for (auto _ : state) {
        benchmark::DoNotOptimize(readDays(Exchange::Bse, 6, AllDays));
        benchmark::DoNotOptimize(readDays(Exchange::Bse, SensexCode, AllDays));
    }
}
BENCHMARK(readShareAndIndex)->Unit(benchmark::kMillisecond);

void riskOfEveryDay(benchmark::State& state)
{
    for (auto _ : state) {
        const DayPrices share = readDays(Exchange::Bse, 6, AllDays);
        const ShareRisk risk(share, readDays(Exchange::Bse, SensexCode, AllDays));
        for (const DayPrice& day : share) {
            // A window of one year that moves along with the day: 15 March 2020 looks back to 15
            // March 2019. For days in the first year it begins before the first price that was
            // read, so those figures rest on fewer prices.
            const DateRange year{day.date.addYears(-1), day.date};
            benchmark::DoNotOptimize(risk.deviation(year));
            benchmark::DoNotOptimize(risk.beta(year, Variance::Sample));
        }
        state.counters["days"] = double(share.size());
    }
}
BENCHMARK(riskOfEveryDay)->Unit(benchmark::kMillisecond);

void drawChartOfPrices(benchmark::State& state)
{
    for (auto _ : state) {
        PriceChart chart;
        chart.dates = {QDate(2016, 1, 1), QDate(2026, 12, 30)};
        chart.below = BelowPrices::Volume;
        chart.add({"Company", 6});
        // The argument is the number of lines in the chart. Any value above 1 adds both others, so
        // 1 and 3 are the values that fit.
        if (state.range(0) > 1) {
            chart.add({"Sensex", SensexCode});
            chart.add({"Bank", 11});
        }
        ChartDocument document;
        drawPrices(chart, document);
        benchmark::DoNotOptimize(chartImage(document, {1200, 600}));
    }
}
BENCHMARK(drawChartOfPrices)->Arg(1)->Arg(3)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
