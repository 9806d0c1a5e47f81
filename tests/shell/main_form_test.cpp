#include "reports/navigation/query_class_tree.h"
#include "shell/main_form.h"

#include "core/session/installation.h"
#include "platform/controls/mdi_area.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/search_combo.h"
#include "platform/controls/tab_pages.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/popups.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_child.h"
#include "shell/commands/commands.h"
#include "shell/frm_new_features.h"
#include "shell/main_status_bar.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "support/database/test_session.h"
#include "support/expected_log.h"
#include "support/fakes.h"
#include "support/wait.h"

#include <gtest/gtest.h>

#include <QCheckBox>
#include <QLabel>
#include <QMenu>
#include <QSplitter>
#include <QTabBar>
#include <QToolButton>
#include <QtTest>

namespace {

class MainWindow : public testing::Test
{
protected:
    static void SetUpTestSuite() { session = new TestSession; }
    static void TearDownTestSuite() { delete session; }
    void TearDown() override { g_Session.settings = {}; }

    TfrmChild* addWindow(TMainForm& mainForm, const QString& child)
    {
        ScreenRequest request;
        request.module = "COMPANY";
        request.hChild = request.dChild = child;
        auto* window = mainForm.windowFor<TfrmChild>(request);
        mainForm.present(ScreenResult::window(window));
        return window;
    }

    static inline TestSession* session = nullptr;
    const ScreenRegistry screens;
};

} // namespace

TEST_F(MainWindow, HoldsReportWindowsAndTheirCommands)
{
    TMainForm mainForm(screens);
    Commands& commands = mainForm.commands();
    QAction* cascade = commands.action("WindowCascadeItem");
    EXPECT_FALSE(cascade->isEnabled());

    QPointer<TfrmChild> sheet = addWindow(mainForm, "Balance & Sheet");
    addWindow(mainForm, "Ratios");
    EXPECT_EQ(mainForm.windows().size(), 2);
    EXPECT_EQ(addWindow(mainForm, "Balance & Sheet"), sheet);
    EXPECT_EQ(mainForm.activeWindow(), sheet);
    EXPECT_EQ(mainForm.windows().size(), 2);
    EXPECT_TRUE(cascade->isEnabled());

    QMenu* menu = commands.menu("Window1");
    const qsizetype own = menu->actions().size();
    emit menu->aboutToShow();
    EXPECT_EQ(menu->actions().size(), own + 3);
    EXPECT_TRUE(menu->actions().at(own + 1)->text().contains("&&"));
    menu->actions().last()->trigger();
    EXPECT_NE(mainForm.activeWindow(), sheet);

    commands.action("Close1")->trigger();
    EXPECT_TRUE(waitFor([&] { return !cascade->isEnabled(); }));
    EXPECT_FALSE(sheet);
}

TEST_F(MainWindow, TreesAreAsWideAsLastTime)
{
    int width = 0;
    for (const bool isFirst : {true, false}) {
        TMainForm mainForm(screens);
        mainForm.resize(1200, 700);
        mainForm.show();
        if (isFirst) {
            QWidget* handle = mainForm.findChild<QSplitter*>({}, Qt::FindDirectChildrenOnly)->handle(1);
            QTest::mousePress(handle, Qt::LeftButton, {}, {1, 50});
            QTest::mouseMove(handle, {90, 50});
            QTest::mouseRelease(handle, Qt::LeftButton, {}, {1, 50});
            width = mainForm.trees().width();
            EXPECT_GT(width, 450);
        }
        mainForm.resize(1100, 700);
        EXPECT_EQ(mainForm.trees().width(), width);
    }
}

TEST_F(MainWindow, FitsOnHalfAScreenWhateverTheStatusBarTells)
{
    TMainForm mainForm(screens);
    const MainStatusBar& bar = mainForm.StatusBar1();
    for (QLabel* text : {bar.ticker, bar.lblMessage, bar.lblCompany})
        text->setText(QString(100, 'W'));
    mainForm.show();
    EXPECT_LE(mainForm.minimumSizeHint().width(), 1366 / 2);
}

