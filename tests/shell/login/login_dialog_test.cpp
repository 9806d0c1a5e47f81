#include "shell/login/frm_login.h"

#include "core/login/login_fixture.h"
#include "platform/system/single_instance.h"
#include "support/wait.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QtTest>

namespace {

// The dialog as the user meets it. What it asks meanwhile is answered by the fakes.
struct Dialog
{
    explicit Dialog(const QString& folder, SingleInstance* program = nullptr) : form(folder, program)
    {
        QSignalSpy ready(&form, &TFrmLogin::ready);
        QSignalSpy left(&form, &QDialog::finished);
        form.show();
        EXPECT_TRUE(waitFor([&] { return ready.count() + left.count() > 0; }));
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

    const QTemporaryDir other;
    const QString link = other.filePath("data");
    ASSERT_TRUE(QFile::link(m_database->folder(), link));
    EXPECT_FALSE(claimFolder(second, link));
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
