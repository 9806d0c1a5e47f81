/*
 * Runs screens in the screener's window and checks what happens to their output sheets when a run
 * is paused, cancelled or fails, and when a finished sheet is renamed, turned, exported or
 * deleted. Each test picks a domain, puts fields into the preview and starts a run, mostly by the
 * helpers of ScreenerWindowTest. Many then compare text dumps of the grid from before and after a
 * step, so that any changed cell shows. Answers to questions and dialogs are laid down beforehand
 * in FakeMessages and FakeDialogs, which have to be alive when the command asks.
 */
#include "reports/tools/grid_statistics.h"
#include "reports/tools/subtotals.h"
#include "reports/window_money.h"
#include "screener/model/saved/screener_store.h"
#include "screener/window/saved_screens.h"
#include "screener/window/screener_window_test.h"
#include "support/expected_log.h"
#include "support/wait.h"

#include <QTemporaryDir>

namespace {

using ScreenerOutputs = ScreenerWindowTest;

TEST_F(ScreenerOutputs, PauseShowsWhatIsThereAndCancelKeepsIt)
{
    click("TvDomain", "All Companies");
    addFields("DAILY PRICES - BSE", {"Closing Price"});
    // Days give far more rows than periods would, which keeps the run busy long enough to be
    // paused.
    choose(1, PeriodRow, ""); // a row for each day
    startRun();
    // Pausing before any progress is shown could leave a sheet with nothing but its headings.
    ASSERT_TRUE(waitFor([&] { return !find<QLabel>("lblProgress")->text().isEmpty(); }));
    press("btnOutputPause");
    // Row 0 holds the headings, so it takes more than one row to have a record.
    const int rows = result().rowCount();
    EXPECT_GT(rows, 1);
    // A paused run still counts as running, and a second one is refused.
    press("BtnSqlExecute");
    EXPECT_EQ(messages.texts().last(), "Already One Query is in Progress...");
    press("btnOutputResume");
    // Between resuming and cancelling further rows may arrive, hence "at least as many" below and
    // not "as many".
    press("btnOutputCancel");
    waitForRun();
    EXPECT_GE(result().rowCount(), rows);
    // The label leaves out the heading row: a grid of 101 rows is shown as 100 records.
    EXPECT_EQ(find<QLabel>("records")->text(), QString::number(result().rowCount() - 1));
}

// Of an empty sheet nobody knows yet whether it stays so.
TEST_F(ScreenerOutputs, WhatWasCancelledDoesntCountAsFound)
{
    // Being static, the expectation outlives this test's body.
    static const ExpectedLog log("operation was cancelled"); // may come in the next test
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    startRun();
    press("btnOutputPause");
    EXPECT_FALSE(result().dump().contains("No Such Record")) << result().dump().toStdString();
    press("btnOutputCancel");
    waitForRun();
    EXPECT_FALSE(result().dump().contains("No Such Record"));
    EXPECT_TRUE(find<QWidget>("btnStatofOP")->isHidden());

    // The same screen run to its end is the counterpart: now the button has to appear.
    run();
    EXPECT_FALSE(find<QWidget>("btnStatofOP")->isHidden());
    const QString before = result().dump();
    {
        // Running into the active sheet asks first, and Ok lets it go on.
        const FakeMessages restricted({QMessageBox::Ok});
        startRun("Active Outputsheet");
    }
    EXPECT_TRUE(find<QWidget>("btnStatofOP")->isHidden());
    // The button is hidden from the start of the second run, while the cancelled run has to leave
    // the first run's rows in place.
    press("btnOutputCancel");
    waitForRun();
    EXPECT_EQ(result().dump(), before) << "nothing has taken the place of these rows";
}

TEST_F(ScreenerOutputs, ACancelledRunCountsTheGroupsThatItRead)
{
    static const ExpectedLog log("operation was cancelled"); // may come in the next test
    find<QRadioButton>("RadAgg")->click();
    click("TvDomain", "Industry");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    startRun();
    ASSERT_TRUE(waitFor([&] { return !find<QLabel>("lblProgress")->text().isEmpty(); }));
    press("btnOutputCancel");
    waitForRun();
    // One row for each group that was read, less the headings.
    EXPECT_EQ(find<QLabel>("matched")->text(), QString::number(result().rowCount() - 1));
    // Had the run read all that was selected, the check above would say nothing about cancelling.
    EXPECT_NE(find<QLabel>("matched")->text(), find<QLabel>("selected")->text());
}

TEST_F(ScreenerOutputs, AFailedRunLeavesTheSheetsAsTheyWere)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    const QString before = result().dump();
    // The text is still in the open editor here, so the run itself has to take it over.
    type(1, CriteriaRow, "> nonsense");
    for (const char* place : {"New Outputsheet", "Active Outputsheet"}) {
        // Only the active sheet brings a question before the run. A new one needs no answer laid
        // down, and in both cases the complaint about the criterion is the last message.
        const FakeMessages answers(qstrcmp(place, "New Outputsheet") == 0
                                       ? QList<Messages::Button>()
                                       : QList<Messages::Button>{QMessageBox::Ok});
        run(place);
        EXPECT_TRUE(answers.texts().last().contains("\"> nonsense\" of Net Sales")) << place;
        EXPECT_EQ(result().dump(), before) << place;
        // The failed run may not leave an empty tab behind either.
        EXPECT_EQ(find<TabPages>("OutputpageCntl")->count(), 1) << place;
    }
}

