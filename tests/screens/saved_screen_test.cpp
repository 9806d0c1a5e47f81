/*
 * Checks that a report kept as a page of a book comes back as it was. Each screen is opened,
 * dumped to its saved form, added as a page and opened again from the database, and then the texts
 * or panels of both windows are compared. Both windows have to live until then, and a page must be
 * added before its number is read.
 */
#include "workspace/books/saved_screen.h"

#include "platform/grid/prof_grid.h"
#include "platform/page/page_view.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/opened_urls.h"
#include "support/print_text.h"
#include "tree_screens.h"
#include "workspace/books/book_store.h"

#include <gtest/gtest.h>

// Line breaks in cells become blanks, and "|" another sign.
static QString shownTexts(const ReportWindow& window)
{
    // isVisibleTo tells whether the page would be seen if the window were shown, so it also works
    // for windows that never are.
    if (const auto* page = window.findChild<PageView*>(); page && page->isVisibleTo(&window))
        return page->pageText();
    const GridDocument& grid = window.mainGrid()->document();
    QString texts = grid.dump();
    for (int row = 0; row < grid.fixedRows(); ++row) {
        for (int column = 0; column < grid.colCount(); ++column) {
            if (grid.isColShown(column) && grid.isRowShown(row)) // of headings over several columns, too
                texts += '\n' + grid.text(column, row).simplified();
        }
    }
    // Both signs become blanks on either side of the comparison, so a "|" that comes back as a
    // broken bar makes no difference.
    return texts.replace('|', ' ').replace(QChar(0xA6), ' ');
}

TEST(SavedScreen, EveryReportComesBackWithTheSameTexts)
{
    TestSession session;
    RoutingDesk desk;
    const FakeMessages messages;
    const OpenedUrls browser;
    int kept = 0;
    for (const ScreenRequest& request : screensOfTree(desk)) {
        const Selection entry = entryFor(request, {"COMPANY", "17", "D'Silva & Marlowe Chemicals Limited"});
        const std::unique_ptr<ReportWindow> window(openFor(entry, request, desk).window());
        const std::optional<SavedScreen> screen = window ? DumpScreenData(*window) : std::nullopt;
        // Screens that don't open or have nothing to save are passed over and not counted.
        if (!screen || screen->data.isEmpty())
            continue;
        SCOPED_TRACE(window->identity().title().toStdString());
        addPage(QString("Page %1").arg(++kept), *screen, {});
        // The page just added has the highest number, as long as nothing else adds pages in
        // between.
        const int page = int(session->selectValue("SELECT MAX(SRNO) FROM SCREENDATA_MYBOOKS").toInteger());
        const std::unique_ptr<ReportWindow> again(openVordaScreen(page, desk).window());
        ASSERT_TRUE(again);
        EXPECT_EQ(shownTexts(*again), shownTexts(*window));
        EXPECT_EQ(again->identity().coName, window->identity().coName);
    }
    // Keeps the test from passing when nearly all screens were skipped above.
    EXPECT_GT(kept, 60);
}

TEST(SavedScreen, AChartComesBackWithoutThePanelThatTheOtherKeeps)
{
    TestSession session;
    RoutingDesk desk;
    const FakeMessages messages;
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = request.dParent = "SHARE PRICE";
    request.hChild = request.dChild = "CHART";
    request.code = "6";
    request.coName = "D'Silva Ltd";
    const std::unique_ptr<ReportWindow> chart(desk.open(request).window());
    ASSERT_TRUE(chart);
    addPage("Chart", *DumpScreenData(*chart), {});
    const int page = int(session->selectValue("SELECT MAX(SRNO) FROM SCREENDATA_MYBOOKS").toInteger());
    const std::unique_ptr<ReportWindow> again(openVordaScreen(page, desk).window());
    ASSERT_TRUE(again && again != chart);
    // isHidden reads the panel's own state, which doesn't depend on the window being shown. The
    // first chart is still open, so hiding the panel in the copy mustn't reach it.
    EXPECT_TRUE(again->findChild<QWidget*>("Panel2")->isHidden());
    EXPECT_FALSE(chart->findChild<QWidget*>("Panel2")->isHidden());
}
