/*
 * Works through the dialogs for users, passwords and settings as a user would, and then checks
 * what was stored in the database, in the settings file and in the open windows. The helpers fill
 * fields, press buttons and run commands by object name or caption, so the names in the dialogs
 * are part of what these tests rely on. The fixture gives each test its own database session and a
 * temporary place for the settings file. Several tests call beginSession or log in again, because
 * this reads the values back instead of trusting what is still in memory.
 */
#include "core/colours/colour_scheme.h"
#include "core/login/login.h"
#include "core/session/installation.h"
#include "core/users/users.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_child.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/settings/frm_setting.h"
#include "shell/settings/trees/tree_pair.h"
#include "shell/settings/years_edit.h"
#include "shell/trees/tree_panel.h"
#include "shell/users/change_password.h"
#include "shell/users/component_grid.h"
#include "shell/users/frm_administrator.h"
#include "support/database/test_session.h"
#include "support/expected_log.h"
#include "support/fakes.h"
#include "support/hand.h"

#include <gtest/gtest.h>

#include <QCheckBox>
#include <QListWidget>
#include <QRadioButton>
#include <QtTest>

namespace {

// The keys are object names of line edits below the dialog, the values their new texts. Fields
// that aren't listed keep what they hold, which later steps use to change one entry at a time. A
// QMap is walked in the order of its keys, not as written in the call.
void type(const QWidget& dialog, const QMap<QString, QString>& texts)
{
    for (auto text = texts.begin(); text != texts.end(); ++text)
        dialog.findChild<QLineEdit*>(text.key())->setText(text.value());
}

void press(const QWidget& dialog, const char* button)
{
    // click() emits its signal before it returns, so the checks can follow at once.
    dialog.findChild<QPushButton*>(button)->click();
}

QListWidgetItem* choose(const QWidget& dialog, const char* list, const QString& text)
{
    auto* found = dialog.findChild<QListWidget*>(list);
    // Without an exact match value(0) is null; then nothing is current and null is returned.
    found->setCurrentItem(found->findItems(text, Qt::MatchExactly).value(0));
    return found->currentItem();
}

// Takes either the caption, with its ampersand, or the shortcut, and runs the first action that
// matches. An unknown command fails the test but doesn't stop it.
void run(const QWidget& widget, const QString& command)
{
    for (QAction* action : widget.actions()) {
        if (action->text() == command || action->shortcut() == QKeySequence(command))
            return action->trigger();
    }
    ADD_FAILURE() << command.toStdString();
}

// Writes a tree as one line, with a dash for each folder above a node and a bar after its caption:
// A holding B, and D beside A, gives "A|-B|D|".
QString outline(const NavTree& tree)
{
    QString text;
    for (const QTreeWidgetItem* node : tree.nodes()) {
        for (const QTreeWidgetItem* folder = node->parent(); folder; folder = folder->parent())
            text += '-';
        text += node->text(0) + '|';
    }
    return text;
}

// The variable leads to a file in a temporary folder, so the values a test writes don't reach the
// settings of the machine. TearDown puts the former value back before that folder is removed
// together with the fixture.
class UsersAndSettings : public testing::Test
{
protected:
    void SetUp() override { qputenv("QUORINDALE_SETTINGS", settings.filePath("settings").toUtf8()); }
    void TearDown() override { qputenv("QUORINDALE_SETTINGS", before); }

    // Read while the fixture is built and therefore before SetUp changes the variable.
    const QByteArray before = qgetenv("QUORINDALE_SETTINGS");
    const QTemporaryDir settings;
    TestSession session{"ADMINISTRATOR"};
    const ScreenRegistry screens;
};

} // namespace

TEST_F(UsersAndSettings, TheFirstColoursStandInForThoseThatAreNoMore)
{
    const GridScheme first = ColourScheme(session.connection(), "1").gridScheme();
    // A number without a scheme and a name in place of a number both end at scheme "1".
    for (const char* gone : {"", "99", "GREEN"})
        EXPECT_EQ(ColourScheme(session.connection(), gone).gridScheme(), first) << gone;
}

