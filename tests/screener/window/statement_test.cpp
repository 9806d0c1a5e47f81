/*
 * Tests SQL statements that are shown for a screen, edited by hand and run: when their window
 * comes back, how their text is read, and how their result works as a sheet. The fixture's show()
 * opens a statement's window, a test may replace its text, and execute() runs it and waits. A
 * statement that has run to its end is destroyed, so show() is needed again before the next one.
 * The last test compares statements with the screens they come from, in several currencies,
 * directly and after saving and loading.
 */
#include "core/currency/money_view.h"
#include "reports/window_money.h"
#include "screener/statistics/page/statistics_source.h"
#include "screener/window/screener_window_test.h"
#include "screener/window/statement/frm_sql.h"
#include "support/expected_log.h"

#include <QScopedValueRollback>
#include <QTemporaryDir>
#include <QTextEdit>

namespace {

class EditedStatements : public ScreenerWindowTest
{
protected:
    void show()
    {
        window->showPage(TFrmScreener::Filters);
        press("BtnShowSQL");
        // Earlier statements may still be children of the window, so the newest is taken.
        statement = window->findChildren<TfrmSQL*>().last();
        text = statement->findChild<QTextEdit*>("editor");
    }
    // The place is the position in the popup menu; 0 is the default, and 1 is used below for the
    // active sheet.
    void start(int place = 0)
    {
        statement->findChild<QAbstractButton*>("BtnSQLExecute")->click();
        window->findChild<QMenu*>("PopupTabs")->actions().at(place)->trigger();
        delete window->findChild<QMenu*>("PopupTabs");
        EXPECT_TRUE(statement->isHidden());
    }
    // Qt destroys objects given to deleteLater only when such events are handled, so they are sent
    // here. Without that the pointer to a finished statement could still be set when a test looks
    // at it.
    void execute(int place = 0)
    {
        start(place);
        waitForRun();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    QPointer<TfrmSQL> statement;
    // Belongs to the statement's window and is gone with it; show() sets it afresh.
    QTextEdit* text = nullptr;
};

TEST_F(EditedStatements, ComeBackUnlessTheyHaveRun)
{
    click("TvDomain", "All Companies");
    addFields("DAILY PRICES - BSE", {"Closing Price"});
    choose(1, PeriodRow, ""); // a row for each day
    show();
    const QString right = text->toPlainText();
    const QString wrong = right + " nonsense";
    text->setPlainText(wrong);
    {
        const ExpectedLog log("nonsense");
        execute();
    }
    // start() has seen the window hidden, so being visible now means that the failed run brought
    // it back, with the text as it was left.
    ASSERT_TRUE(statement);
    EXPECT_TRUE(statement->isVisible());
    EXPECT_EQ(text->toPlainText(), wrong);

    const ExpectedLog log("operation was cancelled"); // where it hits the statement
    text->setPlainText(right);
    start();
    press("btnOutputCancel");
    waitForRun();
    EXPECT_TRUE(statement->isVisible());
    start();
    {
        // The sheet is deleted while its run is still going on, which counts as not having run,
        // just like cancelling.
        const FakeMessages yes({QMessageBox::Yes});
        window->gridCommand("DeleteOutput1");
    }
    EXPECT_TRUE(statement->isVisible());
    // Only this run gets to its end, and so the statement goes.
    execute();
    EXPECT_FALSE(statement);
}

TEST_F(EditedStatements, MayHaveCommentsInTheirLines)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    show();
    // The single and the double quote inside the comments have no partner; taken for the start of
    // a string they would swallow what follows. The dashes between quotes are the reverse case, a
    // string that must not be cut off as a comment.
    text->setPlainText(
        "SELECT CO_NAME, -- '\nCO_CODE /* \" */ FROM MASTER -- all\nWHERE CO_CODE < 24 OR '--' = ''");
    execute();
    // The heading row and four companies.
    EXPECT_EQ(result().rowCount(), 5);
    EXPECT_EQ(domainOf(sheet()->sheet()).size(), 4) << "to be looked at further";
}

TEST_F(EditedStatements, LookAtTheCompaniesOfTheActiveSheetAlone)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    show();
    text->setPlainText("SELECT CO_CODE, CO_NAME FROM MASTER WHERE CO_CODE < 24");
    execute();
    show();
    // By itself this would find companies beyond the sheet's four too. Within the sheet three
    // remain, which makes four rows with the heading, and the one whose code isn't above 6 is
    // counted as unmatched.
    text->setPlainText("SELECT CO_NAME, CO_CODE FROM MASTER WHERE CO_CODE > 6 ORDER BY 2");
    const FakeMessages restricted({QMessageBox::Ok});
    execute(1);
    EXPECT_EQ(result().rowCount(), 4);
    // Sorted by code, the last of the three rows holds the highest code below 24.
    EXPECT_EQ(result().text(1, 3), "23");
    EXPECT_EQ(find<QLabel>("unmatched")->text(), "1");
}

