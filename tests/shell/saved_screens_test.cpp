#include "app/screener_tab.h"
#include "core/database/client/server_wait.h"
#include "core/session/session.h"
#include "news/archive/frm_palvo.h"
#include "news/archive/news_filter_page.h"
#include "news/archive/news_output.h"
#include "news/archive/saved_news.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/tab_pages.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/tree_nodes.h"
#include "reports/screen_registry.h"
#include "screener/model/saved/saved_changes.h"
#include "screener/saved/screener_tree.h"
#include "screener/window/frm_screener.h"
#include "screener/window/output/output_page.h"
#include "screener/window/output/output_sheet.h"
#include "shell/commands/commands.h"
#include "shell/commands/grid_menu.h"
#include "shell/main_form.h"
#include "shell/trees/tree_panel.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/modal_dialog.h"
#include "support/wait.h"

#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QThread>

namespace {

// The whole program, from a login to its end.
struct Program
{
    Program()
    {
        screens.addAll();
        form = std::make_unique<TMainForm>(screens);
        setUpScreenerTab(*form);
        form->resize(1300, 850);
        form->show();
        form->trees().showPage("ScreenerSheet");
        emit form->trees().pageChosen("ScreenerSheet");
    }

    NavTree& tree() const { return *form->trees().TvwScreener; }
    // By its path below the kinds: "User Screener/General/Margins".
    QTreeWidgetItem* node(const QString& path) const
    {
        QCoreApplication::processEvents(); // the tree follows when it has time
        const QStringList names = path.split('/');
        for (QTreeWidgetItem* found : tree().findItems(names.last(), Qt::MatchExactly | Qt::MatchRecursive)) {
            const QTreeWidgetItem* at = found;
            qsizetype name = names.size();
            while (at && name > 0 && at->text(0) == names[name - 1]) {
                at = at->parent();
                --name;
            }
            if (name == 0)
                return found;
        }
        return nullptr;
    }
    TFrmScreener* screener() const { return form->firstWindow<TFrmScreener>(); }
    OutputSheet* sheet() const { return screener()->findChild<OutputPage*>()->current(); }
    // A click on a saved screen, and what is chosen in the dialog.
    void choose(const QString& path, const char* choice)
    {
        QTreeWidgetItem* screen = node(path);
        ASSERT_TRUE(screen) << path.toStdString();
        inNextDialog([choice](QDialog& dialog) {
            dialog.findChild<QAbstractButton*>(choice)->click();
            dialog.accept();
        });
        tree().select(screen);
    }
    void run() const
    {
        screener()->findChild<QAbstractButton*>("BtnSqlExecute")->click();
        screener()->findChild<QMenu*>("PopupTabs")->actions().first()->trigger();
        const auto* output = screener()->findChild<OutputPage*>();
        ASSERT_TRUE(waitFor([&] { return !output->isRunning(); }));
    }

    ScreenRegistry screens;
    std::unique_ptr<TMainForm> form;
};

void saveAs(const QString& name, bool inNewFolder = false)
{
    inNextDialog([=](QDialog& dialog) {
        if (inNewFolder)
            dialog.findChild<QPushButton*>("BtnFolder")->click();
        dialog.findChild<QLineEdit*>("EdtName")->setText(name);
        dialog.findChild<QPushButton*>("BtnSave")->click();
    });
}

} // namespace

TEST(SavedScreens, AreFoundAgainTheNextDay)
{
    TestSession session;
    FakeDialogs dialogs;
    {
        Program program;
        program.choose("User Screener/General/Sales and Profit of Two Years", "rbWithoutOutput");
        dialogs.answer("Makers of Steel");
        saveAs("Margins", true);
        program.screener()->findChild<QAbstractButton*>("BtnSaveScreener")->click();
        ASSERT_TRUE(program.node("User Screener/Makers of Steel/Margins"));

        program.run();
        saveAs("Margins Today");
        program.screener()->gridCommand("SaveOutput1");
        saveAs("Margins of One");
        program.screener()->gridCommand("SaveAsTemplate");
        auto* saved = program.form->findChild<ScreenerTree*>();
        saved->drop(program.node("User Screener/Makers of Steel/Margins"),
                    program.node("User Screener/Ideas"));
        EXPECT_TRUE(program.node("User Screener/Ideas/Margins"));
        EXPECT_TRUE(program.form->close()) << "all is saved";
    }
    Program program;
    EXPECT_TRUE(program.node("User Screener/Ideas/Margins"));
    EXPECT_TRUE(getNode("COMPANY", "USER TEMPLATES|MARGINS OF ONE", *program.form->trees().TreeView1));

    // The result, on the sheet in front.
    program.choose("User Screener/Results/Two Years, as Found", "rbWithOutput");
    const QPointer<OutputSheet> sheet = program.sheet();
    program.tree().select(program.node("View All Screener"));
    const ReportWindow* all = program.form->activeWindow();
    const GridDocument& grid = all->mainGrid()->document();
    const int row = grid.findRow(u"Margins Today", 1);
    ASSERT_GT(row, 0) << grid.dump().toStdString();
    EXPECT_EQ(grid.text(0, row), "Makers of Steel");
    EXPECT_EQ(grid.text(5, row), "Open");
    emit all->mainGrid()->cellActivated(5, row);
    EXPECT_EQ(program.sheet(), sheet);
    EXPECT_EQ(sheet->caption(), "Margins Today Rs. In Cr.");
    EXPECT_EQ(program.screener()->findChild<ListCombo*>("cmbApplyScrEx")->currentText().trimmed(),
              "Margins Today");

    // What everybody has stays its author's.
    program.choose("Common Screener/General/Growing Companies", "rbWithoutOutput");
    saveAs("Growing Companies");
    {
        const FakeMessages overwrite({QMessageBox::Yes});
        program.screener()->findChild<QAbstractButton*>("BtnSaveScreener")->click();
    }
    const TRecordSet authors = session->select(
        "SELECT USERID, LASTMODIFIEDBY FROM COMMONSCREENERDETAILS WHERE QRY_NAME = 'Growing Companies'");
    EXPECT_EQ(authors.FieldAsString(0) + " " + authors.FieldAsString(1), "ADMIN ANALYST");

    // Unsaved results are offered at the end.
    program.run();
    const auto closes = [&](const char* button) {
        inNextDialog([button](QDialog& dialog) {
            EXPECT_EQ(dialog.findChild<TProfGrid*>("saveOutputGrid")->document().rowCount(), 2);
            dialog.findChild<QPushButton*>(button)->click();
        });
        return program.form->close();
    };
    EXPECT_FALSE(closes("Btncancel"));
    EXPECT_TRUE(closes("btnExit"));
}