// The first half creates a user, changes her password and sets colours, a tree and a shortcut. The
// second half logs in again and has to find all of it.
TEST_F(UsersAndSettings, ANewUserFindsEverythingAgainTheNextDay)
{
    FakeMessages messages;
    {
        TFrmAdministrator dialog(TFrmAdministrator::Add);
        // The id is typed in small letters, but the message and the login below have it in
        // capitals.
        type(dialog, {{"TxtUserName", "Kavita Rao"}, {"TxtUserId", "kavita"}, {"TxtPassword", "first"}});
        press(dialog, "cmdSave");
        EXPECT_EQ(messages.texts(), QStringList("Userid KAVITA is successfully created."));
    }
    ASSERT_TRUE(logIn("KAVITA", "first"));
    {
        ChangePassword dialog;
        // The two entries differ in case and are accepted all the same; the later login uses the
        // spelling of the first.
        type(dialog, {{"oldptxt", "first"}, {"newptxt", "Second"}, {"conptxt", "second"}});
        press(dialog, "Okbtn");
        EXPECT_EQ(dialog.result(), QDialog::Accepted);
    }
    const ColourScheme green(session.connection(), "2");
    {
        TMainForm form(screens);
        ScreenRequest request;
        request.module = "COMPANY";
        // A window with a grid is open before the settings are, so that the new colours can be
        // seen to reach it at once.
        auto* sheet = form.windowFor<TfrmChild>(request);
        form.present(ScreenResult::window(sheet));
        const auto dialog = [&form] {
            auto* open = new TFrmSetting(form);
            open->show();
            // A dialog may delete itself when it closes. QPointer turns null then, where a plain
            // pointer would be left dangling.
            return QPointer(open);
        };

        QPointer<TFrmSetting> colours = dialog();
        colours->findChild<ListCombo*>("ComboColor")->selectText("GREEN");
        // The search starts at the colour page, so a button of the same name on another page can't
        // be taken by mistake.
        press(*colours->findChild<QWidget*>("TbShtColor"), "btnok");
        EXPECT_EQ(sheet->mainGrid()->scheme(), green.gridScheme());

        QPointer<TFrmSetting> trees = dialog();
        auto* system = trees->findChild<NavTree*>("TvwSysCompany");
        QTreeWidgetItem* finance = system->topLevelItem(0)->child(1);
        finance->setExpanded(true);
        // Positions in the system tree's second folder; they are Balance Sheet, Profit and Loss,
        // Cash Flow and Funds Flow, as the outline at the end shows.
        for (const int screen : {0, 1, 7, 11})
            finance->child(screen)->setSelected(true);
        run(*system, "Ctrl+Right");
        type(*trees, {{"TxtTreeName", "Mine"}});
        // Makes the tree the one that is loaded after the next login, which the check of
        // CmbTreeName relies on.
        trees->findChild<QCheckBox*>("ChkDefault")->setChecked(true);
        press(*trees, "BtnSave");

        QPointer<TFrmSetting> keys = dialog();
        choose(*keys, "lbCategories", "Common");
        choose(*keys, "lbCommands", "Close All");
        QTest::keyClick(keys->findChild<QWidget*>("edNewShortcut"), Qt::Key_W, Qt::ControlModifier);
        press(*keys, "btnAssign");
        press(*keys, "btnDone");
        // Either hidden or deleted counts as closed.
        for (const QPointer<TFrmSetting>& open : {colours, keys})
            EXPECT_FALSE(open && open->isVisible());
    }
    ResetUser();
    // Without this the values could still come from memory, and the checks below would say nothing
    // about what was saved.
    g_Session.settings = {};

    // The old password must fail, or the change was accepted but not stored.
    EXPECT_FALSE(logIn("KAVITA", "first"));
    ASSERT_TRUE(logIn("KAVITA", "Second"));
    const TMainForm form(screens);
    EXPECT_EQ(form.commands().action("CloseAll")->shortcut(), QKeySequence("Ctrl+W"));
    EXPECT_EQ(userColours().gridScheme(), green.gridScheme());
    EXPECT_EQ(form.trees().CmbTreeName->currentText(), "Mine");
    EXPECT_EQ(outline(*form.trees().TreeView1),
              "Quorindale Neo|-Company|--Balance Sheet|--Profit and Loss|--Cash Flow|--Funds Flow|");
}

