#include "core/login/login.h"

#include "core/login/data_folder.h"
#include "core/login/frm_login.h"
#include "core/login/password.h"
#include "core/login/temp_files.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/single_instance.h"
#include "support/database/test_database.h"
#include "support/expected_log.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QCheckBox>
#include <QDir>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QtTest>

namespace {

const char* const loggedIn = "SELECT COUNT(*) FROM USERLOG WHERE USERID = 'ANALYST' AND LOGOUT IS NULL";

// A folder with a database of its own, opened as the program does it, and empty settings.
class Login : public testing::Test
{
protected:
    void SetUp() override
    {
        qputenv("QUORINDALE_SETTINGS", m_settings.filePath("settings").toUtf8());
        m_database->connection().Disconnect();
        openDatabase(DataFolder(m_database->folder()));
    }
    void TearDown() override
    {
        clearTempFiles();
        closeDatabase();
        g_Session = {};
        qputenv("QUORINDALE_SETTINGS", m_before);
    }
    void setUser(const char* column, const Value& value)
    {
        g_Connection->execute(QString("UPDATE USERMAS SET %1 = :V WHERE USERID = 'ANALYST'").arg(column),
                              {{"V", value}});
    }

    QByteArray m_before = qgetenv("QUORINDALE_SETTINGS");
    QTemporaryDir m_settings;
    std::unique_ptr<TestDatabase> m_database = sampleDatabaseCopy();
};

// The dialog as the user meets it. What it asks meanwhile is answered by the fakes.
struct Dialog
{
    explicit Dialog(const QString& folder, SingleInstance* program = nullptr) : form(folder, program)
    {
        QSignalSpy ready(&form, &TFrmLogin::ready);
        QSignalSpy left(&form, &QDialog::finished);
        form.show();
        EXPECT_TRUE(QTest::qWaitFor([&] { return ready.count() + left.count() > 0; }, 20000));
    }
    void enter(const QString& user, const QString& password)
    {
        form.findChild<QLineEdit*>("TxtLoginId")->setText(user);
        auto* edit = form.findChild<QLineEdit*>("TxtPassword");
        edit->setText(password);
        QTest::keyClick(edit, Qt::Key_Return);
    }
    bool accepted() const { return form.result() == QDialog::Accepted; }

    TFrmLogin form;
};

} // namespace

TEST(Password, IsKeptHashedAndComparedAfterTrimming)
{
    const QString stored = hashPassword(" Zürich 8 ");
    EXPECT_FALSE(stored.contains("rich"));
    EXPECT_NE(stored, hashPassword("Zürich 8"));
    EXPECT_TRUE(verifyPassword("Zürich 8 ", stored));
    EXPECT_FALSE(verifyPassword("zürich 8", stored));

    for (const char* damaged : {"", " ", "pbkdf2-sha256$", "pbkdf2-sha256$1$$",
                                "pbkdf2-sha256$-5$AA==$AA==", "pbkdf2-sha256$999999999$AA==$AA=="})
        EXPECT_FALSE(verifyPassword("", damaged) || verifyPassword(damaged, damaged)) << damaged;
}

TEST_F(Login, ChecksUserAndPasswordAndKeepsTheRecord)
{
    const std::pair<const char*, const char*> refused[] = {
        {"ANALYST", "admin"}, {"analyst", "analyst"}, {"NOBODY", "x"}, {"", ""}, {"' OR 1=1 --", "analyst"}};
    for (const auto& [user, password] : refused) {
        EXPECT_FALSE(logIn(user, password)) << user;
        EXPECT_EQ(g_UserId, "");
    }
    ASSERT_TRUE(logIn(" ANALYST ", "analyst"));
    EXPECT_EQ(g_UserId, "ANALYST");
    EXPECT_EQ(g_Connection->selectValue(loggedIn).toInteger(), 1);
    ResetUser();
    EXPECT_EQ(g_UserId, "");
    EXPECT_EQ(g_Connection->selectValue(loggedIn).toInteger(), 0);
    EXPECT_EQ(g_Connection->selectValue("SELECT IP_ADDR FROM USERMAS WHERE USERID = 'ANALYST'").toString(),
              "-1");
}

TEST_F(Login, ReplacesAPasswordFromBeforeTheyWereHashed)
{
    setUser("PWD", "Old one");
    EXPECT_FALSE(logIn("ANALYST", "old one"));
    ASSERT_TRUE(logIn("ANALYST", "Old one"));
    const QString stored =
        g_Connection->selectValue("SELECT PWD FROM USERMAS WHERE USERID = 'ANALYST'").toString();
    EXPECT_TRUE(isHashedPassword(stored));
    EXPECT_TRUE(logIn("ANALYST", "Old one"));
    EXPECT_FALSE(logIn("ANALYST", stored));
}

TEST_F(Login, OddSettingsOfAUserLeaveTheDefaults)
{
    for (const char* column :
         {"FINANCE_YEARS", "CURR_CODE", "VALUESIN", "COLOR_INDEX", "HOTKEY", "DEFAULTTAB"})
        setUser(column, nullptr);
    setUser("FINANCE_YEARS", "many");
    ASSERT_TRUE(logIn("ANALYST", "analyst"));
    EXPECT_EQ(g_FinanceYears, 5);
    EXPECT_EQ(g_CurrCode, "S17");
}

