#include "core/session/installation.h"

#include "platform/system/settings.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

TEST(Installation, ShiftedTextComesBack)
{
    EXPECT_EQ(ShiftText("abc", true), "egi");
    EXPECT_EQ(ShiftText("", true), "");
    const QString text = QString("C:\\QJPLUS\\Données €").repeated(20);
    EXPECT_EQ(ShiftText(ShiftText(text, true), false), text);
}

TEST(Installation, PasswordAmongTheSettingsMovesToTheKeyStore)
{
    const QTemporaryDir folder;
    qputenv("QUORINDALE_SETTINGS", folder.filePath("settings").toUtf8());
    const auto reset = qScopeGuard([] { qunsetenv("QUORINDALE_SETTINGS"); });
    FakeSecrets secrets;
    ASSERT_EQ(SetRegistryValue("Pwd", ShiftText("s3cret", true)), "");

    QObject context;
    for (int start = 0; start < 2; ++start) {
        QString read;
        readRememberedPassword("Pwd", &context, [&read](const QString& password) { read = password; });
        EXPECT_EQ(read, "s3cret");
        EXPECT_EQ(GetRegistryValue("pwd"), "");
    }
}

TEST(Installation, SettingsFileTellsWhereTheDatabaseIs)
{
    const QTemporaryDir folder;
    const struct
    {
        const char* content;
        QString path;
    } cases[] = {
        {"[Other]\r\nActPath=no\r\n[DATAPATH]\r\nOld=x\r\nactpath = srv:C:\\Data\\QJDATANEW.gdb \r\n",
         "srv:C:\\Data\\QJDATANEW.gdb"},
        {"[DataPath]\nActPath=\"/srv/Donn\xe9"
         "es/QJDATANEW.gdb\"\n",
         QString::fromUtf8("/srv/Données/QJDATANEW.gdb")},
        {"[DataPath]\nActPath=QJDATANEW.gdb\n", folder.filePath("QJDATANEW.gdb")},
        {"ActPath=no\n", ""},
    };
    for (const auto& c : cases) {
        QFile file(folder.filePath("TAVEKINI.ini"));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(c.content);
        file.close();
        EXPECT_EQ(GetIniDataPath(folder.path()), c.path) << c.content;
    }
    EXPECT_EQ(GetIniDataPath(folder.filePath("missing")), "");
}
