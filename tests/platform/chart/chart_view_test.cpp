/*
 * Shows charts in a real widget, sends mouse and key events to it, and checks readings, zoom and
 * clicks; other tests draw into images and examine their pixels. Places are given as day and value
 * and turned into pixels by the view, so they depend on the zoom at that moment. Most tests share
 * one price chart, whose close rises by one a day from 100 while the index stays at 150.
 */
#include "platform/chart/chart_drawing.h"
#include "platform/chart/chart_view.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QPainter>
#include <QSignalSpy>
#include <QTest>

namespace {

// Days are counted from here, so day 0 is 1 January and day 40 is 10 February.
const QDate start(2008, 1, 1);
const QColor red(200, 0, 0);

// A close for each day but the tenth, on which only the index has a value.
ChartDocument priceChart()
{
    ChartDocument document;
    ChartSeries& close = document.addSeries("Close");
    ChartSeries& index = document.addSeries("Sensex");
    close.colour = red;
    for (int day = 0; day < 100; ++day) {
        // One point is left out, so after day 10 a point's index is one less than its day.
        if (day != 10)
            close.add(start.addDays(day), 100 + day);
        index.add(start.addDays(day), 150);
    }
    return document;
}

struct Shown
{
    ChartView view;
    QWidget* target;

    explicit Shown(const ChartDocument& document)
    {
        view.resize(700, 400);
        view.show();
        view.setDocument(document);
        // Events go to the inner widget that takes the focus, not to the view around it.
        target = view.focusProxy();
    }

    QPoint at(int day, double value) const
    {
        // Worked out for the range now shown; ask again after each zoom.
        return view.pixelOf(chartX(start.addDays(day)), value).toPoint();
    }

    void move(const QPoint& to, Qt::MouseButtons buttons = Qt::NoButton)
    {
        // Built by hand because QTest's mouse move can't say which buttons are held, and a drag
        // needs that. The button that caused the event is none, as for any move.
        QMouseEvent event(QEvent::MouseMove, to, target->mapToGlobal(to), Qt::NoButton, buttons,
                          Qt::NoModifier);
        QApplication::sendEvent(target, &event);
    }

    void drag(const QPoint& from, const QPoint& to)
    {
        QTest::mousePress(target, Qt::LeftButton, {}, from);
        move(to, Qt::LeftButton);
        QTest::mouseRelease(target, Qt::LeftButton, {}, to);
    }
};

QRect inkOf(const QImage& image, const QRect& within)
{
    // Starts empty and grows by each dark pixel, so it ends as the smallest rectangle around them,
    // or stays empty if there are none.
    QRect ink;
    for (int y = within.top(); y <= within.bottom(); ++y) {
        for (int x = within.left(); x <= within.right(); ++x) {
            if (qGray(image.pixel(x, y)) < 128)
                ink |= QRect(x, y, 1, 1);
        }
    }
    return ink;
}

} // namespace

TEST(ChartView, ReadsWhatStandsAtTheDateUnderTheMouse)
{
    Shown chart(priceChart());
    // The height of 120 is on neither line: only the date under the mouse counts. The close of day
    // 40 is 100 + 40.
    chart.move(chart.at(40, 120));
    ASSERT_TRUE(chart.view.reading());
    EXPECT_EQ(chart.view.reading()->xText, "10 Feb 2008");
    ASSERT_EQ(chart.view.reading()->values.size(), 2u);
    EXPECT_EQ(chart.view.reading()->values[0].value, 140);

    chart.move(chart.at(10, 120)); // no close that day, and no neighbour's in its place
    ASSERT_TRUE(chart.view.reading());
    ASSERT_EQ(chart.view.reading()->values.size(), 1u);
    EXPECT_EQ(chart.view.reading()->values[0].series, 1);

    QTest::keyClick(chart.target, Qt::Key_Right);
    // Day 10 is 11 January, so the key moved the reading on by one day.
    EXPECT_EQ(chart.view.reading()->xText, "12 Jan 2008");

    // The corner lies outside the plot, which ends the reading.
    chart.move({2, 2});
    EXPECT_FALSE(chart.view.reading());
}