// Their statistics would take the first figure for it.
TEST_F(EditedStatements, MayLeaveOutTheNames)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    show();
    text->setPlainText("SELECT NP, CO_CODE FROM AG WHERE YRC = 202603 ORDER BY 2");
    execute();
    const ScreenerSheet source = statisticsSource(sheet()->sheet());
    // The statistics get the code first and a column of names that the statement didn't select, so
    // the figure comes after both.
    EXPECT_EQ(source.grid.dump().section('\n', 0, 0), "\tCo_Code\tCo_Name\tNP");
    EXPECT_EQ(source.grid.rowCount(), result().rowCount());
    const FakeMessages restricted({QMessageBox::Ok});
    run("Active Outputsheet");
    // The sheet also serves as the domain of a further run, with the company's name found although
    // the statement had none.
    EXPECT_EQ(sheet()->facts().screen.domain[0].name, "Indravanta Electricals Ltd");
}

TEST_F(EditedStatements, WithoutCompaniesOfferNothingThatNeedsThem)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    show();
    execute();
    // The commands for a sheet that has companies, to be compared with those of the next one.
    const QStringList all = window->ownCommands();
    show();
    // Sums by year belong to no company, so there is nothing to match and both labels show a dash.
    text->setPlainText("SELECT SUM(NP), YRC FROM AG GROUP BY YRC");
    execute();
    EXPECT_EQ(find<QLabel>("matched")->text() + find<QLabel>("unmatched")->text(), "--");
    QStringList missing = all;
    // Strikes out what is still offered, so that exactly the commands lost are left.
    missing.removeIf([&](const QString& command) { return window->ownCommands().contains(command); });
    EXPECT_EQ(missing, QStringList({"SaveAsTemplate", "TransposeandSaveasTemplate", "Statistics"}));
}

// Whatever the currency, and at the rates of today as well as at those of each year. What a statement gives
// without rates of its own is in rupees, also when it was saved and comes back below another currency.
TEST_F(EditedStatements, FindWhatTheScreenFinds)
{
    // Puts the global switch back at the end, also when a check ends the test early, so that other
    // tests don't inherit it.
    const QScopedValueRollback rate(g_UseCurrentRate);
    const QTemporaryDir folder;
    const QString path = folder.filePath("kept.sql");
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    type(1, CriteriaRow, "> 10000");
    run();
    const QString inRupees = result().dump();
    EXPECT_GT(result().rowCount(), 5);
    const MoneyView rupees;
    const MoneyView millions(rupees.currency(), rupees.label(), "Mn.", {});
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    for (const MoneyView& money : {rupees, millions, dollars}) {
        for (const bool isCurrent : {true, false}) {
            const std::string which = money.caption().toStdString() + (isCurrent ? ", current" : "");
            g_UseCurrentRate = isCurrent;
            changeMoney(*window, money);
            run();
            // Rates show in the result only for a foreign currency at the rates of each year.
            // Dollars with isCurrent false are compared with the screen's own run just before; the
            // other five of the six rounds must give the rupees of the first run.
            const bool hasRates = !isCurrent && !money.isBaseCurrency();
            const QString wanted = hasRates ? result().dump() : inRupees;
            // Drops the sheet's number, which differs from run to run: "3 Rs. In Cr." becomes "Rs.
            // In Cr.".
            const QString caption = hasRates ? sheet()->caption().section(' ', 1) : "Rs. In Cr.";

            FakeDialogs dialogs;
            // Two answers with the same path, the first for saving and the second for loading.
            dialogs.answer(path);
            dialogs.answer(path);
            show();
            statement->findChild<QAbstractButton*>("BtnSaveSQL")->click();
            execute();
            EXPECT_EQ(result().dump(), wanted) << which;
            EXPECT_EQ(sheet()->caption().section(' ', 1), caption) << which;

            // The window changes to another currency before loading, so a statement that took its
            // unit from the window would be noticed.
            changeMoney(*window, millions);
            show();
            statement->findChild<QAbstractButton*>("BtnLoadSQL")->click();
            execute();
            EXPECT_EQ(result().dump(), wanted) << which;
            EXPECT_EQ(sheet()->caption().section(' ', 1), caption) << which;
        }
    }
}

} // namespace
