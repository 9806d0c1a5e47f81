/*
 * Checks the arithmetic behind a chart without drawing it: ranges of the value axis, places of
 * categories and stacked bars, percent changes, colours and tick labels. A document of series goes
 * into a layout, which gives ranges and placed points; the tick functions take a range and the
 * room in pixels and return labels with their positions. Expected numbers are small enough to be
 * worked out by hand.
 */
#include "platform/chart/chart_layout.h"
#include "platform/chart/chart_ticks.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

// Each value stands at its index, so the x values run 0, 1, 2 and so on.
ChartDocument chartOf(SeriesKind kind, const std::vector<double>& values)
{
    ChartDocument document;
    document.xKind = XKind::Number;
    ChartSeries& series = document.addSeries("S", kind);
    for (size_t i = 0; i < values.size(); ++i)
        series.add(double(i), values[i]);
    return document;
}

AxisRange leftRange(const ChartDocument& document)
{
    const ChartLayout layout(document);
    return layout.valueRange(0, AxisSide::Left, layout.xRange());
}

QStringList labels(const std::vector<ChartTick>& ticks)
{
    QStringList texts;
    for (const ChartTick& tick : ticks)
        texts << QString(tick.label).replace('\n', ' ');
    return texts;
}

TickRoom room(double pixels, bool across = true)
{
    // Ticks are chosen by the width of their labels. A size in pixels keeps that width independent
    // of the screen's resolution.
    QFont font("DejaVu Sans");
    font.setPixelSize(11);
    return {pixels, across, QFontMetricsF(font)};
}

} // namespace

TEST(ChartLayout, ValueAxisHasATenthAboveAndBelow)
{
    struct Case
    {
        SeriesKind kind;
        std::vector<double> values;
        double from, to;
    };
    // The margin is a tenth of the span between the lowest and highest value: 5 to 8 spans 3, so
    // 0.3 gives 4.7 to 8.3. A single 7 has no span and takes a tenth of itself. Zeros alone give
    // -1 to 1, and no value at all gives 0 to 1.
    const Case cases[] = {
        {SeriesKind::Line, {5, 8, 6}, 4.7, 8.3},
        {SeriesKind::Line, {-4, noValue, -2}, -4.2, -1.8},
        {SeriesKind::Line, {7}, 6.3, 7.7},
        {SeriesKind::Line, {0, 0}, -1, 1},
        {SeriesKind::Line, {noValue}, 0, 1},
        {SeriesKind::Bar, {5, 8, 6}, 0, 8.3}, // a bar's length is its value
        {SeriesKind::Bar, {-4, -2}, -4.2, 0},
        {SeriesKind::Bar, {-10, 10}, -12, 12},
    };
    for (const Case& c : cases) {
        const AxisRange range = leftRange(chartOf(c.kind, c.values));
        // The ends are sums of decimal fractions and may differ in the last digits.
        EXPECT_NEAR(range.from, c.from, 1e-9) << c.values.front();
        EXPECT_NEAR(range.to, c.to, 1e-9) << c.values.front();
    }

    ChartDocument bars = chartOf(SeriesKind::Bar, {5, 8, 6});
    // Frees the bars from starting at zero, so they get the same range as a line.
    bars.panes[0].left.tenthOnBothSides = true;
    EXPECT_NEAR(leftRange(bars).from, 4.7, 1e-9);
    bars.panes[0].left.maximum = 20;
    // A maximum that was set is taken exactly, with no tenth on top.
    EXPECT_EQ(leftRange(bars).to, 20);
}