// The plot asks for a replot of its own when it is made; it may come before the first painting.
TEST(ChartView, FillsItsPlaceWhateverIsDrawnFirst)
{
    Shown chart(priceChart());
    // Runs the events already waiting, among them the replot, before the size changes.
    QTest::qWait(0);
    chart.view.resize(900, 500);
    // Called directly, so that it comes before the painting that would follow the resize.
    ASSERT_TRUE(QMetaObject::invokeMethod(chart.target, "replot"));
    // The former view was 700 wide, so this can't be the old area.
    EXPECT_GT(chart.view.plotArea(0).width(), 750);
}

TEST(ChartView, DraggingZoomsAndDraggingBackReturns)
{
    Shown chart(priceChart());
    QSignalSpy zoomed(&chart.view, &ChartView::zoomChanged);
    chart.drag(chart.at(20, 120), chart.at(60, 180));
    EXPECT_TRUE(chart.view.isZoomed());
    const QRect area = chart.view.plotArea();
    EXPECT_NEAR(chart.view.valueAt(area.topLeft()).x(), chartX(start.addDays(20)), 0.5);
    EXPECT_NEAR(chart.view.valueAt(area.topRight()).x(), chartX(start.addDays(60)), 0.5);
    // The visible closes span 40, and a tenth of that below 120 is 116. The heights of the drag,
    // 120 and 180, play no part.
    EXPECT_NEAR(chart.view.valueAt(area.bottomLeft()).y(), 116, 2); // the value axis follows: 120 to 160

    chart.drag(chart.at(30, 130), chart.at(40, 130));
    // Dragging leftwards goes back one step, to days 20 to 60, and not to the whole chart; where
    // the drag starts and ends doesn't matter.
    chart.drag(chart.at(38, 130), chart.at(32, 130));
    EXPECT_NEAR(chart.view.valueAt(area.topLeft()).x(), chartX(start.addDays(20)), 0.5);
    QTest::keyClick(chart.target, Qt::Key_Escape);
    EXPECT_FALSE(chart.view.isZoomed());
    // Two steps in, one back and the Escape.
    EXPECT_EQ(zoomed.count(), 4);

    QTest::keyClick(chart.target, Qt::Key_Plus);
    EXPECT_TRUE(chart.view.isZoomed());
    // Zooming changes the range and not the data: all 99 closes are still there.
    EXPECT_EQ(chart.view.shownDocument().series[0].points.size(), 99u);
    QTest::keyClick(chart.target, Qt::Key_Minus);
    EXPECT_FALSE(chart.view.isZoomed());
}

TEST(ChartView, ClickTellsPointOrMark)
{
    ChartDocument document = priceChart();
    // Placed exactly on the close of day 70, so that the click below has to choose; the mark wins
    // and the count of points stays at 1.
    document.marks.push_back({chartX(start.addDays(70)), 170, "Dividend"});
    Shown chart(document);
    QSignalSpy points(&chart.view, &ChartView::pointClicked);
    QSignalSpy marks(&chart.view, &ChartView::markClicked);

    QTest::mouseClick(chart.target, Qt::LeftButton, {}, chart.at(30, 130));
    ASSERT_EQ(points.count(), 1);
    EXPECT_EQ(points[0][0].toInt(), 0);
    // Looked up through the index, since day 30 is point 29 after the missing day.
    EXPECT_EQ(document.series[0].points[points[0][1].toInt()].y, 130);

    QTest::mouseClick(chart.target, Qt::LeftButton, {}, chart.at(70, 170));
    EXPECT_EQ(marks.count(), 1);
    QTest::mouseClick(chart.target, Qt::LeftButton, {}, chart.at(20, 180)); // far from everything
    EXPECT_EQ(points.count(), 1);
}

