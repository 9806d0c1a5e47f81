#include "core/login/temp_files.h"
#include "export/save/office_file.h"
#include "platform/grid/prof_grid.h"
#include "reports/windows/frm_reports.h"
#include "reports/windows/list_with_page.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"

#include <QRegularExpression>
#include <QUrl>

namespace {

class NewsExport : public ScreenTest
{
protected:
    NewsExport()
    {
        auto* window = new TfrmReports(desk);
        window->setIdentity(requestFor(6, "NEWS", "NEWS"));
        GridDocument captions(2, 0);
        captions.setFixedRows(1);
        captions.appendRow({"Caption"});
        for (const char* caption : {"Copper", "Steel", "Tin", "Zinc"})
            captions.setRowData(captions.appendRow({caption}), {.key = caption});
        for (int row = 0; row < captions.rowCount(); ++row)
            captions.setCheck(1, row, CellCheck::Unticked);
        window->texts->showList(captions, 0,
                                [](const QString& key) { return "<p>" + key + " <b>dearer</b></p>"; });
        desk.present(ScreenResult::window(window));
        list = &window->GrdCaptions->document();
    }

    void run(const char* kind)
    {
        ScreenRequest request;
        request.options = {{"kind", kind}};
        desk.present(desk.run("ExportNews", request));
    }
    QString file(int index) const { return QUrl(opened.urls().value(index)).toLocalFile(); }
    int sheets(int index) const
    {
        QFile pdf(file(index));
        EXPECT_TRUE(pdf.open(QFile::ReadOnly));
        return int(QString::fromLatin1(pdf.readAll()).count(QRegularExpression("/Type\\s*/Page\\b")));
    }

    OpenedUrls opened;
    GridDocument* list = nullptr;
};

TEST_F(NewsExport, TickedOnesInOneFileOrEachInItsOwn)
{
    run("pdf");
    EXPECT_EQ(messages.texts(), QStringList("Please select atleast one news"));
    for (const int row : {1, 3, 4})
        list->setCheck(1, row, CellCheck::Ticked);
    run("pdf");
    EXPECT_EQ(sheets(0), 3);
    run("separate pdf");
    ASSERT_EQ(opened.urls().size(), 4);
    EXPECT_EQ(sheets(3), 1);

    run("text");
    QFile text(file(4));
    EXPECT_FALSE(text.permissions() & QFile::WriteOwner) << "it goes when the program ends";
    ASSERT_TRUE(text.open(QFile::ReadOnly));
    EXPECT_EQ(QString(text.readAll()).split('\n', Qt::SkipEmptyParts),
              QStringList({"Copper dearer", "Tin dearer", "Zinc dearer"}));
}

TEST_F(NewsExport, WordFilesOfTickedOnesOrOfTheOneShown)
{
    const auto textOfFile = [this](int index) {
        QFile document(file(index));
        EXPECT_TRUE(file(index).endsWith(".docx") && document.open(QFile::ReadOnly));
        return QString(OfficeFile(document.readAll()).read("word/document.xml"))
            .remove(QRegularExpression("<[^>]*>"))
            .simplified();
    };
    run("word");
    EXPECT_EQ(messages.texts(), QStringList("Please select atleast one news"));
    run("shown word");
    EXPECT_EQ(textOfFile(0), "Copper dearer");
    for (const int row : {2, 4})
        list->setCheck(1, row, CellCheck::Ticked);
    run("word");
    EXPECT_EQ(textOfFile(1), "Steel dearerZinc dearer");
    run("separate word");
    ASSERT_EQ(opened.urls().size(), 4);
    EXPECT_EQ(textOfFile(2), "Steel dearer");
    EXPECT_EQ(textOfFile(3), "Zinc dearer");
}

TEST_F(NewsExport, TheTextShownWhenNoneIsTicked)
{
    run("text");
    QFile text(file(0));
    ASSERT_TRUE(text.open(QFile::ReadOnly));
    EXPECT_EQ(text.readAll().trimmed(), "Copper dearer");
}

TEST_F(NewsExport, EveryUserIdMakesAFileName)
{
    clearTempFiles(); // each user has a folder of his own
    const QString user = std::exchange(g_UserId, "RESEARCH/MUMBAI");
    run("text");
    EXPECT_TRUE(QFile::exists(file(0)));
    clearTempFiles();
    g_UserId = user;
}

} // namespace
