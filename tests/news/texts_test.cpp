/*
 * Opens the window for reports and articles and checks its list of captions against the page shown
 * beside it. Stored texts must keep their layout and their special characters, and articles
 * without a date or name must still get a row. Annual reports are fetched over the network
 * instead, so their page fills later and the tests wait for it. Global settings steer the number
 * of reports, their order and the address of annual reports.
 */
#include "platform/page/page_view.h"
#include "reports/windows/frm_reports.h"
#include "support/fake_web_pages.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QTest>

namespace {

class Texts : public ScreenTest
{
protected:
    TfrmReports* openText(int company, const QString& parent, const QString& screen)
    {
        return open<TfrmReports>(requestFor(company, parent, screen));
    }
    // The dump parts cells by tabs and ends each row with a line break, which the expected strings
    // below depend on.
    static QString list(const TfrmReports* window) { return window->GrdCaptions->document().dump(); }
    static QString page(const TfrmReports* window) { return window->WebBrowser1->pageText().trimmed(); }
    static void press(TfrmReports* window, Qt::Key key) { QTest::keyClick(window->GrdCaptions, key); }
};

TEST_F(Texts, ReportsOfAsManyYearsAsTheUserWants)
{
    // Two years are wanted, so the list ends with 2025 although older reports may be stored.
    g_NoOfReports = 2;
    TfrmReports* window = openText(6, "REPORTS", "DIRECTOR'S REPORT");
    ASSERT_TRUE(window);
    EXPECT_EQ(list(window), "Director's Report for the year 2026\nDirector's Report for the year 2025\n");
    const QString latest = page(window);
    EXPECT_TRUE(latest.contains("for the year 2026.\n\nSales were")) << "laid out as stored";
    // Unescaped, everything from the "<" to the ">" would be taken for a tag and vanish from the
    // page.
    EXPECT_TRUE(latest.contains("before < 0.90, now > 0.98"));
    press(window, Qt::Key_Down);
    EXPECT_TRUE(page(window).contains("for the year 2025."));

    // Turns the order round, so the oldest year comes first.
    g_FinSortOrder = "Asc";
    const TfrmReports* oldest = openText(11, "REPORTS", "CHAIRMAN'S SPEECH");
    ASSERT_TRUE(oldest);
    EXPECT_TRUE(list(oldest).startsWith("Chariman's Speech for the year 2024\n"));
    EXPECT_FALSE(openText(35, "REPORTS", "DIRECTOR'S REPORT"));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(Texts, ArticlesThatLackSomething)
{
    const TfrmReports* undated = openText(6, "RESEARCH", "CORPORATE NEWS");
    ASSERT_TRUE(undated);
    // A missing date leaves the first cell empty: the row starts with its tab, and it comes last.
    EXPECT_TRUE(list(undated).endsWith("\n\tIndravanta Electricals reviews its product range\n"));
    const TfrmReports* unnamed = openText(6, "RESEARCH", "FACE TO FACE");
    ASSERT_TRUE(unnamed);
    // Only the dash between the two parts of the caption is left when both are empty.
    EXPECT_TRUE(list(unnamed).endsWith("\t - \n"));
    const TfrmReports* topics = openText(6, "RESEARCH", "HOT TOPICS");
    ASSERT_TRUE(topics);
    EXPECT_TRUE(page(topics).contains("Indravanta Electricals in focus")) << "not the introduction";
    EXPECT_TRUE(page(topics).startsWith("Tuesday, December 15,2026"));
}

TEST_F(Texts, ArticlesOfAnIndustryAndOfItsNeighbour)
{
    ScreenRequest request = requestFor(0, "GENERAL", "SECTOR TRENDS");
    request.module = "INDUSTRY";
    request.code = "6-00000141";
    const auto openSector = [&] {
        return dynamic_cast<TfrmReports*>(desk.run("ShowSectorReports", request).window());
    };
    TfrmReports* window = openSector();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->GrdCaptions->document().rowCount(), 3);
    EXPECT_TRUE(list(window).contains("Engineering: where it is heading"));
    // The command only returns the window. It has to be shown on the desk before a second run can
    // find it there.
    desk.show(window);
    EXPECT_EQ(openSector(), window) << "found again by the code of the company list";
}

TEST_F(Texts, LinksOfStoredTextsOpenInTheUsersBrowser)
{
    // Catches the addresses that would go to the browser, so it must exist before a link is
    // activated.
    const OpenedUrls opened;
    const TfrmReports* window = openText(6, "RESEARCH", "CORPORATE NEWS");
    ASSERT_TRUE(window);
    emit window->WebBrowser1->linkActivated(QUrl("https://exchange.invalid/notice"));
    // A file address isn't opened; the user gets a message instead.
    emit window->WebBrowser1->linkActivated(QUrl("file:///etc/passwd"));
    EXPECT_EQ(opened.urls(), QStringList("https://exchange.invalid/notice"));
    EXPECT_EQ(messages.texts().size(), 1);
}

TEST_F(Texts, AnnualReportsComeFromTheNetwork)
{
    FakeWebPages network;
    network.html = "<p>Annual report 2026</p>";
    g_AnnualReportLink = "https://reports.invalid/show";
    const TfrmReports* window = openText(6, "REPORTS", "ANNUAL REPORT");
    ASSERT_TRUE(window);
    ASSERT_EQ(network.requests.size(), 1);
    EXPECT_EQ(network.requests.first().url, QUrl("https://reports.invalid/show"));
    EXPECT_EQ(network.requests.first().body, "cocode=6");
    // The page is empty until the answer comes in, hence the wait.
    EXPECT_TRUE(waitFor([&] { return page(window) == "Annual report 2026"; })) << "to be printed";

    // From here on requests fail. The reason is shown in the page itself, so a window opens all
    // the same.
    network.failure = "There is no connection.";
    const TfrmReports* failed = openText(11, "REPORTS", "ANNUAL REPORT");
    EXPECT_TRUE(waitFor([&] { return page(failed).contains("There is no connection."); }));
    g_AnnualReportLink.clear();
    EXPECT_TRUE(page(openText(17, "REPORTS", "ANNUAL REPORT")).contains("no address"));
}

} // namespace
