#include "platform/system/desktop.h"
#include "platform/system/own_programs.h"
#include "platform/system/secrets.h"
#include "support/opened_urls.h"
#include "support/print_text.h"
#include "support/wait.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>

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

namespace {

// A program of the desktop that does what the test says.
class DesktopProgram
{
public:
    DesktopProgram(const QString& name, const QByteArray& script) : path(m_folder.filePath(name))
    {
        QFile program(path);
        program.open(QIODevice::WriteOnly);
        program.write("#!/bin/sh\n" + script);
        program.close();
        program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        qputenv("PATH", m_folder.path().toLocal8Bit() + ':' + m_before);
    }
    ~DesktopProgram() { qputenv("PATH", m_before); }

private:
    const QTemporaryDir m_folder;
    const QByteArray m_before = qgetenv("PATH");

public:
    const QString path;
};

} // namespace

TEST(Desktop, HandsAttachmentsToTheMailProgram)
{
    const DesktopProgram program(
        "xdg-email", "for a; do echo \"$a\"; done > \"$0.part\"; mv \"$0.part\" \"$0.arguments\"\n");
    EXPECT_EQ(composeMail({.to = "a@abc.com", .subject = "-x; $(y)", .attachments = {program.path}}), "");
    EXPECT_NE(composeMail({.attachments = {program.path + ".missing"}}), "");

    QFile arguments(program.path + ".arguments");
    ASSERT_TRUE(waitFor([&] { return arguments.exists(); }));
    ASSERT_TRUE(arguments.open(QIODevice::ReadOnly));
    EXPECT_EQ(arguments.readAll(),
              "--utf8\n--subject\n-x; $(y)\n--attach\n" + program.path.toUtf8() + "\nmailto:a@abc.com\n");
}

// The desktop's programs say only when they end that there is nothing to open it with.
TEST(Desktop, MissingProgramsAreTold)
{
    const DesktopProgram opener("xdg-open", "case \"$1\" in *good*) exit 0;; *) exit 3;; esac\n");
    const DesktopProgram mailer("xdg-email", "exit 3\n");
    QStringList told;
    const ProblemReceiver before =
        setLateProblemReceiver([&told](const QString& problem) { told << problem; });
    EXPECT_EQ(openAddress("www.good.com"), "");
    EXPECT_EQ(openAddress("www.abc.com"), "");
    EXPECT_TRUE(waitFor([&] { return told.size() == 1; }));
    EXPECT_EQ(composeMail({.subject = "Results"}), "");
    EXPECT_TRUE(waitFor([&] { return told.size() == 2; }));
    setLateProblemReceiver(before);
    EXPECT_EQ(told,
              QStringList({"No program was found that opens www.abc.com", "No mail program was found."}));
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
    ASSERT_TRUE(waitFor([&] { return remembered.has_value(); }));
    EXPECT_FALSE(*remembered);
    Secrets::read("Pwd", &context, [&](const QString& text) { secret = text; });
    ASSERT_TRUE(waitFor([&] { return secret.has_value(); }));
    EXPECT_EQ(*secret, "");
    std::optional<bool> isThere;
    Secrets::ask(&context, [&](bool answer) { isThere = answer; });
    ASSERT_TRUE(waitFor([&] { return isThere.has_value(); }));
    EXPECT_FALSE(*isThere);
}
