/*
 * Drives the popularity report dialog as a user would and checks the files and messages it
 * produces. Each test fills in a folder, clicks the create button and takes a closed dialog as
 * success. Rows come from REPORTSTATUS through the session, output goes to a temporary folder, and
 * FakeMessages collects the texts shown.
 */
#include "workspace/popularity_report.h"
#include "workspace/usage_files.h"

#include "support/database/test_session.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QLineEdit>
#include <QPushButton>

#include <zip.h>

namespace {

class UsageReport : public testing::Test
{
protected:
    // The dialog closes when it is done.
    bool create(const QString& folder)
    {
        auto* dialog = new TPopularityReport;
        dialog->show();
        dialog->findChild<QLineEdit*>("edtReport")->setText(folder);
        // click() emits its signal before returning, so visibility can be read straight after,
        // while the dialog still exists.
        dialog->findChild<QPushButton*>("btnCreate")->click();
        const bool isDone = !dialog->isVisible();
        delete dialog;
        return isDone;
    }

    TestSession session;
    QTemporaryDir folder;
};

TEST_F(UsageReport, WritesTheNewestDayFirstAndPacksIt)
{
    session->execute("DELETE FROM REPORTSTATUS");
    session->execute("INSERT INTO REPORTSTATUS VALUES (2, '2006-11-30', 'Café News', 3)");
    session->execute("INSERT INTO REPORTSTATUS VALUES (1, '2006-12-26', NULL, 14)");
    // The older row is inserted first, so insertion order cannot pass for date order. NULL becomes
    // the word Null, and é becomes the single byte E9.
    const QByteArray expected = "<<row>>#26/12/2006#|Null|14<</row>>\r\n"
                                "<<row>>#30/11/2006#|Caf\xE9 News|3<</row>>\r\n";
    // The second pass meets the first one's files and must replace them, as only two may remain.
    for (const QString& end : QStringList{"", "/"}) {
        FakeMessages messages;
        EXPECT_TRUE(create(folder.path() + end));
        EXPECT_EQ(messages.texts(), QStringList("Archive Creating completed"));
    }
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList({"1_261206.csv", "1_261206.zip"}));
    QFile file(folder.filePath("1_261206.csv"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), expected);

    zip_t* archive = zip_open(folder.filePath("1_261206.zip").toUtf8().constData(), ZIP_CHECKCONS, nullptr);
    ASSERT_TRUE(archive);
    EXPECT_EQ(zip_get_num_entries(archive, 0), 1);
    QByteArray packed(1000, '\0');
    zip_file_t* part = zip_fopen(archive, "1_261206.csv", 0);
    // Trims the 1000-byte buffer to the count actually read, so the comparison sees no padding.
    packed.resize(zip_fread(part, packed.data(), zip_uint64_t(packed.size())));
    zip_fclose(part);
    zip_discard(archive);
    EXPECT_EQ(packed, expected);
}

TEST_F(UsageReport, SaysWhatWentWrongOnce)
{
    FakeMessages messages;
    EXPECT_FALSE(create(folder.filePath("missing")));
    EXPECT_FALSE(create(" "));
    // The name is read before the table is emptied below.
    ASSERT_TRUE(QDir(folder.path()).mkdir(readUsage()->name + ".csv")); // nothing can be written there
    EXPECT_FALSE(create(folder.path()));
    session->execute("DELETE FROM REPORTSTATUS");
    EXPECT_FALSE(create(folder.path()));
    // Four failed attempts, one message each, in call order.
    ASSERT_EQ(messages.texts().size(), 4);
    EXPECT_TRUE(messages.texts().at(0).startsWith("Make sure that the path"));
    EXPECT_TRUE(messages.texts().at(2).startsWith("Save aborted with error: "));
    EXPECT_EQ(messages.texts().at(3), "No Data Found");
}

} // namespace