TEST_F(UsersAndSettings, UsersAreNeitherDoubledNorLostByMistake)
{
    {
        // The third save fails in the database and is logged. This object announces the text, and
        // has to exist before the failure happens.
        const ExpectedLog log("cannot be saved");
        FakeMessages messages;
        TFrmAdministrator dialog(TFrmAdministrator::Add);
        // A blank in the password counts as no password. With "x" in its place the next save gets
        // further and fails on the id, since Analyst and ANALYST are the same.
        type(dialog, {{"TxtUserName", "Another"}, {"TxtUserId", "Analyst"}, {"TxtPassword", " "}});
        press(dialog, "cmdSave");
        type(dialog, {{"TxtPassword", "x"}});
        press(dialog, "cmdSave");
        type(dialog, {{"TxtUserId", "₹"}});
        press(dialog, "cmdSave");
        ASSERT_EQ(messages.texts().size(), 3);
        EXPECT_EQ(messages.texts().at(0), "Either Username or UserId or Password is blank");
        EXPECT_EQ(messages.texts().at(1), "UserId Already Exists. Please enter another UserId");
        EXPECT_TRUE(messages.texts().at(2).contains("₹")) << "the database's own reason";
    }
    {
        // One answer for each user in the loop: Ok closes the refusal for ADMINISTRATOR, No keeps
        // RAJIV, Yes deletes MEERA. So MEERA alone is missing from the list below.
        FakeMessages messages({QMessageBox::Ok, QMessageBox::No, QMessageBox::Yes});
        TFrmAdministrator dialog(TFrmAdministrator::Delete);
        for (const char* user : {"ADMINISTRATOR", "RAJIV", "MEERA"}) {
            choose(dialog, "lstUserId", user);
            press(dialog, "cmdSave");
        }
        EXPECT_EQ(userIds(), QStringList({"ADMIN", "ADMINISTRATOR", "ANALYST", "FARHAN", "RAJIV"}));
    }
    FakeMessages messages;
    TFrmAdministrator dialog(TFrmAdministrator::Edit);
    choose(dialog, "lstUserId", "FARHAN");
    auto* grid = dialog.findChild<TProfGrid*>("grdSettings");
    // Noted before the click, to show that the ticks in the grid really changed and that the
    // refused save had something to lose.
    const QString given = tickedComponents(grid->document());
    emit grid->click(0, 1);
    EXPECT_NE(tickedComponents(grid->document()), given);
    press(dialog, "cmdSave");
    EXPECT_EQ(messages.texts(), QStringList("Please enter Password"));
    // A refused save may not store a part of the entries, so the ticks haven't reached the
    // database.
    EXPECT_EQ(findUser("FARHAN")->components, "");
    type(dialog, {{"TxtPassword", "new"}});
    choose(dialog, "lstUserId", "ANALYST"); // the password was meant for the other
    EXPECT_EQ(dialog.findChild<QLineEdit*>("TxtPassword")->text(), "");
}

TEST_F(UsersAndSettings, GeneralPageKeepsWhatIsChosen)
{
    TMainForm form(screens);
    auto* dialog = new TFrmSetting(form);
    auto* years = dialog->findChild<YearsEdit*>("TxtFinYear");
    // 16 and 0 lie just outside the range from 1 to 15; the others are negative, missing or no
    // number.
    for (const char* wrong : {"16", "0", "-3", "", "x"}) {
        FakeMessages messages;
        // This is the name that Qt gives the editor inside a spin box. Text set there can be out
        // of range, which the value of the box itself can't.
        type(*years, {{"qt_spinbox_lineedit", wrong}});
        press(*dialog, "GenBtn1");
        EXPECT_EQ(messages.texts(), QStringList("Select a value between 1 to 15")) << wrong;
    }
    type(*years, {{"qt_spinbox_lineedit", "15"}});
    // What is shown differs from what is stored: Financial Year becomes "F", Custom Screener
    // becomes "CustomScreenerSheet" and the third button "3", as the checks below expect.
    dialog->findChild<ListCombo*>("CmbYearEnd")->selectText("Financial Year");
    dialog->findChild<ListCombo*>("CmbAscDesc")->selectText("Asc");
    dialog->findChild<ListCombo*>("DefTab")->selectText("Custom Screener");
    dialog->findChild<QCheckBox*>("cb_LatestUpdates")->setChecked(true);
    dialog->findChild<QRadioButton*>("rbOffline")->setChecked(true);
    dialog->findChild<QRadioButton*>("docradio3")->setChecked(true);
    press(*dialog, "GenBtn1");
    EXPECT_EQ(GetRegistryValue("Connectivity"), "OFFLINE");

    // A copy, since beginSession loads the settings anew. It holds what the save left in memory,
    // while kept refers to what was read back.
    const UserSettings now = g_Session.settings;
    beginSession(g_UserId);
    const UserSettings& kept = g_Session.settings;
    EXPECT_EQ(kept.financeYears, 15);
    EXPECT_EQ(kept.yearEnd, "F");
    EXPECT_EQ(kept.finSortOrder, "Asc");
    EXPECT_EQ(kept.defaultTab, "CustomScreenerSheet");
    EXPECT_EQ(kept.docExp, "3");
    EXPECT_TRUE(kept.checkForLatestUpdates && now.checkForLatestUpdates)
        << "else the next save would undo it";

    QFile::remove(settings.filePath("settings"));
    // A folder takes the place of the file, so writing fails whatever rights the user has.
    ASSERT_TRUE(QDir().mkdir(settings.filePath("settings"))); // can't be written
    FakeMessages messages;
    press(*new TFrmSetting(form), "GenBtn1");
    ASSERT_EQ(messages.texts().size(), 1);
    // The message names the value that couldn't be written, and there is one message, not one for
    // each setting.
    EXPECT_TRUE(messages.texts().first().contains("Connectivity"));

    g_Connectivity.clear(); // nobody has chosen yet
    const FakeMessages none;
    // The place still can't be written, but with no connectivity chosen the save must stay silent.
    press(*new TFrmSetting(form), "GenBtn1");
    EXPECT_EQ(none.texts(), QStringList());
}

