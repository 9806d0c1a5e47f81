/*
 * Runs the window that saves or prints many reports in one go, from the choice of companies and
 * tree nodes to the workbook or PDF that comes out. The fixture opens the window through the desk,
 * fills in the choice, triggers a way of saving and waits for the finished file to be opened; the
 * tests then compare the file with the rows of grdReport, which lists what was found. Pausing,
 * cancelling and messages are checked while a run is going. Two tests go below the window and use
 * the report run and the quiet desk directly.
 */
#include "core/database/client/server_wait.h"
#include "core/groups/active_set.h"
#include "core/groups/peersets.h"
#include "export/batch/frm_save_print.h"
#include "export/quiet_desk.h"
#include "export/report_run.h"
#include "export/save/workbook/read_workbook.h"
#include "platform/controls/nav_tree.h"
#include "platform/page/page_view.h"
#include "reports/navigation/tree_nodes.h"
#include "support/fake_web_pages.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QCheckBox>
#include <QDialog>
#include <QLineEdit>
#include <QListWidget>
#include <QMenu>
#include <QPushButton>
#include <QRadioButton>
#include <QTemporaryDir>
#include <QTest>
#include <QToolButton>

namespace {

class SavePrint : public ScreenTest
{
protected:
    // Googletest builds a new fixture for each test, so a test that sets another package doesn't
    // pass it on to the next one here.
    SavePrint() { g_PackageId = "1"; }

    // Gives back the first window of this type on the desk, which need not be a new one: during a
    // save the same window comes back, whatever kind is asked for.
    TfrmSavePrint* openWindow(const char* kind)
    {
        ScreenRequest request;
        request.options["kind"] = kind;
        desk.present(desk.run("OpenSavePrintWindow", request));
        return desk.firstWindow<TfrmSavePrint>();
    }
    // Adds to what is already chosen, since it neither clears grdSelection nor unticks nodes. It
    // hides ScreenTest::choose, which is why combo boxes are set with the qualified name.
    void choose(TfrmSavePrint* window, const QString& companies, const QStringList& nodes)
    {
        auto* search = window->findChild<QLineEdit*>("txtSearch");
        // Setting the text doesn't send returnPressed, so the search has to be started by hand
        // before the matches can be moved to the right.
        search->setText(companies);
        emit search->returnPressed();
        press<QToolButton>(window, "btnAllRight");
        auto* tree = window->findChild<NavTree*>();
        // The first part names the domain and the rest is the path: "COMPANY|FINANCE|BALANCE
        // SHEET" is looked up as "COMPANY" and "FINANCE|BALANCE SHEET".
        for (const QString& node : nodes)
            getNode(node.section('|', 0, 0), node.section('|', 1), *tree)->setCheckState(0, Qt::Checked);
    }
    // The file name is put in place before the action is triggered, because the action may ask for
    // it at once. A label that no action carries fails the test instead of passing silently.
    void save(TfrmSavePrint* window, const QString& way)
    {
        dialogs.answer(path);
        for (QAction* action : window->findChildren<QAction*>()) {
            if (action->text() == way)
                return action->trigger();
        }
        ADD_FAILURE() << way.toStdString();
    }

    bool waitForFile() // which opens when it is done
    {
        // Call it once for each save. The first call waits for more than 0 opened files, the
        // second for more than 1, so a file of an earlier save can't end the wait.
        const qsizetype before = m_files++;
        return waitFor([&] { return opened.urls().size() > before; });
    }

    OpenedUrls opened;
    FakeDialogs dialogs;
    QTemporaryDir folder;
    // Must stay below folder: members are initialised in the order of their declaration, and this
    // one asks folder for its path.
    QString path = folder.filePath("Reports.xlsx");

private:
    qsizetype m_files = 0;
};

} // namespace