TEST_F(ScreenerOutputs, AnotherCurrencyChangesWhatIsRunNext)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    type(1, CriteriaRow, "> 100");
    run();
    const QString before = result().dump();
    changeMoney(*window, MoneyView(MoneyView::BaseCurrency, "Rs.", "Mn.", {}));
    EXPECT_EQ(result().dump(), before);
    // A crore is ten millions, so 100 crores become 1000.00 millions and the same companies pass.
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 1000.00");
    run();
    EXPECT_EQ(sheet()->caption(), "2 Rs. In Mn.");
    // The figures are now in another unit, so only the number of rows can be compared, taken from
    // the line breaks of the old dump.
    EXPECT_EQ(result().rowCount(), before.count('\n'));

    // A sheet brings its own currency back, and keeps it when it is narrowed down.
    auto* sheets = find<TabPages>("OutputpageCntl");
    // Setting the index and sending the signal together stand for a click on the first tab.
    sheets->setCurrentIndex(0);
    emit sheets->chosen(0);
    // This is the criterion as it was typed. A converted one would have two decimals, as in ">
    // 100.00" further down.
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 100");
    changeMoney(*window, MoneyView(MoneyView::BaseCurrency, "Rs.", "Mn.", {}));
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 1000.00");
    // The preview is in millions while the sheet is in crores. The sheet wins: 1000.00 goes back
    // to 100.00, and the rows are the same as in the first run.
    const FakeMessages restricted({QMessageBox::Ok});
    run("Active Outputsheet");
    EXPECT_EQ(sheet()->caption(), "1 Rs. In Cr.");
    EXPECT_EQ(result().dump(), before);
    EXPECT_EQ(window->money()->caption(), "Rs. in Cr.");
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 100.00");
    EXPECT_FALSE(window->ownMoney()) << "it follows the user again";
}

TEST_F(ScreenerOutputs, ASheetIsSavedAsDbfFile)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    ASSERT_TRUE(window->ownCommands().contains("dbffile"));
    const QTemporaryDir folder;
    FakeDialogs dialogs;
    dialogs.answer(folder.filePath("sales.dbf"));
    window->gridCommand("dbffile");
    EXPECT_TRUE(QFile::exists(folder.filePath("sales.dbf")));
    EXPECT_EQ(messages.texts(), QStringList("sales DBF file exported Succesfully in " + folder.path()));
    // A turned sheet no longer offers the export.
    window->gridCommand("transposeData1");
    EXPECT_FALSE(window->ownCommands().contains("dbffile"));
}

TEST_F(ScreenerOutputs, ConsolidatedFiguresMayComeFirst)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    run("O/P on Consolidated Priority");
    const int company = result().findRow(u"6", 1);
    // Row 0 is the heading, so a company can only stand from row 1 on.
    ASSERT_GT(company, 0);
    const double profit =
        database().selectValue("SELECT NP FROM CAG WHERE CO_CODE = 6 AND YRC = 202603").toDouble();
    // Half a unit of the second decimal is allowed, so a figure rounded to two places passes:
    // 123.46 for 123.456 is off by 0.004.
    EXPECT_NEAR(result().number(3, company).value_or(0), profit, 0.005);
}