TEST_F(UsersAndSettings, AnOlderDatabaseKeepsTheSettingsThatItHas)
{
    // Without this column both reading and saving have to go on with the columns that remain.
    session->execute("ALTER TABLE USERMAS DROP FINSORTORDER");
    beginSession(g_UserId);
    TMainForm form(screens);
    auto* dialog = new TFrmSetting(form);
    type(*dialog->findChild<YearsEdit*>("TxtFinYear"), {{"qt_spinbox_lineedit", "7"}});
    const FakeMessages messages;
    press(*dialog, "GenBtn1");
    EXPECT_TRUE(messages.texts().isEmpty()) << messages.texts().join('|').toStdString();
    // Loads from the database again, so the 7 can't be a value that was just kept in memory.
    beginSession(g_UserId);
    EXPECT_EQ(g_FinanceYears, 7);
}

TEST_F(UsersAndSettings, OwnTreesAreArrangedWithoutLosingScreens)
{
    TreePair pair("Company");
    pair.loadSystemTree();
    NavTree& own = pair.own();
    // Replaced by a tree made by hand, "A|-B|--C|D|". C and D carry the info of a screen, A and B
    // just a name.
    own.clear();
    QTreeWidgetItem* a = own.add(nullptr, "A", "A");
    QTreeWidgetItem* b = own.add(a, "B", "B");
    QTreeWidgetItem* c = own.add(b, "C", "COMPANY|X|C");
    own.add(nullptr, "D", "COMPANY|X|D");
    // An item that is taken out of a QTreeWidget loses its expanded state. B is opened here so
    // that the check after its move can tell whether it was restored.
    own.QTreeWidget::expandAll();
    // The selection is emptied first, so the next command works on this one node and not on
    // earlier ones as well.
    const auto mark = [&own](QTreeWidgetItem* node) {
        own.clearSelection();
        own.setCurrentItem(node);
    };

    mark(a);
    run(own, "Ctrl+D"); // behind D, and not into itself
    EXPECT_EQ(outline(own), "D|A|-B|--C|");
    run(own, "Ctrl+U");
    EXPECT_EQ(outline(own), "A|-B|--C|D|");
    {
        FakeDialogs dialogs;
        FakeMessages messages({QMessageBox::Ok});
        dialogs.answer("B");
        run(own, "&Move To"); // A would lie in itself
        EXPECT_EQ(outline(own), "A|-B|--C|D|");
        mark(b);
        // No group has this name yet, so it is made at the end, and B moves into it together with
        // C.
        dialogs.answer("Latest");
        run(own, "&Move To");
        EXPECT_EQ(outline(own), "A|D|Latest|-B|--C|");
        EXPECT_TRUE(b->isExpanded());
    }
    run(own, "&New Group");
    pair.show();
    // A key press reaches the action's shortcut only in the active window and with the focus on
    // the tree; run() needs neither.
    QApplication::setActiveWindow(&pair);
    own.setFocus();
    QTest::keyClick(&own, Qt::Key_N, Qt::ControlModifier);
    EXPECT_TRUE(outline(own).endsWith("|New Group1|New Group2|"));
    EXPECT_EQ(own.selectedItems(), QList<QTreeWidgetItem*>({own.currentItem()}))
        << "or both would be deleted";
    {
        // The answer No must leave the tree as it is.
        FakeMessages messages({QMessageBox::No});
        mark(c);
        run(own, "&Clear");
        EXPECT_TRUE(outline(own).startsWith("A|"));
    }
    own.clearSelection();
    QTreeWidgetItem* d = own.findItems("D", Qt::MatchExactly).value(0);
    for (QTreeWidgetItem* node : {d, own.findItems("New Group2", Qt::MatchExactly).value(0)})
        node->setSelected(true);
    // Dropped on the middle of A, the two nodes don't go into it but in front of it, in the order
    // they had in the tree.
    dropAt(own, own.visualItemRect(a).center());
    EXPECT_TRUE(outline(own).startsWith("D|New Group2|A|")) << outline(own).toStdString();
    QString name = "NEW group2";
    FakeMessages messages;
    // A stands beside New Group2, and case makes no difference, so the name is taken. B lies in
    // Latest, where no other node has it.
    EXPECT_FALSE(own.acceptName(a, name));
    EXPECT_TRUE(own.acceptName(b, name)) << "elsewhere it may be called so";
}