// Both companies have names that are alike for 39 characters, and one industry.
TEST_F(SavePrint, EveryReportGetsASheetAndCommonIndustriesComeOnce)
{
    const ReportWindow* before = open(requestFor(6, "FINANCE", "BALANCE SHEET"));
    // The run opens reports of other companies, yet the user's own selection must still be company
    // 6 when it is over.
    desk.selected = {"COMPANY", "6", "Indravanta"};
    TfrmSavePrint* window = openWindow("SAVE");
    choose(window, "lalita", {"COMPANY|FINANCE|BALANCE SHEET", "INDUSTRY|FINANCE|BALANCE SHEET"});
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitForFile());

    const ReadWorkbook book(path);
    // The industry that both companies share comes once, after the first company. Both companies
    // shorten to the same sheet name, so the second gets a 1 before its dots. The slash, still
    // seen as %2F in A2 below, is dropped, since a sheet name can't hold one.
    EXPECT_EQ(book.sheets(), (QStringList{"BS-LalitagangaShyamala Roa...", "BS-6-Construction & Contrac...",
                                          "BS-LalitagangaShyamala Roa1..."}));
    EXPECT_EQ(book.cells(book.sheets()[2])["A2"],
              "s COMPANY/FINANCE/BALANCE SHEET/101/Lalitaganga%2FShyamala Road Builders South Ltd/"
              "{\"currency\":\"S17\",\"unit\":\"Cr.\"}");
    // One heading row and one row for each of the three reports.
    EXPECT_EQ(window->grdReport->document().rowCount(), 1 + 3);
    // Besides the save window just the report opened at the start is on the desk, so those opened
    // for the workbook left none behind.
    EXPECT_EQ(desk.windows(), (QList<ReportWindow*>{window, const_cast<ReportWindow*>(before)}));
    EXPECT_EQ(desk.selected.code, "6");
}

TEST_F(SavePrint, OneSheetHoldsAllInTheOrderOfCompaniesOrScreens)
{
    for (const bool byScreen : {false, true}) {
        TfrmSavePrint* window = openWindow("SAVE");
        // Emptied first, so that the second round doesn't add its companies to those of the first,
        // should the same window come back.
        window->findChild<QListWidget*>("grdSelection")->clear();
        choose(window, "lalita", {"COMPANY|FINANCE|BALANCE SHEET", "COMPANY|FINANCE|PROFIT AND LOSS"});
        save(window, byScreen ? "Module Selection" : "Domain Selection");
        ASSERT_TRUE(waitForFile());
        const ReadWorkbook book(path);
        ASSERT_EQ(book.sheets(), QStringList{"Sheet1"});
        const QMap<QString, QString> cells = book.cells("Sheet1");
        QStringList titles;
        // All reports stand below each other in column A, so their titles are found by the "As on"
        // in them. The part between the first two " - " is the screen, and the company is told by
        // "North". The map is const, so a row without a cell gives an empty string and is passed
        // over.
        for (int row = 1; row < 300; ++row) {
            const QString title = cells["A" + QString::number(row)];
            if (title.contains("As on"))
                titles << title.section(" - ", 1, 1) + (title.contains("North") ? " north" : " south");
        }
        QStringList expected{"BALANCE SHEET north", "PROFIT AND LOSS north", "BALANCE SHEET south",
                             "PROFIT AND LOSS south"};
        // Swapping the middle two turns company order into screen order: both balance sheets
        // first, then both profit and loss accounts.
        if (byScreen)
            expected.swapItemsAt(1, 2);
        EXPECT_EQ(titles, expected);
    }
}