TEST_F(MainWindow, TheCompanyListHidesNoPartOfIt)
{
    ScreenRegistry screens;
    screens.add("ShowBulletin", [](const ScreenRequest&, Desk&) { return ScreenResult::nothing(); });
    TMainForm mainForm(screens);
    mainForm.SelectCompany({"COMPANY", "6", "Indravanta Electricals Ltd"});
    mainForm.show();
    const CompanySelector& selector = mainForm.selector();
    for (int width = 640; width < 1600; width += 20) {
        mainForm.resize(width, 700);
        QCoreApplication::processEvents();
        for (const QWidget* part : QList<QWidget*>{selector.Combo_module, selector.ComboBox1, selector.CBLike,
                                                   selector.cmbCorpActions, selector.CmbSubComp})
            EXPECT_TRUE(part->isVisible()) << width << part->objectName().toStdString();
    }
}

TEST_F(MainWindow, OnASmallScreenTheTabsOfTheTreesScrollToTheLastOne)
{
    TMainForm mainForm(screens);
    mainForm.resize(800, 420);
    mainForm.show();
    TreePanel& trees = mainForm.trees();
    const QTabBar* tabs = trees.PageControl1->tabBar();
    const auto placeOf = [&](const char* page) {
        return tabs->tabRect(trees.PageControl1->indexOf(trees.findChild<QWidget*>(page)));
    };
    const QRect place = placeOf("CustomScreenerSheet");
    EXPECT_GT(place.bottom(), tabs->height());
    trees.setPageVisible("transferSheet", true);
    EXPECT_EQ(placeOf("CustomScreenerSheet"), place) << "what comes moves no other";
    for (const char* last : {"transferSheet", "CustomScreenerSheet"}) {
        for (int i = 0; i < tabs->count(); ++i)
            QTest::mouseClick(tabs->findChild<QToolButton*>("ScrollRightButton"), Qt::LeftButton);
        EXPECT_LE(placeOf(last).bottom(), tabs->height()) << last;
        trees.setPageVisible("transferSheet", false);
    }
}

TEST_F(MainWindow, TheTabKeyLeavesTheSameReportInFront)
{
    TMainForm mainForm(screens);
    mainForm.resize(1200, 700);
    mainForm.show();
    QApplication::setActiveWindow(&mainForm);
    for (const char* name : {"First", "Second"})
        addWindow(mainForm, name);
    const ReportWindow* front = mainForm.activeWindow();
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Backtab}) {
        mainForm.selector().ComboBox1->setFocus();
        for (int i = 0; i < 20; ++i) {
            QTest::keyClick(mainForm.focusWidget(), key);
            ASSERT_EQ(mainForm.activeWindow(), front);
        }
        EXPECT_TRUE(front->isAncestorOf(mainForm.focusWidget())) << "which is reached";
    }
}

TEST_F(MainWindow, ClosesOnlyWhenNobodyObjects)
{
    const ExpectedLog log("server does not stop");
    int cleaned = 0;
    {
        TMainForm mainForm(screens);
        bool agreed = false;
        mainForm.beforeClosing([&] { return agreed; });
        mainForm.whenClosing([] { throw std::runtime_error("server does not stop"); });
        mainForm.whenClosing([&] { ++cleaned; });
        EXPECT_FALSE(mainForm.close());
        agreed = true;
        EXPECT_TRUE(mainForm.close());
    }
    EXPECT_EQ(cleaned, 1);
}

TEST_F(MainWindow, StaysAsItIsWhileASmallWindowWorks)
{
    class Update : public QWidget
    {
    public:
        explicit Update(QWidget* parent) : QWidget(parent, Qt::Tool) { show(); }

    protected:
        void closeEvent(QCloseEvent* event) override { event->setAccepted(isEnabled()); }
    };
    TMainForm mainForm(screens);
    mainForm.show();
    const QPointer<TfrmChild> report = addWindow(mainForm, "Balance Sheet");
    Update update(&mainForm);
    update.setEnabled(false);
    EXPECT_FALSE(mainForm.close());
    EXPECT_EQ(mainForm.windows(), QList<ReportWindow*>{report});
    update.setEnabled(true);
    EXPECT_TRUE(mainForm.close());
}

