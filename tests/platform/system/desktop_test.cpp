#include "platform/system/desktop.h"
#include "platform/system/own_programs.h"
#include "platform/system/secrets.h"
#include "support/opened_urls.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

TEST(Desktop, OpensOnlyWebAndMailAddresses)
{
    OpenedUrls opened;
    for (const char* address :
         {"https://www.abc.com/a?b=1", " www.abc.com ", "info@abc.com", "MAILTO:info@abc.com"})
        EXPECT_EQ(openAddress(address), "") << address;
    EXPECT_EQ(opened.urls(), QStringList({"https://www.abc.com/a?b=1", "http://www.abc.com",
                                          "mailto:info@abc.com", "mailto:info@abc.com"}));
    for (const char* address : {"", "file:///etc/passwd", "ftp://abc.com", "javascript:alert(1)", "http://"})
        EXPECT_NE(openAddress(address), "") << address;
    EXPECT_EQ(opened.urls().size(), 4);
}

TEST(Desktop, OpensDocumentsButNoPrograms)
{
    const QTemporaryDir folder;
    OpenedUrls opened;
    const QString document = folder.filePath("50% plan#1.doc"), program = folder.filePath("setup.EXE");
    for (const QString& path : {document, program}) {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    }
    EXPECT_EQ(openDocument(document), "");
    EXPECT_NE(openDocument(program), "");
    EXPECT_NE(openDocument(folder.filePath("missing.doc")), "");
    ASSERT_EQ(opened.urls().size(), 1);
    EXPECT_TRUE(opened.urls().first().startsWith("file://"));
}

TEST(Desktop, HandsAttachmentsToTheMailProgram)
{
    const QTemporaryDir folder;
    QFile program(folder.filePath("xdg-email"));
    ASSERT_TRUE(program.open(QIODevice::WriteOnly));
    program.write("#!/bin/sh\nfor a; do echo \"$a\"; done > \"$0.part\"; mv \"$0.part\" \"$0.arguments\"\n");
    program.close();
    program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    const QByteArray path = qgetenv("PATH");
    qputenv("PATH", folder.path().toLocal8Bit() + ':' + path);

    EXPECT_EQ(composeMail({.to = "a@abc.com", .subject = "-x; $(y)", .attachments = {program.fileName()}}),
              "");
    EXPECT_NE(composeMail({.attachments = {folder.filePath("missing.xls")}}), "");
    qputenv("PATH", path);

    QFile arguments(program.fileName() + ".arguments");
    ASSERT_TRUE(QTest::qWaitFor([&] { return arguments.exists(); }));
    ASSERT_TRUE(arguments.open(QIODevice::ReadOnly));
    EXPECT_EQ(arguments.readAll(), "--utf8\n--subject\n-x; $(y)\n--attach\n" + program.fileName().toUtf8() +
                                       "\nmailto:a@abc.com\n");
}

TEST(OwnPrograms, EndsWhatItStartedOnly)
{
    OwnPrograms programs, others;
    QSignalSpy finished(&programs, &OwnPrograms::finished);
    ASSERT_EQ(programs.start("sleep", {"60"}), "");
    ASSERT_EQ(others.start("sleep", {"60"}), "");
    EXPECT_TRUE(programs.isRunning("sleep"));
    programs.end("sleep");
    EXPECT_TRUE(finished.wait());
    EXPECT_FALSE(programs.isRunning("sleep"));
    EXPECT_TRUE(others.isRunning("sleep"));
    QSignalSpy othersFinished(&others, &OwnPrograms::finished);
    others.end("sleep");
    EXPECT_TRUE(othersFinished.wait());
    EXPECT_NE(programs.start("no-such-program"), "");
}

namespace {

// The key store of the desktop, which the other tests never touch.
class RealSecrets : Secrets
{
public:
    RealSecrets() : m_before(replace(nullptr)) {}
    ~RealSecrets() override { replace(m_before); }

private:
    void readSecret(const QString&, QObject*, Answer) override {}
    void writeSecret(const QString&, const QString&, QObject*, Done) override {}
    void removeSecret(const QString&) override {}
    void askStore(QObject*, Done) override {}
    Secrets* m_before;
};

} // namespace

TEST(Secrets, NothingIsRememberedWithoutAKeyStore)
{
    qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nonexistent");
    const RealSecrets real;
    QObject context;
    std::optional<bool> remembered;
    std::optional<QString> secret;
    Secrets::remember("Pwd", "x", &context, [&](bool done) { remembered = done; });
    ASSERT_TRUE(QTest::qWaitFor([&] { return remembered.has_value(); }));
    EXPECT_FALSE(*remembered);
    Secrets::read("Pwd", &context, [&](const QString& text) { secret = text; });
    ASSERT_TRUE(QTest::qWaitFor([&] { return secret.has_value(); }));
    EXPECT_EQ(*secret, "");
    std::optional<bool> isThere;
    Secrets::ask(&context, [&](bool answer) { isThere = answer; });
    ASSERT_TRUE(QTest::qWaitFor([&] { return isThere.has_value(); }));
    EXPECT_FALSE(*isThere);
}