TEST_F(SavePrint, CanBePausedAndCancelled)
{
    TfrmSavePrint* window = openWindow("SAVE");
    // Together with the search for "a" this is meant to find many companies, so that the run is
    // still going when it is paused.
    window->findChild<QCheckBox*>("chkLike")->setChecked(true);
    choose(window, "a", {"COMPANY|FINANCE|BALANCE SHEET", "COMPANY|FINANCE|PROFIT AND LOSS"});
    save(window, "Multiple Worksheet");
    const auto rows = [window] { return window->grdReport->document().rowCount(); };
    // Row 0 is the heading, so more than 2 rows means that at least two reports are listed before
    // the pause.
    ASSERT_TRUE(waitFor([&] { return rows() > 2; }));
    press<QPushButton>(window, "btnPause");
    const int paused = rows();
    // Closing and opening again are both turned down during the run, and each leaves one of the
    // two messages checked below.
    EXPECT_FALSE(window->close());
    EXPECT_EQ(openWindow("PRINT"), window);
    // Lets the event loop run for a while; without it the row count couldn't change and the check
    // would prove nothing about the pause.
    QTest::qWait(100);
    EXPECT_EQ(rows(), paused);
    EXPECT_EQ(messages.texts(), (QStringList{"Saving is in process...", "Saving is in process..."}));
    press<QPushButton>(window, "btnResume");
    ASSERT_TRUE(waitFor([&] { return rows() > paused + 1; }));
    press<QPushButton>(window, "btnCancel");
    ASSERT_TRUE(waitForFile());
    // With 6 rows there must be 5 sheets, as the heading has none.
    EXPECT_EQ(ReadWorkbook(path).sheets().size(), rows() - 1); // what was there already isn't lost
    EXPECT_FALSE(window->isBusy());
}

TEST_F(SavePrint, WhatWasCancelledInItsPauseIsOver)
{
    TfrmSavePrint* window = openWindow("SAVE");
    window->findChild<QCheckBox*>("chkLike")->setChecked(true);
    choose(window, "a", {"COMPANY|FINANCE|BALANCE SHEET"});
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitFor([&] { return window->grdReport->document().rowCount() > 2; }));
    press<QPushButton>(window, "btnPause");
    press<QPushButton>(window, "btnCancel");
    // Checked straight after the press with no wait, so cancelling has to reset the buttons
    // itself, not leave it to a next step of the paused run. isHidden asks for the button's own
    // state, whether or not its window is shown.
    EXPECT_TRUE(window->findChild<QPushButton*>("btnResume")->isHidden());
    EXPECT_FALSE(window->findChild<QPushButton*>("btnPause")->isEnabled());
}

TEST_F(SavePrint, WaitsWhileTheUserIsAskedToWaitForTheServer)
{
    TfrmSavePrint* window = openWindow("SAVE");
    window->findChild<QCheckBox*>("chkLike")->setChecked(true);
    choose(window, "a", {"COMPANY|FINANCE|BALANCE SHEET"});
    save(window, "Multiple Worksheet");
    const auto rows = [window] { return window->grdReport->document().rowCount(); };
    ASSERT_TRUE(waitFor([&] { return rows() > 2; }));
    // The lower patience holds for this one call and is put back right after it, so that later
    // waits for the server aren't affected.
    const int before = rows(), patience = std::exchange(serverPatience, 20);
    EXPECT_TRUE(waitForServer("db", [] { QThread::msleep(300); }));
    serverPatience = patience;
    // No report may be added while the server is waited for; the next line then checks that the
    // run goes on by itself.
    EXPECT_EQ(rows(), before);
    EXPECT_TRUE(waitFor([&] { return rows() > before; }));
    press<QPushButton>(window, "btnCancel");
}

TEST_F(SavePrint, SavesTheSameWhicheverPackageTheUserHasGoneTo)
{
    TfrmSavePrint* window = openWindow("SAVE");
    for (const char* package : {"7", "8"}) {
        g_PackageId = package;
        // RadCompany may be on already, and clicking a radio button that is checked toggles
        // nothing. Going by way of RadOthers makes it a real change under the new package.
        for (const char* kind : {"RadOthers", "RadCompany"}) // another tree
            press<QRadioButton>(window, kind);
        choose(window, "indravanta elec", {"COMPANY|FINANCE|BALANCE SHEET"});
        save(window, "Multiple Worksheet");
        ASSERT_TRUE(waitForFile());
        const ReadWorkbook book(path);
        // The second round chooses the same company in the same window and still gets one sheet,
        // not two.
        ASSERT_EQ(book.sheets(), QStringList("BS-Indravanta Electricals L..."));
        EXPECT_TRUE(book.cells(book.sheets()[0])["A2"].startsWith("s COMPANY/FINANCE/BALANCE SHEET/6/"));
    }
}

