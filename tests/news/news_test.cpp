/*
 * Opens the news window for companies, peer sets, houses and single notices, and compares its
 * caption list with NEWSCODE and its page with the selected caption. Moving through the list
 * changes the page, while the Go button reloads the list for new dates, words or companies.
 * Several tests change the database or the current user first, to build cases that a careless
 * query would mix up.
 */
#include "news/items/frm_news.h"
#include "platform/controls/date_picker.h"
#include "platform/page/page_view.h"
#include "support/screen_test.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>

namespace {

class News : public ScreenTest
{
protected:
    static QString page(const TNews* window) { return window->WebBrowser1->pageHtml(); }
    // Less the heading row.
    static int rows(const TNews* window) { return window->GrdCaptions->document().rowCount() - 1; }
    static int stored(const QString& condition)
    {
        return int(database().selectValue("SELECT COUNT(*) FROM NEWSCODE WHERE " + condition).toInteger());
    }
};

TEST_F(News, OfTheLatestYearThenOfOtherDaysWithWordsMarked)
{
    auto* window = open<TNews>(requestFor(6, "NEWS", "NEWS"));
    ASSERT_TRUE(window);
    // DATE is an SQL keyword and has to be quoted as a column name.
    EXPECT_EQ(rows(window), stored("CO_CODE = 6 AND \"DATE\" >= '2025-12-03'"));
    QTest::keyClick(window->GrdCaptions, Qt::Key_Down);
    // Column 1 of row 2: the key press moved from the first item below the heading to the second.
    const QString caption = window->GrdCaptions->document().text(1, 2);
    ASSERT_TRUE(page(window).contains(caption));

    // Two search words joined by a plus. The "b" is chosen because the marking itself inserts b
    // tags: marking one word after the other would also mark the letter inside a tag and leave
    // "<<" in the page.
    window->txtSearch->setText("b+indravanta");
    window->DateTimePicker1->setDate({2026, 7, 1});
    press<QPushButton>(window, "BtnGo1");
    EXPECT_EQ(rows(window), stored("CO_CODE = 6 AND \"DATE\" >= '2026-07-01'"));
    EXPECT_TRUE(page(window).contains(caption)) << "the item that was being read";
    EXPECT_TRUE(page(window).contains("<b><font color=#ff0000>indravanta</font></b> Electricals"));
    EXPECT_FALSE(page(window).contains("<<")) << "no markup within markup";

    window->chkAll->setChecked(true);
    press<QPushButton>(window, "BtnGo1");
    EXPECT_EQ(rows(window), stored("CO_CODE IS NOT NULL AND \"DATE\" >= '2026-07-01'"));
    // With several companies in the list, a third column tells whose news it is.
    EXPECT_EQ(window->GrdCaptions->document().text(2, 0), "Company Name");

    const QString shown = window->GrdCaptions->document().dump();
    // The end now lies a day before the start of 1 July, so nothing can match. The message comes
    // and the old list stays, rather than an empty one.
    window->DateTimePicker2->setDate({2026, 6, 30});
    press<QPushButton>(window, "BtnGo1");
    EXPECT_EQ(messages.texts(), QStringList("News not available for this Date Range"));
    EXPECT_EQ(window->GrdCaptions->document().dump(), shown);
}

TEST_F(News, WithoutATextAreTheirCaption)
{
    // Leaves the captions of company 11 in place but takes away their texts.
    database().execute("DELETE FROM NEWSTEXT WHERE SR_NO IN (SELECT SR_NO FROM NEWSCODE WHERE CO_CODE = 11)");
    auto* window = open<TNews>(requestFor(11, "NEWS", "NEWS"));
    ASSERT_TRUE(window);
    QTest::keyClick(window->GrdCaptions, Qt::Key_Down);
    EXPECT_TRUE(page(window).contains(window->GrdCaptions->document().text(1, 2)));
}

TEST_F(News, OfGroupsOfCompanies)
{
    const auto newsOf = [this](const QString& module, const QString& code) {
        ScreenRequest request = requestFor(0, module, "NEWS");
        request.module = module;
        request.code = code;
        const auto* window = open<TNews>(request);
        // An empty string means that no window was opened.
        return window ? window->GrdCaptions->document().dump() : "";
    };
    // The same set name under another user, with a company that must not slip into the set of
    // ANALYST.
    database().execute(
        "INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE) VALUES ('MEERA', 'Capital Goods', 11)");
    g_UserId = "ANALYST";
    const QString peers = newsOf("PEERSET", "Capital Goods");
    EXPECT_TRUE(peers.contains("Indravanta Electricals"));
    EXPECT_FALSE(peers.contains("Neeladhvani Bank")) << "in a set of another user";
    const QString house = newsOf("HOUSE", "4-INDAA");
    EXPECT_TRUE(house.contains("Indravanta Electricals") && house.contains("Indravanta Cement"));
    EXPECT_FALSE(house.contains("Neeladhvani Bank"));

    // Now an empty house code would match each row without a house, if it were used in a query as
    // it stands. No window may open instead.
    database().execute("UPDATE NEWSCODE SET HOUSE = '' WHERE HOUSE IS NULL");
    EXPECT_EQ(newsOf("HOUSE", ""), "") << "of a company that belongs to none";
}

TEST_F(News, NoticesOfOneDayAreDifferentOnes)
{
    ScreenRequest request = requestFor(6, "NEWS", "GENERAL NOTICE", {{"mark", 18}});
    // The day is read from the data and picks the notice to begin with, which isn't the top one of
    // the list.
    const QDate bonus =
        database().selectValue("SELECT MAX(SRDT) FROM SEBI WHERE CO_CODE = 6 AND MARK = 18").toDate();
    request.options.insert("day", bonus);
    auto* window = open<TNews>(request);
    ASSERT_TRUE(window);
    EXPECT_TRUE(page(window).contains("Bonus issue in the ratio 1:1")) << "years old";
    const GridDocument& list = window->GrdCaptions->document();
    const int closure = list.findRow(u"Book closure for the annual general meeting.", 1);
    // Makes sure of the premise: two neighbouring rows with the same date. A page looked up by
    // date alone would show the first notice for both.
    ASSERT_EQ(list.text(0, closure), list.text(0, closure + 1));
    window->GrdCaptions->setCurrentCell(1, closure);
    QTest::keyClick(window->GrdCaptions, Qt::Key_Down);
    EXPECT_TRUE(page(window).contains("Record date for the final dividend"));

    // The company is the same, but the kind of list also decides whether a window is used again.
    EXPECT_NE(open<TNews>(requestFor(6, "NEWS", "NEWS")), window) << "news are no notices";
}

} // namespace