TEST_F(MainWindow, WhoCancelsTheLastQuestionKeepsEveryReport)
{
    int asked = 0, cancelled = 0; // the question that the user cancels
    const auto mayClose = [&] { return ++asked != cancelled; };
    class Screener : public TfrmChild
    {
    public:
        Screener(Desk& desk, std::function<bool()> mayClose)
            : TfrmChild(desk), m_mayClose(std::move(mayClose))
        {
        }
        bool canClose() override { return m_mayClose(); }

    private:
        const std::function<bool()> m_mayClose;
    };
    class Remark : public QWidget
    {
    public:
        Remark(QWidget* parent, std::function<bool()> mayClose)
            : QWidget(parent, Qt::Tool), m_mayClose(std::move(mayClose))
        {
            show();
        }

    protected:
        void closeEvent(QCloseEvent* event) override { event->setAccepted(m_mayClose()); }

    private:
        const std::function<bool()> m_mayClose;
    };
    TMainForm mainForm(screens);
    mainForm.show();
    const QPointer<TfrmChild> report = addWindow(mainForm, "Balance Sheet");
    for (int i = 0; i < 2; ++i)
        mainForm.present(ScreenResult::window(new Screener(mainForm, mayClose)));
    auto* statement = new QDialog(report);
    statement->setAttribute(Qt::WA_DeleteOnClose);
    statement->show();
    new Remark(report, mayClose);
    new Remark(&mainForm, mayClose);
    const QList<ReportWindow*> open = mainForm.windows();
    for (cancelled = 1; cancelled <= 4; ++cancelled) {
        asked = 0;
        EXPECT_FALSE(mainForm.close());
        EXPECT_EQ(asked, cancelled);
        EXPECT_EQ(mainForm.windows(), open);
        EXPECT_EQ(popupsOf(*report).size() + popupsOf(mainForm).size(), 3);
    }
    asked = 0;
    EXPECT_TRUE(mainForm.close());
    EXPECT_EQ(asked, 4) << "each once";
}

TEST_F(MainWindow, OfTooManyWindowsTheOldestWithoutTheUsersWorkCloses)
{
    class Notes : public TfrmChild
    {
    public:
        using TfrmChild::TfrmChild;
        bool hasOwnWork() const override { return true; }
    };
    TMainForm mainForm(screens);
    const QPointer<TfrmChild> notes = new Notes(mainForm);
    mainForm.present(ScreenResult::window(notes));
    QList<QPointer<TfrmChild>> windows;
    for (int i = 0; i < 22; ++i)
        windows << addWindow(mainForm, QString("Screen %1").arg(i));
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(notes);
    EXPECT_EQ(windows.indexOf(nullptr), 0);
    EXPECT_EQ(windows.count(nullptr), 3);
    EXPECT_EQ(mainForm.windows().size(), 20);
}

TEST_F(MainWindow, FollowsTheUsersSettings)
{
    ScreenRegistry screens;
    screens.add(QueryClassTree::Routine, [](const ScreenRequest&, Desk&) { return ScreenResult::nothing(); });
    const std::pair<const char*, const char*> firstTabs[] = {{"CustomScreenerSheet", "CustomScreenerSheet"},
                                                             {"tbsPalvo", "CompanySheet"},
                                                             {"Missing", "CompanySheet"},
                                                             {"", "CompanySheet"}};
    for (const auto& [wanted, shown] : firstTabs) {
        g_Session.settings.defaultTab = wanted;
        TMainForm mainForm(screens);
        mainForm.openFirstScreen();
        EXPECT_EQ(mainForm.trees().currentPage(), shown) << wanted;
        EXPECT_EQ(mainForm.trees().TvCustomScr->topLevelItemCount() > 0,
                  mainForm.trees().currentPage() == wanted)
            << "filled like after a click";
    }

    // Two commands with one key would both be dead.
    g_Session.settings.hotKey = "PRINT=SHIFT+CTRL+F5,QUIT=,MyBook=Ctrl+Alt+N,Gone=F3,=,HelpAbout1";
    const TMainForm mainForm(screens);
    const auto keys = [&](const char* name) {
        return mainForm.commands().action(name)->shortcut().toString();
    };
    EXPECT_EQ(keys("Print"), "Ctrl+Shift+F5");
    EXPECT_EQ(keys("Quit"), "");
    EXPECT_EQ(keys("MyBook"), "Ctrl+Alt+N");
    EXPECT_EQ(keys("MyNotes"), "");
    EXPECT_EQ(keys("TreeView"), "Ctrl+Alt+T");
}

TEST_F(MainWindow, ATabThatNothingFillsIsDisabled)
{
    TMainForm mainForm(screens);
    TreePanel& trees = mainForm.trees();
    EXPECT_FALSE(trees.showPage("MyNotesSheet"));
    EXPECT_FALSE(mainForm.commands().action("MyNotes")->isEnabled());

    QStringList filled;
    QObject::connect(&trees, &TreePanel::pageChosen, [&](const QString& page) { filled << page; });
    trees.setPageReady("MyNotesSheet");
    mainForm.show();
    mainForm.commands().action("TlBtnTreeView")->setChecked(false); // as beside the screener
    mainForm.commands().action("MyNotes")->trigger();
    EXPECT_TRUE(trees.ProfGrid_Mynotes->isVisible());
    EXPECT_EQ(filled, QStringList("MyNotesSheet"));
}