TEST_F(SavePrint, ConsolidatedSegmentsAreToldFromTheCompanysOwn)
{
    TfrmSavePrint* window = openWindow("SAVE");
    choose(window, "indravanta elec",
           {"COMPANY|QUARTERLY|@REPORTED", "COMPANY|QUARTERLY|@CONSOLIDATED RESULTS"});
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitForFile());
    const ReadWorkbook book(path);
    // The names are cut to 27 characters and three dots: "RSP-Indravanta Electricals " with its
    // blank is 27 long, and the longer CRSP loses that blank. The 30 in all stay within the 31
    // that Excel allows.
    EXPECT_EQ(book.sheets(),
              (QStringList{"RSP-Indravanta Electricals ...", "CRSP-Indravanta Electricals..."}));
    QStringList titles;
    for (const QString& sheet : book.sheets())
        titles << book.cells(sheet)["A1"].section(" - Indravanta", 0, 0);
    EXPECT_EQ(titles, (QStringList{"s QUARTERLY - REPORTED - Segment Product",
                                   "s QUARTERLY - CONSOLIDATED RESULTS - Segment Product"}));
}

TEST_F(SavePrint, SaysThatAWorkbookHoldsNoTexts)
{
    TfrmSavePrint* window = openWindow("SAVE");
    choose(window, "indravanta elec", {"COMPANY|REPORTS|DIRECTOR'S REPORT"});
    save(window, "Multiple Worksheet");
    // Waits for the message, not for a file, because no file is written when the only report is a
    // text.
    ASSERT_TRUE(waitFor([this] { return !messages.texts().isEmpty(); }));
    const QString reason = "A workbook can't hold texts. They can be printed.";
    // Cells are given as column, then row: column 2 is "Found" and row 1 the first report.
    EXPECT_EQ(window->grdReport->document().hint(2, 1), reason);
    EXPECT_EQ(messages.texts(), QStringList(reason)) << "there is nothing else to save";
}

TEST_F(SavePrint, TheActiveSetIsAListOfCompanies)
{
    g_ActiveSet.add("Indravanta Electricals Ltd", "6");
    TfrmSavePrint* window = openWindow("SAVE");
    ScreenTest::choose(window->findChild<ListCombo*>("cmbModules"), "Active Set");
    // Cleared after the choice but before the companies are moved, so the window must work from
    // the list it has already filled.
    g_ActiveSet.clear();
    press<QToolButton>(window, "btnAllRight");
    auto* tree = window->findChild<NavTree*>();
    getNode("COMPANY", "FINANCE|BALANCE SHEET", *tree)->setCheckState(0, Qt::Checked);
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitForFile());
    EXPECT_EQ(ReadWorkbook(path).sheets(), QStringList("BS-Indravanta Electricals L..."));
}

TEST_F(SavePrint, NewPeersetsCanBeChosenAtOnce)
{
    TfrmSavePrint* window = openWindow("SAVE");
    auto* modules = window->findChild<ListCombo*>("cmbModules");
    auto* sets = window->findChild<ListCombo*>("cmbCompany");
    auto* list = window->findChild<QListWidget*>("grdList");
    ScreenTest::choose(modules, "Peerset");
    ScreenTest::choose(sets, "Capital Goods");
    // Saved while the window is open: the new set has to appear in the combo box without
    // disturbing the current choice or its companies.
    savePeerset("A new one", {{"Indravanta"}, {"6"}}, false);
    EXPECT_TRUE(sets->texts().contains("A new one"));
    EXPECT_EQ(sets->currentText(), "Capital Goods");
    EXPECT_GT(list->count(), 1) << "its companies";

    press<QRadioButton>(window, "RadOthers");
    ScreenTest::choose(modules, "Peerset");
    // Moves all sets out of the list, so the one item found after the next save can only be the
    // new set.
    press<QToolButton>(window, "btnAllRight");
    savePeerset("Another", {{"Indravanta"}, {"6"}}, false);
    ASSERT_EQ(list->count(), 1);
    EXPECT_EQ(list->item(0)->text(), "Another");
    // Peersets are kept outside the window, so they are removed here lest other tests find them.
    for (const char* name : {"A new one", "Another"})
        deletePeerset(name, PeersetOwner::User);
}

