/*
 * Opens the corporate action window for a company, a house, a peer set and all companies, and
 * compares its grid with the SEBINEW table. An expectation is mostly an SQL condition: the
 * window's row count must equal the count the database gives for it. Messages pile up over a test,
 * so a single check can cover several refusals in their order. The dates a user picks outlive the
 * window, which the last test relies on.
 */
#include "core/groups/peersets.h"
#include "news/bulletin/frm_bulletin.h"
#include "platform/controls/date_picker.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/today.h"
#include "support/screen_test.h"

#include <QPushButton>

namespace {

class Bulletin : public ScreenTest
{
protected:
    TfrmBulletin* bulletin(const QString& kind, const Selection& entry)
    {
        // The 0 stands for no company of its own; code and name come from the picked entry
        // instead.
        ScreenRequest request = requestFor(0, "CORPORATE ACTION", kind);
        request.module = "CORPORATE ACTION";
        request.code = entry.code;
        request.coName = entry.name;
        request.entry = entry;
        return open<TfrmBulletin>(request);
    }
    static int rows(const GridWindow* window)
    {
        // The heading counts as a row and is taken off. The window must not be null, so where none
        // is expected the pointer itself is tested.
        return const_cast<GridWindow*>(window)->document().rowCount() - 1;
    }
    static int stored(const QString& condition)
    {
        return int(database().selectValue("SELECT COUNT(*) FROM SEBINEW WHERE " + condition).toInteger());
    }
};

TEST_F(Bulletin, OfACompanyOrGroup)
{
    const Selection company{"COMPANY", "6", "Indravanta Electricals Ltd"};
    EXPECT_EQ(rows(bulletin("BOARD MEETING", company)), stored("CO_CODE = 6 AND MARK = 4"));
    auto* all = bulletin("LIST ALL", company);
    EXPECT_EQ(rows(all), stored("CO_CODE = 6"));
    EXPECT_EQ(all->identity().hChild, "CORPORATE ACTION AT A GLANCE");
    EXPECT_FALSE(all->pnlcmbact->isVisibleTo(all));

    const auto* house = bulletin("BOARD MEETING", {"HOUSE", "4-INDAA", "4-Indravanta Group"});
    // The "4-" in front of both code and name must be gone: the caption shows the bare name and
    // the query looks for INDAA.
    EXPECT_TRUE(house->caption().endsWith(">> Indravanta Group ")) << house->caption().toStdString();
    EXPECT_EQ(rows(house),
              stored("MARK = 4 AND CO_CODE IN (SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'INDAA')"));
    EXPECT_FALSE(bulletin("BOARD MEETING", {"COMPANY", "35", "Indravanta Components Ltd"}));
    EXPECT_FALSE(bulletin("LANDING ON THE MOON", company));
    EXPECT_EQ(messages.texts(), QStringList({"No Data Found", "No Data Found"}));
}

TEST_F(Bulletin, OfAPeerSetFollowsItInItsWindow)
{
    const auto openFor = [this](const QString& companies) {
        savePeerset("Ours", {{}, companies.split(',')}, false);
        ScreenRequest request = requestFor(0, "CORPORATE ACTION", "BOARD MEETING");
        request.module = "CORPORATE ACTION";
        request.code = companies; // as the tree asks for them
        request.entry = {"PEERSET", "Ours", "Ours"};
        return open<TfrmBulletin>(request);
    };
    const TfrmBulletin* window = openFor("6,17");
    EXPECT_EQ(rows(window), stored("CO_CODE IN (6, 17) AND MARK = 4"));
    // The code changed from "6,17" to "6", yet the same window comes back, so it is found by the
    // set and not by its companies. The next check shows that its rows were loaded anew.
    EXPECT_EQ(openFor("6"), window);
    EXPECT_EQ(rows(window), stored("CO_CODE = 6 AND MARK = 4"));
}

TEST_F(Bulletin, OfAllCompaniesInDaysThatTheUserChooses)
{
    const Selection all{"COMPANY", "00000", "All"};
    auto* window = bulletin("EX DIVIDEND", all);
    ASSERT_TRUE(window);
    EXPECT_FALSE(window->ProfGrid1->isVisibleTo(window)) << "the days first";
    EXPECT_EQ(window->dtpto->date(), QDate(2026, 12, 31));
    // 180 days before the end date.
    EXPECT_EQ(window->dtpfrom->date(), QDate(2026, 7, 4));

    const auto pick = [](DatePicker* picker, const QDate& day) {
        // The signal is emitted by hand to stand for the user's choice.
        picker->setDate(day);
        emit picker->chosen(day);
    };
    pick(window->dtpto, {2026, 8, 31});
    // Refused, as it lies after 31 August; the next pick is refused because today is 31 December
    // 2026. Both fields keep their former days, hence the range 4 July to 31 August in the query
    // below.
    pick(window->dtpfrom, {2026, 9, 1});
    pick(window->dtpto, {2027, 1, 1});
    EXPECT_EQ(messages.texts(), QStringList({"FROM DATE should be a before date of TO DATE",
                                             "Cannot fetch Data for Future Dates"}));
    press<QPushButton>(window, "btnok");
    EXPECT_EQ(rows(window), stored("MARK = 12 AND SRDT BETWEEN '2026-07-04' AND '2026-08-31'"));
    // Keeps the comparison above from passing with two empty results.
    EXPECT_GT(rows(window), 3);
    EXPECT_TRUE(window->ProfGrid1->isVisibleTo(window));

    EXPECT_EQ(bulletin("SPLIT", all)->dtpto->date(), QDate(2026, 8, 31)) << "as chosen before";

    // An end date equal to today is remembered as "today" and moves on with the calendar, unlike
    // 31 August above, which stayed.
    pick(window->dtpto, today());
    setToday(today().addDays(1)); // the program stays open over night
    EXPECT_EQ(bulletin("BOARD MEETING", all)->dtpto->date(), QDate(2027, 1, 1));
    // The day is shared by the whole program, so it is put back.
    setToday(today().addDays(-1));
}

} // namespace