TEST_F(Login, TemporaryFilesAreTheUsersOwn)
{
    const QTemporaryDir shared;
    ASSERT_EQ(SetRegistryValue("TempDir", shared.path()), "");
    QFile other(shared.filePath("ANALYST-letter.doc"));
    ASSERT_TRUE(other.open(QFile::WriteOnly));
    ASSERT_TRUE(logIn("ANALYST", "analyst"));
    EXPECT_TRUE(g_TempDir.startsWith(shared.path()));

    ASSERT_TRUE(QDir(g_TempDir).removeRecursively());
    QFile mine(tempFile("report.xls"));
    ASSERT_TRUE(mine.open(QFile::WriteOnly));
    clearTempFiles();
    EXPECT_FALSE(mine.exists());
    EXPECT_TRUE(other.exists());
}

TEST_F(Login, AnUnusableTemporaryFolderIsReplaced)
{
    const ExpectedLog log("no temporary folder");
    const FakeMessages messages;
    ASSERT_EQ(SetRegistryValue("TempDir", m_database->fileName()), ""); // a file, no folder
    ASSERT_TRUE(logIn("ANALYST", "analyst"));
    EXPECT_EQ(messages.shown().size(), 1);
    EXPECT_TRUE(QDir(g_TempDir).exists());
}

TEST_F(Login, DialogLetsTheRightUserIn)
{
    const FakeMessages messages;
    Dialog dialog(m_database->folder());
    dialog.enter("ANALYST", "");
    dialog.enter("ANALYST", "wrong");
    EXPECT_TRUE(dialog.form.isVisible());
    EXPECT_EQ(messages.texts(), (QStringList{"Make sure that you have entered LoginId and Password",
                                             "Either LoginId or Password is Invalid"}));
    dialog.enter("ANALYST", "analyst");
    EXPECT_TRUE(dialog.accepted());
    EXPECT_EQ(g_UserId, "ANALYST");
}

TEST_F(Login, RemembersThePasswordInTheKeyStoreOnly)
{
    const FakeSecrets secrets;
    {
        Dialog first(m_database->folder());
        first.form.findChild<QCheckBox*>("ChkRemember")->setChecked(true);
        first.enter("ANALYST", "analyst");
        ASSERT_TRUE(first.accepted());
    }
    QFile settings(m_settings.filePath("settings"));
    ASSERT_TRUE(settings.open(QFile::ReadOnly));
    EXPECT_FALSE(settings.readAll().contains("analyst"));

    Dialog second(m_database->folder());
    EXPECT_EQ(second.form.findChild<QLineEdit*>("TxtLoginId")->text(), "ANALYST");
    EXPECT_EQ(second.form.findChild<QLineEdit*>("TxtPassword")->text(), "analyst");
    second.form.findChild<QCheckBox*>("ChkRemember")->setChecked(false);
    second.enter("ANALYST", "analyst");
    ASSERT_TRUE(second.accepted());
    EXPECT_EQ(GetRegistryValue("UserId"), "");
    EXPECT_TRUE(secrets.all().isEmpty());
}

TEST_F(Login, SaysWhenNoPasswordCanBeRemembered)
{
    FakeSecrets secrets;
    secrets.isThere = false;
    const FakeMessages messages;
    ASSERT_EQ(SetRegistryValue("UserId", "ANALYST"), ""); // from a desktop that had a key store
    Dialog dialog(m_database->folder());
    auto* box = dialog.form.findChild<QCheckBox*>("ChkRemember");
    EXPECT_TRUE(box->isChecked());
    dialog.enter("ANALYST", "analyst");
    ASSERT_TRUE(dialog.accepted());
    EXPECT_EQ(messages.texts().size(), 1);
    EXPECT_EQ(GetRegistryValue("UserId"), "");

    box->setChecked(false);
    box->click();
    EXPECT_FALSE(box->isChecked());
    EXPECT_EQ(messages.texts().size(), 2);
    EXPECT_TRUE(messages.texts().last().contains("no key store"));
}

TEST_F(Login, OneProgramForTheFolderThatWasOpened)
{
    SingleInstance first;
    ASSERT_TRUE(first.claim({})); // nothing was chosen when it started
    QSignalSpy calls(&first, &SingleInstance::called);
    const Dialog dialog(m_database->folder(), &first);
    SingleInstance second;
    EXPECT_TRUE(second.claim({}));
    const Dialog later(m_database->folder(), &second);
    EXPECT_FALSE(later.form.isVisible());
    EXPECT_TRUE(calls.count() > 0 || calls.wait());
}

TEST_F(Login, AFolderWithoutDatabaseIsAskedForAgain)
{
    closeDatabase();
    const QTemporaryDir empty;
    const FakeMessages messages;
    // The question is a window of its own; it is filled in as soon as it shows.
    QTimer answer;
    QObject::connect(&answer, &QTimer::timeout, [this] {
        if (QWidget* question = QApplication::activeModalWidget()) {
            question->findChild<QLineEdit*>("DataPath")->setText(m_database->folder());
            QTest::keyClick(question, Qt::Key_Return);
        }
    });
    answer.start(20);
    Dialog dialog(empty.path());
    answer.stop();
    ASSERT_EQ(messages.shown().size(), 1);
    EXPECT_TRUE(messages.texts().first().contains(empty.path()));
    EXPECT_EQ(GetRegistryValue("Datapath"), m_database->folder());
    dialog.enter("ANALYST", "analyst");
    EXPECT_TRUE(dialog.accepted());
}