TEST_F(SavePrint, AllPrintsAreOneJob)
{
    TfrmSavePrint* window = openWindow("PRINT");
    choose(window, "indravanta elec", {"COMPANY|FINANCE|BALANCE SHEET", "COMPANY|QUARTERLY|@REPORTED"});
    path = folder.filePath("Reports.pdf");
    dialogs.printTo(path);
    // Has to be queued before btnPrint is pressed, since the press doesn't return while the dialog
    // for the texts is open.
    QTimer::singleShot(0, window, [] {
        if (auto* texts = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
            texts->accept();
    });
    press<QPushButton>(window, "btnPrint");
    ASSERT_TRUE(waitFor([this] { return QFile::exists(path); }));
    const GridDocument& found = window->grdReport->document();
    EXPECT_EQ(found.dump(), "Selected Domain List\tData For\tFound\n"
                            "Indravanta Electricals Ltd\tBALANCE SHEET\n"
                            "Indravanta Electricals Ltd\tSEGMENT PRODUCT\n");
    EXPECT_TRUE(found.isTicked(2, 1) && found.isTicked(2, 2));
    // Each page of the PDF has a /MediaBox, so two in this one file mean that both reports were
    // printed into it and neither replaced the other.
    EXPECT_EQ(ReadWorkbook::contentOf(path).count("/MediaBox"), 2);
}

TEST_F(SavePrint, WaitsForPagesOfTheNetwork)
{
    // Set for this test only; the old link goes back after the loop.
    const QString before = std::exchange(g_AnnualReportLink, "https://reports.invalid/");
    FakeWebPages network;
    network.html = "<p>Sales grew.</p>";
    QStringList pages;
    // The first round gets the page and the second an error, which has to arrive as a message in
    // place of a window.
    for (const char* failure : {"", "No connection"}) {
        network.failure = failure;
        bool isFirst = true, isDone = false;
        ReportRun run(
            desk,
            [&]() -> ReportRun::Open {
                // The run asks for reports until it gets an empty function: the first call hands
                // over the annual report, the second ends the run.
                if (!std::exchange(isFirst, false))
                    return {};
                return [](Desk& unseen) { return unseen.open(requestFor(6, "REPORTS", "ANNUAL REPORT")); };
            },
            [&](const ScreenResult& result) {
                const ReportWindow* window = result.window();
                pages << (window ? window->findChild<PageView*>()->pageDocument()->toPlainText()
                                 : result.message());
            },
            nullptr);
        // Connected before start, so that the end can't be missed even if the run is over at once.
        QObject::connect(&run, &ReportRun::finished, [&] { isDone = true; });
        run.start();
        ASSERT_TRUE(waitFor([&] { return isDone; }));
    }
    g_AnnualReportLink = before;
    EXPECT_EQ(pages,
              (QStringList{"Sales grew.", "https://reports.invalid/ cannot be opened.\nNo connection"}));
}

TEST_F(SavePrint, PartsOfAPageArePrintedWhereTheyStand)
{
    // An open popup closes when another window takes over, so its being visible at the end shows
    // that the unseen windows didn't disturb the user.
    QMenu menu; // of a user who goes on meanwhile
    menu.addAction("Save");
    menu.popup({});
    for (const char* screen : {"SNAPSHOT", "BACKGROUND"}) {
        QuietDesk unseen(desk);
        const ScreenResult result = unseen.open(requestFor(6, "GENERAL", screen));
        ASSERT_TRUE(result.window());
        unseen.show(result.window());
        const QList<Printable> parts = result.window()->GetPrintObject().items;
        EXPECT_GT(parts.size(), 3);
        for (const Printable& part : parts) {
            // Places are fractions of the page, so 0 to 1 is its full width and height.
            EXPECT_TRUE(QRectF(0, 0, 1, 1).contains(part.place));
            // A part meets itself, so a count of 1 means no other one overlaps it. Halves that
            // share an edge, 0 to 0.5 and 0.5 to 1, don't intersect for QRectF. An empty place
            // meets nothing, not even itself, and fails with 0.
            EXPECT_EQ(std::ranges::count_if(
                          parts, [&](const Printable& other) { return part.place.intersects(other.place); }),
                      1)
                << "over another one";
        }
    }
    EXPECT_TRUE(menu.isVisible());
}

TEST_F(SavePrint, SectorsHaveScreensOfTheirOwnAndThoseOfAllSectorsComeOnce)
{
    g_PackageId = "8";
    TfrmSavePrint* window = openWindow("SAVE");
    ASSERT_TRUE(window);
    ScreenTest::choose(window->findChild<ListCombo*>("cmbModules"), "Sector");
    auto* sectors = window->findChild<QListWidget*>("grdList");
    for (const char* name : {"Energy", "Railways"})
        sectors->findItems(name, Qt::MatchExactly).value(0)->setSelected(true);
    press<QToolButton>(window, "btnRight");
    auto* tree = window->findChild<NavTree*>();
    // A null pointer says that the tree has no such node.
    EXPECT_FALSE(getNode("SECTOR", "REPORTSS|NEWS", *tree));
    for (const char* node : {"SECTOR SHEET|BALANCE SHEET", "SECTOR|ALL SECTORS MCAP"})
        getNode("SECTOR", node, *tree)->setCheckState(0, Qt::Checked);
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitForFile());
    // The screen of all sectors was ticked for two sectors but is listed once, after the first of
    // them, under "Sector" instead of a sector's name.
    EXPECT_EQ(window->grdReport->document().dump(), "Selected Domain List\tData For\tFound\n"
                                                    "Energy\tBALANCE SHEET\n"
                                                    "Sector\tALL SECTORS MCAP\n"
                                                    "Railways\tBALANCE SHEET\n");
    // Three reports are listed above but two sheets are expected, so here rows and sheets don't
    // match one to one.
    EXPECT_EQ(ReadWorkbook(path).sheets().size(), 2);
}

