#include "platform/system/settings.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

namespace {

void write(const QString& path, const QByteArray& text)
{
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(text);
}

} // namespace

TEST(Settings, TheFirstPlaceThatExistsWinsAlone)
{
    const QTemporaryDir folder;
    const QString machine = folder.filePath("machine"), user = folder.filePath("config/user");
    EXPECT_EQ(Settings({machine, user}).setValue("TempDir", "/tmp/a"), "");
    EXPECT_EQ(Settings({machine, user}).value("tempdir"), "/tmp/a");
    EXPECT_FALSE(QFile::exists(machine));

    write(machine, "# installed by hand\nDataPath = C:\\new\\100% data\n");
    const Settings both({machine, user});
    EXPECT_EQ(both.value("Datapath"), "C:\\new\\100% data");
    EXPECT_FALSE(both.contains("TempDir")) << "the user's file counts only where the machine has none";
}

TEST(Settings, AnyValueReadsBackAndOtherLinesStay)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings");
    write(path, "# by hand\nUserId=RAM\nother=1\n");
    Settings settings({path});
    const QStringList values{"two\nlines\r",         " edges ", "a=b#c", "50%25 of\\x", "", "₹ é",
                             QString(QChar(0)) + "x"};
    for (const QString& value : values) {
        EXPECT_EQ(settings.setValue("USERID", value), "");
        EXPECT_EQ(settings.value("UserId", "missing"), value);
    }
    EXPECT_EQ(settings.setValue("#a=b", "odd name"), "");
    EXPECT_EQ(settings.value("#A=B"), "odd name");
    EXPECT_EQ(settings.remove("userid"), "");
    EXPECT_EQ(settings.value("UserId", "missing"), "missing");
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_TRUE(file.readAll().startsWith("# by hand\nother=1\n"));
}

TEST(Settings, AFileFromWindowsKeepsItsAccents)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings");
    write(path, "# Andr\xE9's\nDatapath=C:\\Donn\xE9"
                "es\nUserId=Jos\xE9\nTempDir=/tmp/\xC3\xA9t\xC3\xA9\n");
    Settings settings({path});
    EXPECT_EQ(settings.setValue("Connectivity", "ONLINE"), "");
    EXPECT_EQ(settings.value("Datapath"), "C:\\Données");
    EXPECT_EQ(settings.value("UserId"), "José");
    EXPECT_EQ(settings.value("TempDir"), "/tmp/été");
}

TEST(Settings, SaysWhenAValueCannotBeSaved)
{
    const QTemporaryDir folder;
    write(folder.filePath("file"), "");
    Settings settings({folder.filePath("file/settings")}); // a folder that can't be made, for root neither
    const QString error = settings.setValue("Datapath", "/data");
    EXPECT_TRUE(error.contains("Datapath") && error.contains("could not be saved")) << error.toStdString();
    EXPECT_EQ(settings.setValue("Datapath", {}), "") << "as it was";

    const QString lost = folder.filePath("lost"); // can't be followed now, as on a network that fails
    ASSERT_TRUE(QFile::link(lost, lost));
    EXPECT_NE(Settings({lost}).setValue("Datapath", "/data"), "");
    EXPECT_TRUE(QFileInfo(lost).isSymLink());
}