TEST_F(MainWindow, TellsWhatIsNewOnceAndUntilTurnedOff)
{
    QFile page(g_DataPath + "NewFeat.html");
    ASSERT_TRUE(page.open(QFile::WriteOnly));
    page.write("<p>Faster charts</p>");
    page.close();
    const auto remove = qScopeGuard([&] {
        page.remove();
        (void)SetRegistryValue("NewFeatures", {});
    });

    // It waits for the user; the second start must not show it any more.
    int shown = 0;
    QTimer user;
    QObject::connect(&user, &QTimer::timeout, [&] {
        if (auto* news = qobject_cast<TfrmNewFeatures*>(QApplication::activeModalWidget())) {
            ++shown;
            news->findChild<QCheckBox*>()->setChecked(true);
            news->close();
        }
    });
    user.start(10);
    for (int start = 0; start < 2; ++start) {
        TMainForm mainForm(screens);
        mainForm.show();
        QTest::qWait(150);
        mainForm.resize(900, 600);
        QTest::qWait(50);
    }
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(GetRegistryValue("NewFeatures"), "F");
}

TEST_F(MainWindow, OnlyTheAdministratorAdministrates)
{
    for (const auto& [user, visible] : {std::pair("administrator", true), std::pair("ADMIN", false)}) {
        const QScopedValueRollback loggedIn(g_UserId, QString(user));
        EXPECT_EQ(TMainForm(screens).commands().action("mnuAdmin")->isVisible(), visible) << user;
    }
}

TEST_F(MainWindow, ACommandAndItsShortcutAreEnabledTogether)
{
    TMainForm mainForm(screens);
    Commands& commands = mainForm.commands();
    EXPECT_FALSE(commands.action("TlBtnNew")->isEnabled());
    int runs = 0;
    commands.on("TlBtnMynotes", &mainForm, [&] { ++runs; });
    commands.action("TlBtnNew")->trigger();
    EXPECT_EQ(runs, 1);
    commands.action("TlBtnMynotes")->setVisible(false);
    commands.action("TlBtnNew")->trigger();
    EXPECT_EQ(runs, 1);
}

TEST_F(MainWindow, EachPrintCommandRunsOnce)
{
    ScreenRegistry printing;
    QStringList run;
    for (const char* routine : {"PrintActiveWindow", "PrintAllActiveWindows", "PrintAllOutputs"}) {
        printing.add(routine, [&run, routine](const ScreenRequest&, Desk&) {
            run << routine;
            return ScreenResult::nothing();
        });
    }
    TMainForm mainForm(printing);
    for (const char* command :
         {"Print", "Tb_Print", "tb_prints", "PrintAllActiveWindow1", "popupPrintAllOutputs"})
        mainForm.commands().action(command)->trigger();
    EXPECT_EQ(run, (QStringList{"PrintActiveWindow", "PrintActiveWindow", "PrintActiveWindow",
                                "PrintAllActiveWindows", "PrintAllOutputs"}));
}

#ifdef Q_OS_UNIX
TEST_F(MainWindow, StartsTheProgramsThatComeWithTheData)
{
    TMainForm mainForm(screens);
    const FakeMessages messages;
    const auto start = [&](const char* command) { mainForm.commands().action(command)->trigger(); };
    start("mnuUpgrade");
    ASSERT_EQ(messages.texts().size(), 1);
    EXPECT_TRUE(messages.texts().first().startsWith("Upgrade.Exe is missing in "));

    QFile program(g_DataPath + "EXPIMP.EXE"), result(g_DataPath + "user");
    ASSERT_TRUE(program.open(QFile::WriteOnly));
    program.write("#!/bin/sh\nprintf %s \"$*\" > user.new && mv user.new user\n");
    program.close();
    program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    start("mnuDTS");
    ASSERT_TRUE(waitFor([&] { return result.exists(); }));
    ASSERT_TRUE(result.open(QFile::ReadOnly));
    EXPECT_EQ(result.readAll(), g_UserId.toUtf8());
    EXPECT_EQ(messages.texts().size(), 1);
}
#endif