TEST(ChartDrawing, GapsStayEmpty)
{
    ChartDocument document;
    ChartSeries& series = document.addSeries({}, SeriesKind::Line);
    series.colour = red;
    // Wide enough for the middle of the line to have the pure colour, without the blending at its
    // edges.
    series.lineWidth = 3;
    for (int day = 0; day < 90; ++day)
        series.add(start.addDays(day), day >= 30 && day < 60 ? noValue : 10);
    Shown chart(document);
    const QImage image = chart.view.image();
    EXPECT_EQ(image.pixelColor(chart.at(15, 10)), red);
    EXPECT_NE(image.pixelColor(chart.at(45, 10)), red);
    EXPECT_EQ(image.pixelColor(chart.at(75, 10)), red);
}

TEST(ChartDrawing, KeepsItsProportionsOnAPrinter)
{
    constexpr int scale = 6; // a page of 600 dots per inch
    ChartDocument document = priceChart();
    document.title = "Himgiri Cement";
    const QSize size(500, 300);
    const QImage screen = chartImage(document, size);

    QImage page(size * scale, QImage::Format_RGB32);
    // Qt sizes fonts given in points by the resolution of the device. 96 x 6 = 576 dots per inch,
    // divided by 0.0254 metres per inch, gives 22677 dots per metre.
    page.setDotsPerMeterX(int(96 * scale / 0.0254));
    page.setDotsPerMeterY(int(96 * scale / 0.0254));
    page.fill(Qt::white);
    QPainter painter(&page);
    drawChart(painter, page.rect(), document, scale);
    // The painting has to be finished before the pixels are read.
    painter.end();

    const QRect title(0, 0, 499, 24);
    const QRect expected = inkOf(screen, title);
    const QRect printed = inkOf(page, QRect(title.topLeft() * scale, title.size() * scale));
    // Without a drawn title the comparisons below would hold for two empty rectangles.
    EXPECT_GT(expected.width(), 80);
    EXPECT_NEAR(printed.width(), expected.width() * scale, 4 * scale);
    EXPECT_NEAR(printed.height(), expected.height() * scale, 2 * scale);
}

// Else it would be read as that of the next bar.
TEST(ChartDrawing, FiguresStandOverTheirOwnBar)
{
    ChartDocument document;
    document.xKind = XKind::Text;
    // With a fixed top the axis can't change when figures are added, so the two drawings can be
    // compared pixel by pixel.
    document.panes[0].left.maximum = 30000;
    document.panes[0].left.grid = false;
    document.addSeries("Sales", SeriesKind::Bar).colour = red;
    document.addSeries("Profit", SeriesKind::Bar).colour = Qt::blue;
    for (const char* year : {"2024", "2025", "2026", "2027", "2028"}) {
        document.series[0].add(year, 12345.67);
        // Almost flat beside 12345.67, which leaves a blank space where a wide Sales figure could
        // spill over.
        document.series[1].add(year, 10);
    }
    const QSize size(500, 300);
    const QImage bars = chartImage(document, size);
    document.series[0].labels = PointLabels::Value;
    const QImage labelled = chartImage(document, size);
    QSet<int> ofSales;
    QSet<int> changed;
    for (int x = 0; x < size.width(); ++x) {
        for (int y = 0; y < size.height(); ++y) {
            if (bars.pixelColor(x, y) == red)
                ofSales << x - 1 << x << x + 1;
            // Columns are visited from left to right, so those before the first bar, such as the
            // axis, are left out.
            if (!ofSales.isEmpty() && bars.pixel(x, y) != labelled.pixel(x, y))
                changed << x;
        }
    }
    // Proves that figures were drawn at all; the next check then finds none of them outside the
    // bars.
    EXPECT_GT(changed.size(), 20);
    EXPECT_TRUE((changed - ofSales).isEmpty());
}

TEST(ChartView, ItsMenuOpensOverThePlot)
{
    Shown chart(priceChart());
    chart.view.setContextMenuPolicy(Qt::CustomContextMenu);
    const QSignalSpy asked(&chart.view, &QWidget::customContextMenuRequested);
    const QPoint place = chart.at(50, 120);
    // Sent to the inner widget, while the signal is expected from the view: the request must be
    // passed outwards, and just once.
    QContextMenuEvent event(QContextMenuEvent::Mouse, place, chart.target->mapToGlobal(place));
    QApplication::sendEvent(chart.target, &event);
    EXPECT_EQ(asked.size(), 1);
}