TEST(SavedScreens, CountsOfTheirResultsHaveRoom)
{
    TestSession session;
    const Program program;
    program.tree().select(program.node("View All Screener"));
    const ReportWindow* all = program.form->activeWindow();
    const int row = all->mainGrid()->document().findRow(u"Two Years, as Found", 1);
    emit all->mainGrid()->cellActivated(4, row);
    QCoreApplication::processEvents();
    const auto counts = program.screener()->findChild<QWidget*>("GridStatus")->findChildren<QLabel*>();
    ASSERT_FALSE(counts.isEmpty());
    for (const QLabel* label : counts)
        EXPECT_GE(label->width(), label->sizeHint().width()) << label->text().toStdString();
}

TEST(SavedScreens, CompaniesAndColumnsCanBeTakenOutOfTheirResults)
{
    TestSession session;
    Program program;
    program.choose("User Screener/Results/Two Years, as Found", "rbWithOutput");
    TProfGrid* grid = program.sheet()->Grid;
    const GridDocument before = grid->document();
    const Commands& commands = program.form->commands();
    for (const char* command : {"DeleteRow", "DeleteColumn"}) {
        grid->setCurrentCell(3, 1);
        program.form->gridMenu().popup(grid, {});
        EXPECT_TRUE(commands.menu("miDeleteRow")->menuAction()->isVisible());
        EXPECT_TRUE(commands.action(command)->isVisible());
        commands.action(command)->trigger();
        commands.menu("mainPopupmenu")->close();
    }
    EXPECT_EQ(grid->document().text(2, 1), before.text(2, 2));
    EXPECT_EQ(grid->document().text(3, 0), before.text(4, 0));
}

TEST(SavedScreens, TheMenuOfAnOutputGoesWhenAnotherOneComesToTheFront)
{
    TestSession session;
    Program program;
    program.choose("User Screener/Results/Two Years, as Found", "rbWithOutput");
    program.form->gridMenu().popup(program.sheet()->Grid, {});
    const QMenu* menu = program.form->commands().menu("mainPopupmenu");
    EXPECT_TRUE(menu->isVisible());
    program.screener()->findChild<OutputPage*>()->add("Other", {});
    EXPECT_FALSE(menu->isVisible());
}

TEST(SavedScreens, SearchesOfTheNewsArchiveStandBesideThem)
{
    TestSession session;
    const FakeMessages messages;
    Program program;
    g_PackageId = "2";
    saveNews({"Copper", {.words = {"copper"}}, {}});
    g_PackageId = "1";
    program.choose("User News Screener/Copper", "rbFilters");
    const auto* archive = dynamic_cast<TPalvoForm*>(program.form->activeWindow());
    ASSERT_TRUE(archive);
    EXPECT_EQ(g_PackageId, "2");
    archive->pgcPalvo->setCurrentWidget(archive->output);
    program.choose("User News Screener/Copper", "rbFilters");
    EXPECT_EQ(archive->pgcPalvo->currentWidget(), archive->filters);
    program.choose("User News Screener/Copper", "rbDelete");
    EXPECT_FALSE(program.node("User News Screener/Copper"));
    g_PackageId = "1";
}

// What it reads would fail then, and leave it empty.
TEST(SavedScreens, ComeIntoTheTreeOnceTheServerHasAnswered)
{
    TestSession session;
    const Program program;
    const auto root = [&program] { return program.tree().topLevelItem(0); };
    root()->setText(0, "As it was");
    emit savedChanges().changed(StoreKind::Screen);
    const int patience = std::exchange(serverPatience, 20);
    EXPECT_TRUE(waitForServer("db", [] { QThread::msleep(200); }));
    serverPatience = patience;
    EXPECT_EQ(root()->text(0), "As it was");
    EXPECT_TRUE(waitFor([&] { return root()->text(0) != "As it was"; }));
}