TEST(ChartLayout, FiguresStandAtTheirOwnCategory)
{
    ChartDocument document;
    document.xKind = XKind::Text;
    ChartSeries& sales = document.addSeries("Sales", SeriesKind::Bar);
    ChartSeries& profit = document.addSeries("Profit", SeriesKind::Bar);
    for (const char* year : {"2005", "2007", "Total", "Total"})
        sales.add(year, 1);
    for (const char* year : {"2006", "2007", "2008", "Total"})
        profit.add(year, 2);

    const ChartLayout layout(document);
    // Both series keep their own order: 2005, 2007 in the first, and 2006, 2007, 2008 in the
    // second. Years aren't sorted, so 2006 may come before 2005. Total occurs twice within one
    // series and therefore needs two places.
    EXPECT_EQ(layout.categories(), QStringList({"2006", "2005", "2007", "2008", "Total", "Total"}));
    for (int s = 0; s < 2; ++s) {
        for (const PlacedPoint& point : layout.points(s))
            EXPECT_EQ(layout.categories()[int(point.x)], document.series[s].points[point.index].category);
    }
}

TEST(ChartLayout, StackedBarsStandOnEachOtherAndBelowZeroHangDown)
{
    ChartDocument document;
    document.xKind = XKind::Text;
    for (const double value : {3.0, -2.0, 4.0, -1.0})
        document.addSeries(QString::number(value), SeriesKind::StackedBar).add("2009", value);

    const ChartLayout layout(document);
    // Positive and negative values pile up apart. The 4 starts where the 3 ended and reaches 7;
    // the -1 starts at -2 and reaches -3.
    const std::pair<double, double> expected[] = {{0, 3}, {0, -2}, {3, 7}, {-2, -3}};
    for (int s = 0; s < 4; ++s) {
        EXPECT_EQ(layout.points(s)[0].base, expected[s].first);
        EXPECT_EQ(layout.points(s)[0].value, expected[s].second);
        EXPECT_EQ(layout.barSlot(s).offset, 0); // all in one column
    }
}

TEST(ChartDocument, ChangeInPercentStartsAtTheFirstValue)
{
    ChartSeries series;
    // The gap at the start can't be the base, so 50 is: 75 is half as much again and gives 50, and
    // 40 is a fifth less and gives -20. The gap stays a gap.
    for (const double value : {noValue, 50.0, 75.0, 40.0})
        series.add(1.0, value);
    toPercentChange(series);
    EXPECT_TRUE(std::isnan(series.points[0].y));
    EXPECT_EQ(series.points[1].y, 0);
    EXPECT_EQ(series.points[2].y, 50);
    EXPECT_EQ(series.points[3].y, -20);

    ChartSeries fromZero;
    fromZero.add(1.0, 0);
    fromZero.add(2.0, 5);
    toPercentChange(fromZero);
    // No percentage can be taken of a base of zero, so the point becomes a gap rather than
    // infinite.
    EXPECT_TRUE(std::isnan(fromZero.points[1].y));
}

TEST(ChartDocument, TwentySeriesHaveTwentyColours)
{
    ChartDocument document;
    QSet<QRgb> colours;
    for (int i = 0; i < 20; ++i) {
        document.addSeries("S", SeriesKind::Bar);
        colours << document.colourOf(i).rgb();
    }
    // A set keeps equal colours once, so a smaller size would mean that two series look alike.
    EXPECT_EQ(colours.size(), 20);
}

TEST(ChartTicks, EveryCompanyHasItsNameAndYear)
{
    QStringList names;
    for (int i = 10; i < 39; ++i)
        names << QString("Indravanta %1 Components and Services Limited\n2026").arg(i);
    // Each name has a slot of width 1 around its index, half a slot beyond the first and the last.
    // The 29 names share 500 pixels, about 17 each, too narrow for text lying flat.
    const AxisRange range{-0.5, 28.5};
    ASSERT_TRUE(standUpright(range, room(500), names));
    const QStringList shown = labels(categoryTicks(range, room(500), names, true));
    ASSERT_EQ(shown.size(), names.size());
    for (int i = 0; i < shown.size(); ++i) {
        // The long names may be shortened, but not so far that number or year is lost, or the
        // companies couldn't be told apart.
        EXPECT_TRUE(shown[i].contains(QString::number(i + 10))) << shown[i].toStdString();
        EXPECT_TRUE(shown[i].endsWith(", 2026")) << shown[i].toStdString();
    }
    const QStringList wide = labels(categoryTicks({-0.5, 1.5}, room(200), names));
    EXPECT_TRUE(wide.value(1).endsWith(" 2026")) << wide.value(1).toStdString();
}

