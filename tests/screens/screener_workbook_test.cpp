#include "export/save/workbook/read_workbook.h"
#include "screener/window/screener_window_test.h"
#include "support/opened_urls.h"
#include "support/wait.h"

#include <QTemporaryDir>

namespace {

class ScreenerWorkbook : public ScreenerWindowTest
{
protected:
    void runToExcel(const QString& path)
    {
        dialogs.answer(path);
        startRun("Output In Excel");
        ASSERT_TRUE(waitFor([&] { return !opened.urls().isEmpty(); }))
            << messages.texts().join('|').toStdString();
        EXPECT_EQ(opened.urls(), QStringList("file://" + path));
    }

    FakeDialogs dialogs;
    OpenedUrls opened;
    QTemporaryDir folder;
};

TEST_F(ScreenerWorkbook, CompaniesGoStraightIntoAFile)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    const QString path = folder.filePath("sales.xls");
    runToExcel(path);
    const QByteArray file = ReadWorkbook::contentOf(path);
    for (const char* text : {"Co_Name", "Net Sales (Latest)", "Shilpakunda C\xe9ramiques Ltd"})
        EXPECT_TRUE(file.contains(text)) << text;
    EXPECT_FALSE(sheet());
    EXPECT_TRUE(window->canClose()); // it was run
}

TEST_F(ScreenerWorkbook, BetasComeFromASheet)
{
    click("TvDomain", "All Companies");
    addFields("BETA - BSE", {"Beta to the Sensex"});
    const QString path = folder.filePath("beta.xlsx");
    runToExcel(path);
    const QMap<QString, QString> cells = ReadWorkbook(path).cells("Sheet1");
    EXPECT_TRUE(cells.value("D3").startsWith("s Beta to the Sensex")) << cells.value("D3").toStdString();
    EXPECT_TRUE(cells.value("D4").startsWith("n ")) << cells.value("D4").toStdString();
}

TEST_F(ScreenerWorkbook, GroupsComeFromASheet)
{
    find<QRadioButton>("RadAgg")->click();
    node(find<NavTree>("TvDomain"), "Industry")->setExpanded(true);
    click("TvDomain", "Electrical Equipment");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    const QString path = folder.filePath("industry.xlsx");
    runToExcel(path);
    const ReadWorkbook book(path);
    EXPECT_EQ(book.cells("Sheet1").value("B4"), "s Electrical Equipment");
    EXPECT_FALSE(sheet());
}

TEST_F(ScreenerWorkbook, HalfAResultIsNeitherSavedNorPrinted)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    startRun();
    for (const char* command : {"SaveExcel_New", "SaveWord", "PrintActiveWindow"})
        desk.present(desk.run(command, {}));
    EXPECT_EQ(messages.texts(), QStringList(3, "Already One Query is in Progress..."));
    waitForRun();
}

// A run that fails takes its sheet along.
TEST_F(ScreenerWorkbook, WhatWasAskedForIsSavedThoughItsSheetGoesMeanwhile)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    const std::pair<const char*, const char*> commands[] = {
        {"SaveExcel_New", "sales.xlsx"}, {"SaveWord", "sales.docx"}, {"PrintActiveWindow", "sales.pdf"}};
    for (const auto& [command, name] : commands) {
        run();
        const QString path = folder.filePath(name);
        path.endsWith("pdf") ? dialogs.printTo(path) : dialogs.answer(path);
        dialogs.meanwhile = [this] { window->findChild<OutputPage*>()->remove(sheet()); };
        QTimer::singleShot(0, window, [] {
            if (auto* headerAndFooter = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
                headerAndFooter->accept();
        });
        desk.present(desk.run(command, {}));
        EXPECT_FALSE(sheet());
        EXPECT_TRUE(waitFor([&] { return QFile::exists(path); })) << name;
    }
    EXPECT_EQ(messages.texts(), QStringList());
    EXPECT_TRUE(ReadWorkbook(folder.filePath("sales.xlsx")).cells("Sheet1")["D3"].startsWith("s Net Sales"));
}

} // namespace