TEST_F(SavePrint, CompaniesOfAProductAreComparedInOneReport)
{
    g_PackageId = "7";
    TfrmSavePrint* window = openWindow("SAVE");
    ASSERT_TRUE(window);
    ScreenTest::choose(window->findChild<ListCombo*>("cmbCompany"), "Power Transformers");
    auto* sellers = window->findChild<QListWidget*>("grdList");
    ASSERT_GT(sellers->count(), 1);
    auto* tree = window->findChild<NavTree*>();
    for (const char* node : {"BALANCE SHEET", "SALES"})
        tree->at(SearchNode(node, *tree))->setCheckState(0, Qt::Checked);

    sellers->item(0)->setSelected(true);
    press<QToolButton>(window, "btnRight");
    // Pressed directly and not through save(), because with one company the message must come
    // before any file is asked for.
    press<QPushButton>(window, "btnSave");
    EXPECT_EQ(messages.texts(), QStringList("Please Select atleast two Company"));
    press<QToolButton>(window, "btnAllRight");
    save(window, "Multiple Worksheet");
    ASSERT_TRUE(waitForFile());
    // A row stands for a product and a screen, not for a company, so two screens make two rows
    // however many companies are compared.
    EXPECT_EQ(window->grdReport->document().dump(), "Selected Domain List\tData For\tFound\n"
                                                    "Power Transformers\tBALANCE SHEET\n"
                                                    "Power Transformers\tSALES\n");
    EXPECT_EQ(ReadWorkbook(path).sheets().size(), 2);
}
