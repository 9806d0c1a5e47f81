#include "platform/page/page_view.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QPrinter>
#include <QRegularExpression>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <QTextBlock>
#include <QTextTable>

#include <ctime>

namespace {

void write(const QString& path, const QByteArray& bytes)
{
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(bytes);
}

int sheetsIn(const QString& pdf)
{
    QFile file(pdf);
    if (!file.open(QIODevice::ReadOnly))
        return -1;
    return int(QString::fromLatin1(file.readAll()).count(QRegularExpression("/Type\\s*/Page\\b")));
}

QColor colourOf(const PageView& view, const QString& word)
{
    return view.document()->find(word).charFormat().foreground().color();
}

} // namespace

TEST(PageView, ShowsStoredPagesWithTheirStyleSheetAndColour)
{
    QTemporaryDir folder;
    write(folder.filePath("Style.css"), "b { color: #00aa00; }");
    PageView view;
    view.resize(300, 200);
    view.showPage("<html><body bgcolor=D8E8F0 onContextmenu=\"return false\"><link REL=\"STYLESHEET\" "
                  "TYPE=\"text/css\" "
                  "HREF=\"" +
                  folder.path() +
                  "\\style.css\">12/03/2009<br><br><b>Dividend</b><script>alert(1)</script>"
                  "<font color=\"ff0000\">down</font></body></html>");
    EXPECT_EQ(view.pageText(), "12/03/2009\n\nDividenddown");
    EXPECT_EQ(colourOf(view, "Dividend"), QColor("#00aa00"));
    EXPECT_EQ(colourOf(view, "down"), QColor("#ff0000"));
    EXPECT_EQ(view.grab().toImage().pixelColor(150, 190), QColor("#d8e8f0")); // below the text too

    view.showPage("<pre>Plain\r\n\r\ntext</pre>"); // as Windows ends lines
    EXPECT_EQ(view.pageText(), "Plain\n\ntext");
    EXPECT_EQ(view.grab().toImage().pixelColor(150, 190), QColor(Qt::white));
}

TEST(PageView, ReadsFilesInBothEncodings)
{
    QTemporaryDir folder;
    const std::pair<QByteArray, QString> cases[] = {
        {"\xEF\xBB\xBF<p>Rs \xE2\x82\xB9 5</p>", u"Rs \u20b9 5"_qs},
        {"<p>5 \x96 6 \x80</p>", u"5 \u2013 6 \u20ac"_qs},
    };
    PageView view;
    for (const auto& [bytes, text] : cases) {
        write(folder.filePath("page.htm"), bytes);
        EXPECT_TRUE(view.showFile(folder.filePath("page.htm")));
        EXPECT_EQ(view.pageText(), text);
    }
    EXPECT_FALSE(view.showFile(folder.filePath("missing.htm")));
    EXPECT_EQ(view.pageText(), cases[1].second);
}

TEST(PageView, ReportsLinksAndStays)
{
    PageView view;
    view.resize(300, 200);
    view.showPage("<a href=\"http://127.0.0.1/x\">A long link text to click on</a>");
    view.show();
    QSignalSpy links(&view, &PageView::linkActivated);
    QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, view.cursorRect().center() + QPoint(30, 0));
    ASSERT_EQ(links.count(), 1);
    EXPECT_EQ(links[0][0].toUrl(), QUrl("http://127.0.0.1/x"));
    EXPECT_EQ(view.pageText(), "A long link text to click on");
}

TEST(PageView, FindGoesOnAtTheStart)
{
    PageView view;
    view.showPage("<p>one two</p><p>Two</p>");
    EXPECT_TRUE(view.findText("two"));
    EXPECT_TRUE(view.findText("two"));
    EXPECT_EQ(view.textCursor().blockNumber(), 1);
    EXPECT_TRUE(view.findText("two"));
    EXPECT_EQ(view.textCursor().blockNumber(), 0);
    EXPECT_FALSE(view.findText("three"));
    EXPECT_EQ(view.textCursor().selectedText(), "two");
}

TEST(PageView, PrintsAllSheetsOrTheChosenOnes)
{
    QTemporaryDir folder;
    PageView view;
    view.showPage("<p>" + QString("Line of a long report<br>").repeated(150) + "</p>");
    int all = 0;
    for (const auto& [from, to] : {std::pair(0, 0), std::pair(2, 3)}) {
        QPrinter printer(QPrinter::HighResolution);
        printer.setOutputFormat(QPrinter::PdfFormat);
        printer.setOutputFileName(folder.filePath("page.pdf"));
        printer.setFromTo(from, to);
        ASSERT_EQ(view.print(printer, "Himgiri Cement\nNotes", "Page %page% of %pages%"), "");
        const int sheets = sheetsIn(folder.filePath("page.pdf"));
        if (from == 0)
            all = sheets;
        else
            EXPECT_EQ(sheets, 2);
    }
    EXPECT_GE(all, 3);
    EXPECT_LE(all, 5);

    QPrinter nowhere;
    nowhere.setOutputFormat(QPrinter::PdfFormat);
    nowhere.setOutputFileName(folder.filePath("missing/page.pdf"));
    EXPECT_TRUE(view.print(nowhere, {}, {}).contains("could not be written"));
}

TEST(PageView, PagesThatWouldHoldTheProgram)
{
    PageView view;
    const std::clock_t start = std::clock();
    const QString row = "<tr>" + QString("<td>Figure</td>").repeated(5) + "</tr>";
    view.showPage("<img src=\"/dev/zero\">" + QString("<table><tr><td>").repeated(20) + "<table>" +
                  row.repeated(100) + "</table>" + QString("</td></tr></table>").repeated(20) + "<p>After");
    view.document()->size(); // lays it out
    EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
    const QTextTable* figures = view.document()->find("Figure").currentTable();
    ASSERT_TRUE(figures);
    EXPECT_EQ(figures->rows(), 100) << "only tables around it are gone";
    EXPECT_TRUE(view.pageText().endsWith("After"));
    const QVariant refused =
        view.document()->resource(QTextDocument::ImageResource, QUrl("//server/share/a.png"));
    EXPECT_FALSE(refused.value<QPixmap>().isNull()) << "Qt looks for it itself";
    QTemporaryDir folder;
    QPrinter printer;
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(folder.filePath("page.pdf"));
    EXPECT_EQ(view.print(printer, {}, {}), "");

    view.keepPage("<p>Elsewhere</p>");
    EXPECT_TRUE(view.toPlainText().contains("Figure")) << "nothing is laid out yet";
    EXPECT_EQ(view.pageText(), "Elsewhere");
}
