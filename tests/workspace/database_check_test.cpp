#include "workspace/database_check.h"

#include "core/session/installation.h"
#include "platform/grid/prof_grid.h"
#include "support/database/test_session.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QLabel>
#include <QPushButton>

TEST(DatabaseCheck, TicksWhatCanBeRead)
{
    TestSession session;
    const QTemporaryDir news;
    ASSERT_EQ(SetRegistryValue("NewsDataPath", news.path()), "");
    const auto add = [&](const char* name) { session->execute("INSERT INTO TBLUPDTYPE VALUES (?)", {name}); };
    add("News2024"); // not installed
    add("News2025");
    add("NEWSLETTER");
    for (const QString& path : {news.filePath("NEWS2025.mdb"), g_DataPath + "QJPRICES.MDB"}) {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write("x");
    }
    ASSERT_TRUE(QDir(g_DataPath).mkdir("NEWSLETTER.mdb")); // there, but can't be read

    TFrmDbChk dialog;
    session.connection().Disconnect(); // it comes back by itself
    dialog.findChild<QPushButton*>("btnStartMDBcheck")->click();
    const GridDocument& grid = dialog.findChild<TProfGrid*>("GrdCheckMDB")->document();
    QMap<QString, bool> ticked;
    for (int row = 1; row < grid.rowCount(); ++row)
        ticked[grid.text(0, row)] = grid.isTicked(2, row);
    EXPECT_EQ(ticked, (QMap<QString, bool>{
                          {"QJDATA", true}, {"QJPRICES", true}, {"News2025", true}, {"NEWSLETTER", false}}));
    EXPECT_EQ(dialog.findChild<QLabel*>("lblstatus")->text(), "Error in NEWSLETTER databases");
    EXPECT_TRUE(session.connection().Connected());
}