TEST_F(ScreenerOutputs, SheetsAreNamedTurnedAndDeleted)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    const QString before = result().dump();
    FakeDialogs dialogs;
    dialogs.answer("Mine & yours");
    window->gridCommand("ChangeOutputsheetCaption1");
    EXPECT_EQ(sheet()->caption(), "Mine & yours Rs.  In Cr.");
    window->gridCommand("transposeData1");
    // Column 2 has become row 2. The first 30 characters are the heading (7), a tab and the first
    // company's name (22).
    EXPECT_EQ(row(result(), 2).left(30), "Co_Name\tAkashagarbha Hospitals");
    window->gridCommand("transposeData1");
    EXPECT_EQ(result().dump(), before);
    // Turned once more, so that the next run meets a turned sheet; its result must stand upright
    // again.
    window->gridCommand("transposeData1");
    {
        const FakeMessages restricted({QMessageBox::Ok});
        run("Active Outputsheet");
    }
    EXPECT_EQ(result().dump(), before);
    const FakeMessages yes({QMessageBox::Yes});
    window->gridCommand("DeleteOutput1");
    // With its only sheet gone the window has no current one, and the preview comes back into
    // view.
    EXPECT_FALSE(sheet());
    EXPECT_TRUE(preview().isVisible());
}

TEST_F(ScreenerOutputs, FormulasAndTotalsStandATurnOfTheirSheet)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    GridDocument& grid = sheet()->Grid->document();
    // Column 3, row 1, counted from 0 with the headings as row 0; column 3 is the D of the
    // formula.
    grid.setFormula(3, 1, "=Sum(D3:D6)", "0.00");
    const QString typed = result().dump(), total = result().text(3, 1);
    ASSERT_TRUE(addSubtotals(grid, {.groupColumn = 2, .columns = {3}}));
    addStatistics(grid);
    // The added rows have pushed the cell from row 1 down to row 10, yet its value must stay.
    // Turning then swaps the two numbers, from (3, 10) to (10, 3).
    EXPECT_EQ(result().text(3, 10), total);
    const QString summed = result().dump();
    window->gridCommand("transposeData1");
    EXPECT_EQ(result().text(10, 3), total);
    window->gridCommand("transposeData1");
    EXPECT_EQ(result().dump(), summed);
    removeStatistics(grid);
    removeSubtotals(grid);
    EXPECT_EQ(result().dump(), typed);
    // An equal dump shows equal text only; the formula must also be back with its first
    // references, not those it had while moved.
    EXPECT_EQ(result().formula(3, 1), "=Sum(D3:D6)");
}

// Lists of companies come to the front as soon as they are ready.
TEST_F(ScreenerOutputs, TheUserIsAskedAboutTheSheetThatHeSaw)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    auto* output = window->findChild<OutputPage*>();
    // A QPointer turns null once the sheet is destroyed, which the end of the test relies on.
    const QPointer<OutputSheet> asked = sheet();
    const std::function<void()> other = [output] { output->add("Other", {}); };
    FakeDialogs dialogs;
    dialogs.answer("Mine");
    // Another sheet is added while the question is open and comes to the front. The answer must
    // still go to the sheet that was in front when the command was given.
    dialogs.meanwhile = other;
    window->gridCommand("ChangeOutputsheetCaption1");
    EXPECT_EQ(asked->title(), "Mine");

    // "Other" is in front now, so each round first brings back the sheet to be asked about.
    output->bringToFront(asked);
    messages.meanwhile = other;
    run("Active Outputsheet");
    EXPECT_EQ(sheet(), asked);

    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"}); // which would be lost
    // These answers stay in force to the end of the test and serve the deletion as well.
    FakeMessages yes({QMessageBox::Yes, QMessageBox::Yes});
    yes.meanwhile = other;
    const QString saved = "Two Years, as Found";
    window->saved().open(savedKind(StoreKind::Screen, StoreOwner::User),
                         *ScreenerStore(database(), "ANALYST").find(StoreKind::Screen, saved),
                         SavedScreens::ActiveSheet);
    EXPECT_EQ(asked->title(), saved);

    output->bringToFront(asked);
    // The hook is set anew for this question, as it adds one sheet for each time it is set.
    yes.meanwhile = other;
    window->gridCommand("DeleteOutput1");
    EXPECT_FALSE(asked);
    // Renaming, running, opening and deleting each brought one "Other", and the first sheet is
    // gone: 1 + 4 - 1 = 4.
    EXPECT_EQ(output->sheets().size(), 4);
}

} // namespace
