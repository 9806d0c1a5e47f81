#include "platform/grid/prof_grid.h"
#include "platform/page/page_view.h"
#include "reports/windows/frm_reports.h"
#include "reports/windows/list_with_page.h"
#include "support/fake_desk.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QTest>

TEST(TfrmReports, ShowsAndPrintsThePageChosenFromItsCaptions)
{
    FakeDesk desk;
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = "REPORTS";
    request.hChild = "DIRECTOR'S REPORT";
    request.dParent = "Reports";
    request.dChild = "Director's Report";
    request.coName = "Tarvella Mills";
    auto* window = desk.windowFor<TfrmReports>(request);
    EXPECT_EQ(window->windowTitle(), "REPORTS - DIRECTOR'S REPORT - Tarvella Mills");
    const auto report = [](const QString& year) { return std::optional("<p>Report of " + year); };
    GridDocument years(3, 3);
    years.setFixedRows(1);
    for (const int row : {0, 1, 2})
        years.setCheck(2, row, CellCheck::Unticked);
    years.setRowData(1, {.key = "2009"});
    years.setRowData(2, {.key = "2008"});
    window->texts->showList(years, 1, report);
    desk.present(ScreenResult::window(window));
    const auto printed = [window] {
        return std::get<const PageView*>(window->GetPrintObject().items.first().content)
            ->pageText()
            .trimmed();
    };
    EXPECT_EQ(printed(), "Report of 2009");

    const auto press = [window](Qt::Key key) {
        QKeyEvent event(QEvent::KeyPress, key, {});
        QApplication::sendEvent(window->GrdCaptions, &event);
    };
    press(Qt::Key_Down);
    EXPECT_EQ(printed(), "Report of 2008");
    press(Qt::Key_Right);
    press(Qt::Key_Up);
    EXPECT_EQ(printed(), "Report of 2009") << "also on the way along the check boxes";
    press(Qt::Key_Left);
    press(Qt::Key_Down);
    window->GrdCaptions->sort(0, false);
    press(Qt::Key_Left);
    EXPECT_EQ(window->GrdCaptions->currentCell(), QPoint(1, 2)) << "only captions lead on";

    // The box in the heading ticks all, and says so only as long as it is true.
    const GridDocument& shown = window->GrdCaptions->document();
    const auto ticked = [&](int row) {
        QTest::mouseClick(window->GrdCaptions->viewport(), Qt::LeftButton, {},
                          window->GrdCaptions->cellRect(2, row).center());
        QString boxes;
        for (int each = 0; each < shown.rowCount(); ++each)
            boxes += shown.isTicked(2, each) ? 'x' : '-';
        return boxes;
    };
    EXPECT_EQ(ticked(0), "xxx");
    EXPECT_EQ(ticked(1), "--x");
    EXPECT_EQ(ticked(1), "xxx");
}