TEST(ChartTicks, DatesNeverTouchAndAreEnglish)
{
    // Month names must not follow the locale of the user's system.
    QLocale::setDefault(QLocale(QLocale::German));
    for (const int days : {5, 20, 60, 200, 365, 900, 3650, 20000}) {
        for (const double pixels : {150.0, 400.0, 1200.0}) {
            const AxisRange range{chartX({2007, 3, 17}), chartX({2007, 3, 17}) + days};
            const TickRoom space = room(pixels);
            const std::vector<ChartTick> ticks = dateTicks(range, space);
            // Wider plots need two dates to show a scale; at 150 pixels one is enough.
            ASSERT_GE(ticks.size(), pixels > 200 ? 2u : 1u) << days << " days on " << pixels;
            for (size_t i = 1; i < ticks.size(); ++i) {
                // From days to pixels: ticks 10 days apart in a range of 200 days on 400 pixels
                // are 20 pixels apart.
                const double distance = (ticks[i].at - ticks[i - 1].at) / range.size() * pixels;
                const double width = space.font.boundingRect(QRectF(), 0, ticks[i].label).width();
                EXPECT_GT(distance, width + 4) << days << " days on " << pixels;
            }
        }
    }
    // The range starts on 5 October, so the first tick is 1 November. The year is written at the
    // first label and again where it changes.
    EXPECT_EQ(labels(dateTicks({chartX({2008, 10, 5}), chartX({2009, 4, 2})}, room(500))),
              QStringList({"Nov 2008", "Dec", "Jan 2009", "Feb", "Mar", "Apr"}));
    EXPECT_EQ(labels(dateTicks({chartX({2008, 12, 1}), chartX({2008, 12, 31})}, room(500), "MMM yyyy")),
              QStringList({"Dec 2008"})); // not the same month at several places
    EXPECT_EQ(labels(dateTicks({chartX({2008, 10, 5}), chartX({2008, 12, 20})}, room(1200), "MMM")),
              QStringList({"Nov", "Dec"}));
    for (const ChartTick& tick : dateTicks({chartX({2008, 10, 5}), chartX({2009, 4, 2})}, room(1500), "MMM"))
        EXPECT_EQ(chartDate(tick.at).day(), 1) << "where the month begins";
    // No month begins within these days, yet the axis must not stay without a label.
    EXPECT_EQ(labels(dateTicks({chartX({2008, 12, 5}), chartX({2008, 12, 20})}, room(1200), "MMM")),
              QStringList({"Dec"}));
    // The default locale holds for the whole program, so it is reset for later tests.
    QLocale::setDefault(QLocale::c());
}

TEST(ChartTicks, FiguresAreShortAndExact)
{
    struct Case
    {
        AxisRange range;
        QString format;
        QStringList labels;
    };
    // Decimals follow the step: with 0.05 bn between ticks even 1.20 keeps two places. A given
    // format limits the step in turn: "0" has no decimals, so halves are left out.
    const Case cases[] = {
        {{0, 100}, {}, {"0", "50", "100"}},
        {{-0.3, 0.3}, {}, {"-0.25", "0", "0.25"}},
        {{0, 3.2e6}, {}, {"0", "2 M"}},
        {{1.2e9, 1.3e9}, {}, {"1.20 bn", "1.25 bn", "1.30 bn"}},
        {{0, 1}, "0", {"0", "1"}}, // 0.5 would read as 1 too
        {{1000, 1900}, "#,##0.00", {"1,000.00", "1,500.00"}},
    };
    for (const Case& c : cases)
        EXPECT_EQ(labels(valueTicks(c.range, room(90, false), c.format)), c.labels);
}
