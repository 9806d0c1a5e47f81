/*
 * Drives charts from a report's grid as a user would: rows or columns are selected, a chart popup
 * is built as a child of the report window, and its document is read back and checked. Printing,
 * the points of split screens and notes that outlast their popup are covered. The selection has to
 * come before the call that charts it.
 */
#include "platform/chart/chart_view.h"
#include "reports/tools/frm_graph_popup.h"
#include "reports/window_money.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QAction>
#include <QDialog>
#include <QMenu>
#include <QPushButton>
#include <QTemporaryDir>

class QuickChart : public ScreenTest
{
protected:
    static TfrmGraphPopup* popup(ReportWindow* window) { return window->findChild<TfrmGraphPopup*>(); }
};

TEST_F(QuickChart, RowsOfABalanceSheetAreChartedAndPrinted)
{
    auto* window = open<GridWindow>(requestFor(6, "FINANCE", "BALANCE SHEET"));
    ASSERT_TRUE(window);
    window->ProfGrid1->selectRows(2, 4);
    FillGraphPopupBars(*window, *window->ProfGrid1);
    TfrmGraphPopup* chart = popup(window);
    ASSERT_TRUE(chart);
    EXPECT_EQ(chart->DBChart1->document().series.size(), 3u);
    // Both entries are picked by position, the last of the menu and the first of its submenu, so a
    // reordered menu would trigger something else here.
    chart->GraphMenu->actions().last()->menu()->actions().first()->trigger(); // a line in 3D
    EXPECT_EQ(chart->DBChart1->document().series.front().kind, SeriesKind::Line);

    const QTemporaryDir folder;
    const QString file = folder.filePath("chart.pdf");
    FakeDialogs dialogs;
    dialogs.printTo(file);
    // Queued before the press, because a modal dialog runs its own event loop inside it and
    // nothing below would run until the dialog closes.
    QTimer::singleShot(0, chart, [] { // header and footer are asked for after the printer
        if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
            dialog->accept();
    });
    press<QPushButton>(chart, "BtnPrint");
    EXPECT_TRUE(waitFor([&] { return QFile::exists(file); }));
}

TEST_F(QuickChart, SplitScreensShowEachYearOnce)
{
    g_SplitScreens = true;
    auto* window = open<GridWindow>(requestFor(6, "FINANCE", "PROFIT AND LOSS"));
    ASSERT_TRUE(window);
    click(window, "Gross Sales");
    const int row = window->document().findRow(u"Gross Sales", 0);
    window->ProfGrid1->selectRows(row, row + 1);
    FillGraphPopupBars(*window, *window->ProfGrid1);
    const ChartDocument& chart = popup(window)->DBChart1->document();
    ASSERT_EQ(chart.series.size(), 2u);
    for (const ChartSeries& series : chart.series) {
        ASSERT_EQ(series.points.size(), 5u);
        EXPECT_EQ(series.points.back().category, "202603 (12)");
        EXPECT_EQ(series.points.back().y, 18400);
    }
}

TEST_F(QuickChart, AComparisonIsKeptAndFoundAgain)
{
    auto* window = open<GridWindow>(requestFor(6, "SHARE PRICE", "STOCK RETURN"));
    ASSERT_TRUE(window);
    window->ProfGrid1->select({1, 3, 1, 1});
    EXPECT_FALSE(compareSelectedColumns(*window));
    window->ProfGrid1->select({1, 3, 2, 12});
    EXPECT_TRUE(compareSelectedColumns(*window));
    // A copy, not a reference, because the popup that holds the document is deleted before the two
    // are compared.
    const ChartDocument compared = popup(window)->DBChart1->document();
    EXPECT_EQ(compared.series.front().points.size(), 12u);
    EXPECT_FALSE(latestGraphNote(*window));
    press<QPushButton>(popup(window), "BtnSaveNote");
    delete popup(window);

    // The money view changes before the note is shown. 1 crore would read 10 in millions, so an
    // equal label shows that the kept figures aren't converted.
    changeMoney(*window, MoneyView::rupees("Mn."));
    showGraphNote(*window);
    ASSERT_TRUE(popup(window));
    const ChartDocument& again = popup(window)->DBChart1->document();
    EXPECT_EQ(again.subtitle, compared.subtitle) << "its figures are still in crores";
    EXPECT_EQ(popup(window)->GetPrintHeader(), compared.subtitle);
    EXPECT_EQ(again.xTitle, compared.xTitle);
    EXPECT_EQ(again.series.front().points.back().label, compared.series.front().points.back().label);
    EXPECT_FALSE(latestGraphNote(*open(requestFor(11, "SHARE PRICE", "STOCK RETURN"))));
}