TEST_F(UsersAndSettings, AnUnsavedTreeDoesntGoUnasked)
{
    TMainForm form(screens);
    auto* dialog = new TFrmSetting(form);
    dialog->show();
    // One added node is enough to make the tree count as unsaved.
    dialog->findChild<NavTree*>("TvwCustCompany")->add(nullptr, "Latest", "Latest");
    FakeMessages messages;
    QTest::keyClick(dialog, Qt::Key_Escape);
    EXPECT_EQ(messages.texts(), QStringList("Are you sure to clear the tree without saving?"));
    // The question wasn't answered with consent, so Escape may not close the dialog.
    ASSERT_TRUE(dialog->isVisible());
    type(*dialog, {{"TxtTreeName", "Mine"}});
    press(*dialog, "BtnSave");
    QTest::keyClick(dialog, Qt::Key_Escape);
    // The last message is still the one from saving, so the second Escape closed the dialog
    // without a question.
    EXPECT_EQ(messages.texts().last(), "Tree saved successfully.");
    EXPECT_FALSE(dialog->isVisible());
}

TEST_F(UsersAndSettings, ProgramsAndAddressesHaveTheirPlaces)
{
    TMainForm form(screens);
    auto* dialog = new TFrmSetting(form);
    FakeDialogs files;
    FakeMessages messages;
    // The answers are used in turn: the first press of the button gets a program with the wrong
    // name, the second the right one, whose extension in capitals does no harm.
    files.answer(settings.filePath("other.exe"));
    files.answer(settings.filePath("QuorinCharts.EXE"));
    press(*dialog, "tpcbtn1");
    EXPECT_EQ(messages.texts(), QStringList("Mismatch"));
    press(*dialog, "tpcbtn1");
    // Asks the database itself, not the dialog's fields.
    const auto address = [this](int id) {
        return session->selectValue("SELECT TPCPARAM FROM TPCMAS WHERE TPCID = ?", {id}).toString();
    };
    // Hides the fixture's member of this name inside the test; TearDown still uses the member.
    const QString before = address(2);
    type(*dialog, {{"tpcedit2", "https://prices.example.com"}, {"tpcedit3", ""}});
    press(*dialog, "tpcsave");
    // The folder is kept, not the program's file, and it ends in a slash. Below, "/opt/charts" is
    // typed without one and gets it added.
    EXPECT_EQ(GetRegistryValue("QuorinCharts"), settings.path() + '/');
    EXPECT_EQ(address(2), "https://prices.example.com");
    type(*dialog, {{"tpcedit1", "/opt/charts"}, {"tpcedit2", before}}); // the old one after all
    press(*dialog, "tpcsave");
    EXPECT_EQ(GetRegistryValue("QuorinCharts"), "/opt/charts/");
    // This equals what the dialog held when it was opened, yet it has to be saved, since another
    // address was stored in between.
    EXPECT_EQ(address(2), before);
    // The field was emptied before both saves, but an empty field doesn't wipe the stored address.
    EXPECT_FALSE(address(3).isEmpty());
}
