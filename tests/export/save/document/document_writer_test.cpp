#include "export/save/document/document_writer.h"

#include "export/save/workbook/read_workbook.h"
#include "platform/grid/grid_document.h"
#include "platform/page/page_view.h"
#include "support/print_text.h"

#include <QRegularExpression>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// The document as lines: one for each paragraph, cells as "2x1 [text]" (columns and rows joined), pictures as
// "(picture)".
QStringList linesOf(pugi::xml_node node)
{
    QStringList lines;
    for (const pugi::xml_node child : node) {
        const std::string name = child.name();
        if (name == "w:p") {
            QString text;
            for (const pugi::xpath_node piece : child.select_nodes(".//w:t | .//w:drawing"))
                text += piece.node().name() == std::string("w:t") ? piece.node().text().get() : "(picture)";
            lines << text;
        } else if (name == "w:tc") {
            const pugi::xml_node about = child.child("w:tcPr");
            const QString columns = about.child("w:gridSpan").attribute("w:val").as_string("1");
            lines << columns + about.child("w:vMerge").attribute("w:val").value() + "[" +
                         linesOf(child).join("|") + "]";
        } else if (name == "w:tr") {
            lines << linesOf(child).join(" ");
        } else {
            lines << linesOf(child);
        }
    }
    return lines;
}

class DocumentWriter : public testing::Test
{
protected:
    QStringList save(const QList<Printable>& items)
    {
        EXPECT_EQ(saveDocument({"A \v& B", "today", {items}, {}}, path), "");
        const ZipPackage file(ReadWorkbook::contentOf(path));
        EXPECT_TRUE(file.isWhole());
        EXPECT_TRUE(file.read("word/header.xml").contains(">A &amp; B<"));
        links = QString::fromUtf8(file.read("word/_rels/document.xml.rels"));
        pugi::xml_document body;
        const QByteArray content = file.read("word/document.xml");
        EXPECT_TRUE(body.load_buffer(content.constData(), size_t(content.size()), pugi::parse_ws_pcdata));
        return linesOf(body.child("w:document").child("w:body"));
    }

    QTemporaryDir folder;
    QString path = folder.filePath("report.docx");
    QString links;
};

} // namespace

TEST_F(DocumentWriter, GridsKeepTheirMergedCellsAndPictures)
{
    GridDocument grid(3, 3);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"Sales", "2026", "2025"});
    grid.merge(1, 1, 2, 2);
    grid.setText(1, 1, "both");
    grid.setText(0, 2, "two\n\x01lines");
    QImage logo(20, 10, QImage::Format_RGB32);
    logo.fill(Qt::red);
    grid.setPicture(0, 1, logo);
    EXPECT_EQ(save({{&grid}}), (QStringList{"1[Sales] 1[2026] 1[2025]", "1[(picture)] 2restart[both]",
                                            "1[twolines] 2continue[]", ""}));
    EXPECT_TRUE(links.contains("/word/media/picture1.png"));
}

TEST_F(DocumentWriter, GridsHaveTheLettersOfTheUser)
{
    GridScheme scheme;
    for (const auto& [points, written] : {std::pair{0, "18"}, {11, "22"}}) {
        if (points > 0) // else the usual ones, whose size is one in pixels
            scheme.font.setPointSize(points);
        const GridDocument grid(1, 1);
        ASSERT_EQ(saveDocument({"", "", {{{&grid}}}, scheme}, path), "");
        const QByteArray text = ZipPackage(ReadWorkbook::contentOf(path)).read("word/document.xml");
        EXPECT_TRUE(text.contains(QByteArray("<w:sz w:val=\"") + written + '"')) << points;
    }
}

TEST_F(DocumentWriter, FiguresOfWideGridsStayWhole)
{
    const auto roomForLetters = [this](int columns) {
        GridDocument grid(columns, 1);
        for (int col = 0; col < columns; ++col)
            grid.setText(col, 0, "199520000.000");
        save({{&grid}});
        const QString text =
            QString::fromUtf8(ZipPackage(ReadWorkbook::contentOf(path)).read("word/document.xml"));
        const auto number = [&text](const char* before) {
            return QRegularExpression(QString(before) + "=\"(\\d+)").match(text).captured(1).toDouble();
        };
        return (number("<w:tcW w:w") - 2 * number("<w:left w:w")) / number("<w:sz w:val");
    };
    EXPECT_GE(roomForLetters(60), 0.95 * roomForLetters(2));
}

TEST_F(DocumentWriter, TablesWithTheirOwnHeadingsAreParted)
{
    GridDocument grid(2, 5);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"Year", "2026"});
    grid.setRowTexts(1, {"Sales", "5"});
    grid.setRowTexts(3, {"Name", "Office"});
    grid.setRowTexts(4, {"Rao", "Chairman"});
    grid.setRowFormat(3, {.bold = true});
    EXPECT_EQ(save({{&grid}}), (QStringList{"1[Year] 1[2026]", "1[Sales] 1[5]", "1[] 1[]", "",
                                            "1[Name] 1[Office]", "1[Rao] 1[Chairman]", ""}));
    const QByteArray text = ZipPackage(ReadWorkbook::contentOf(path)).read("word/document.xml");
    EXPECT_EQ(text.count("<w:tblHeader/>"), 2) << "repeated on each page";
}

TEST_F(DocumentWriter, OfThreeTheFirstTwoStandSideBySide)
{
    GridDocument a(1, 1), b(1, 1), c(1, 1);
    a.setText(0, 0, "a");
    b.setText(0, 0, "b");
    c.setText(0, 0, "c");
    EXPECT_EQ(save({{&a}, {&b}, {&c}}), (QStringList{"1[1[a]|] 1[1[b]|]", "", "1[c]", ""}));
}

TEST_F(DocumentWriter, PagesKeepListsTablesAndPictures)
{
    QImage logo(20, 10, QImage::Format_RGB32);
    logo.fill(Qt::red);
    logo.save(folder.filePath("Logo.PNG"));
    PageView page;
    page.showPage("<h1>Report</h1><p>one <b>two</b></p><ol><li>first</li><li>second</li></ol>"
                  "<table border=1><tr><td rowspan=2>a</td><td>b</td></tr><tr><td>c</td></tr></table>"
                  "<p><img src='logo.png'></p>",
                  folder.path());
    EXPECT_EQ(save({{&page}}), (QStringList{"Report", "one two", "1.  first", "2.  second",
                                            "1restart[a] 1[b]", "1continue[] 1[c]", "", "(picture)", ""}));
}

TEST_F(DocumentWriter, ColumnsMadeOfBlanksStayColumns)
{
    PageView page;
    page.showPage("<p>Power used</p><pre>Month      kWh\nApr 2026  2260\n</pre>", {});
    EXPECT_EQ(save({{&page}}), (QStringList{"Power used", "Month      kWh", "Apr 2026  2260", ""}));
    const QByteArray text = ZipPackage(ReadWorkbook::contentOf(path)).read("word/document.xml");
    EXPECT_EQ(text.count("w:ascii=\"Courier New\""), 2);
}
