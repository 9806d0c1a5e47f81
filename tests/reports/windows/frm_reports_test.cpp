#include "platform/controls/link_label.h"
#include "platform/grid/prof_grid.h"
#include "platform/page/page_view.h"
#include "reports/windows/frm_reports.h"
#include "support/fake_desk.h"

#include <gtest/gtest.h>

#include <QApplication>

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
    GridDocument& years = window->GrdCaptions->document();
    years.setSize(1, 3);
    years.setFixedRows(1);
    years.setText(0, 2, "2008");
    window->setOpener(
        window->GrdCaptions,
        [window](int column, int row) {
            window->WebBrowser1->showPage("<p>Report of " +
                                          window->GrdCaptions->document().text(column, row));
            return ScreenResult::window(window);
        },
        [](int, int) { return true; });
    desk.present(ScreenResult::window(window));
    EXPECT_FALSE(window->GrdCaptions->isVisible());
    window->showCaptions();
    EXPECT_TRUE(window->GrdCaptions->isVisible());

    window->GrdCaptions->setCurrentCell(0, 2);
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, {});
    QApplication::sendEvent(window->GrdCaptions, &enter);
    const PrintObjects objects = window->GetPrintObject();
    ASSERT_EQ(objects.items.size(), 1);
    EXPECT_EQ(std::get<const PageView*>(objects.items.first().content)->pageText().trimmed(),
              "Report of 2008");
}
