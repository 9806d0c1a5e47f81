/*
 * Small grids go through the writer and the finished bytes are read back, so the tests judge
 * cells, names and sheet XML as they stand in the file. Cells read back begin with s for text, n
 * for a number with its format, or f for a formula with its result. Title and subtitle keep sheet
 * rows 1 and 2 even when empty, so the first grid starts in row 3. Reports point to their grids,
 * which the tests keep alive until the writer has finished. The last two tests save to disk
 * instead and look at the failure text, which is empty on success.
 */
#include "export/save/workbook/workbook_writer.h"

#include "export/save/workbook/read_workbook.h"
#include "platform/chart/chart_document.h"
#include "platform/grid/grid_document.h"
#include "support/full_disk.h"
#include "support/print_text.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

GridDocument grid(const QString& name, int columns, int rows)
{
    GridDocument grid(columns, rows);
    grid.setFixedRows(1);
    for (int row = 0; row < rows; ++row) {
        for (int col = 0; col < columns; ++col)
            grid.setText(col, row, QString("%1 %2.%3").arg(name).arg(col).arg(row));
    }
    return grid;
}

// The sheet name has an apostrophe, which references must double, and an ampersand, which XML must
// escape, so callers test both along the way.
QByteArray bookOf(const SheetReport& report)
{
    WorkbookWriter writer;
    writer.addSheet(report, "D'Silva & Marlowe");
    QByteArray file;
    EXPECT_EQ(writer.finish(file), "");
    return file;
}

} // namespace

TEST(WorkbookWriter, TwoGridsStandSideBySideAndOthersBelow)
{
    // The first grid fills A3:B5 and the second C3:E7, so column 1, row 2 of the first is B5. The
    // third starts at A10, two rows below the taller of the pair. Counting the cells proves that
    // nothing else was written: 2 titles, 2 x 3, 3 x 5 and 1.
    const GridDocument a = grid("a", 2, 3), b = grid("b", 3, 5), c = grid("c", 1, 1);
    ChartDocument chart;
    chart.addSeries("Sales").add(1, 5);
    const ReadWorkbook book(
        bookOf({"Title", "COMPANY/x", {{{&a}, {&b}, {&c}, {.content = &chart, .size = {640, 200}}}}}));
    const QString sheet = "D'Silva & Marlowe";
    ASSERT_EQ(book.sheets(), QStringList{sheet});
    const QMap<QString, QString> cells = book.cells(sheet);
    EXPECT_EQ(cells["A1"], "s Title");
    EXPECT_EQ(cells["A2"], "s COMPANY/x");
    EXPECT_EQ(cells["B5"], "s a 1.2");
    EXPECT_EQ(cells["C3"], "s b 0.0");
    EXPECT_EQ(cells["E7"], "s b 2.4");
    EXPECT_EQ(cells["A10"], "s c 0.0");
    EXPECT_EQ(cells.size(), 2 + 6 + 15 + 1);
    EXPECT_TRUE(book.parts().contains("xl/media/image1.png"));
    EXPECT_EQ(book.name(ReportName, sheet), "'D''Silva & Marlowe'!$A$1:$L$22");
}

TEST(WorkbookWriter, ReportsBelowEachOtherArePrintedOnPagesOfTheirOwn)
{
    const GridDocument a = grid("a", 2, 3), b = grid("b", 2, 3);
    WorkbookWriter writer;
    writer.addSheet({"First", "", {{{&a}}}});
    writer.addBelow({"Second", "", {{{&b}}}});
    QByteArray file;
    ASSERT_EQ(writer.finish(file), "");
    EXPECT_EQ(ReadWorkbook(file).cells("Sheet1")["A9"], "s Second");
    // A break with id 8 falls after row 8, so the second title in row 9 begins a new page.
    const QByteArray sheet = ZipPackage(file).read("xl/worksheets/sheet1.xml");
    EXPECT_TRUE(sheet.contains("<brk id=\"8\"")) << sheet.right(500).toStdString();
}

TEST(WorkbookWriter, TextsHaveRoomAndLeaveIt)
{
    const GridDocument figures = grid("1", 2, 3);
    GridDocument news = grid("2", 2, 3);
    // The third grid starts in row 8, which puts this long text in B9 and the one with a line
    // break in A10. The first must widen neither column B nor row 9; the second needs a row two
    // lines high.
    news.setText(1, 1, QString(100, 'n'));
    news.setText(0, 2, "one line\nand another");
    const ReadWorkbook book(bookOf({"", "", {{{&figures}, {&figures}, {&news}}}}));
    pugi::xml_document part;
    book.load(part, book.partOf(book.sheets().first()));
    const pugi::xml_node sheet = part.child("worksheet");
    const auto column = sheet.child("cols").find_child_by_attribute("min", "2");
    EXPECT_LT(column.attribute("width").as_double(), 15); // though a text below is long
    const auto row = [&](const char* number) {
        return sheet.child("sheetData").find_child_by_attribute("r", number);
    };
    ASSERT_EQ(book.cells(book.sheets().first())["A10"], "s one line\nand another");
    EXPECT_GE(row("10").attribute("ht").as_double(), 25);
    EXPECT_FALSE(row("9").attribute("ht"));
}

TEST(WorkbookWriter, PrintsLieAcrossWhenWideAndRepeatHeadings)
{
    for (const auto& [columns, orientation] : {std::pair{5, "portrait"}, {25, "landscape"}}) {
        const GridDocument report = grid("1", columns, 3);
        const ReadWorkbook book(bookOf({"", "", {{{&report}}}}));
        pugi::xml_document part;
        book.load(part, book.partOf(book.sheets().first()));
        EXPECT_STREQ(part.child("worksheet").child("pageSetup").attribute("orientation").value(),
                     orientation);
        // The grid's one fixed row lands in sheet row 3, and that row is repeated on each printed
        // page.
        EXPECT_EQ(book.name("_xlnm.Print_Titles", book.sheets().first()), "'D''Silva & Marlowe'!$3:$3");
    }
}

TEST(WorkbookWriter, LeavesOutWhatIsHiddenOrToClick)
{
    GridDocument shown = grid("a", 4, 8);
    // Grid rows 1, 3 and 5 drop out, for SORT, for "Notes +" and for their height of 0. Rows 0, 2,
    // 4, 6 and 7 close up into sheet rows 3 to 7. Without the hidden column 1, grid column 2
    // becomes B, so the merged cells end up as B6:C7.
    shown.setFixedRows(2);
    shown.setText(0, 0, "Sort");
    shown.setText(0, 1, "SORT");
    shown.setText(2, 3, "Notes +");
    shown.setColVisible(1, false);
    shown.setRowHeight(5, 0);
    shown.merge(2, 6, 3, 7);
    const GridDocument before = shown;
    const ReadWorkbook book(bookOf({"", "", {{{&shown}}}}));
    const QMap<QString, QString> cells = book.cells(book.sheets().first());
    EXPECT_EQ(cells.value("A3"), "s Sort");
    EXPECT_EQ(cells.value("A4"), "s a 0.2");
    EXPECT_EQ(cells.value("A5"), "s a 0.4");
    EXPECT_EQ(cells.value("B5"), "s a 2.4");
    EXPECT_EQ(book.merged(book.sheets().first()), QStringList{"B6:C7"});
    EXPECT_EQ(cells.value("A7"), "s a 0.7");
    EXPECT_FALSE(cells.contains("A8"));
    EXPECT_EQ(shown.dump(), before.dump());
}

TEST(WorkbookWriter, FormulasComeFromTemplatesAlone)
{
    GridDocument sums(3, 3);
    // With grid row 0 hidden, grid row 1 becomes sheet row 3. A2:B2 in the grid must therefore
    // turn into A3:B3, and the result is (4 + 2) / 2 = 3.
    sums.setRowHeight(0, 0);
    sums.setNumber(0, 1, 4);
    sums.setNumber(1, 1, 2);
    sums.setFormula(2, 2, "Sum(A2:B2)/2", "0.00");
    for (const bool keeps : {true, false}) {
        const ReadWorkbook book(bookOf({"", "", {{{.content = &sums, .keepsFormulas = keeps}}}}));
        EXPECT_EQ(book.cells(book.sheets().first()).value("C4"), keeps ? "f SUM(A3:B3)/2 = 3" : "n 3 0.00");
    }
    sums.setColVisible(1, false); // the formula needs what the file lacks
    const ReadWorkbook book(bookOf({"", "", {{{.content = &sums, .keepsFormulas = true}}}}));
    EXPECT_EQ(book.cells(book.sheets().first()).value("B4"), "n 3 0.00");
}

TEST(WorkbookWriter, FormulasLeaveOutWhatTheyDoOnTheScreen)
{
    GridDocument list(2, 600);
    for (int row = 0; row < 600; ++row)
        list.setNumber(0, row, 1, "0");
    list.setFormula(1, 0, "Sum(A1:A300)", "0");
    // The opened row lies inside the summed range but doesn't count. It becomes sheet row 14, so
    // the sum is split around it: 11 rows from A3 to A13 and 289 from A15 to A303 make 300,
    // without the 1000.
    list.setNumber(0, list.openRow(10, 1), 1000, "0");
    const auto saved = [&list] {
        const ReadWorkbook book(bookOf({"", "", {{{.content = &list, .keepsFormulas = true}}}}));
        return book.cells(book.sheets().first()).value("B3");
    };
    EXPECT_EQ(saved(), "f SUM(A3:A13,A15:A303) = 300");

    std::vector<int> order; // a row of the sum, one that isn't counted, and so on
    // The order runs 0, 300, 1, 301 and so on, which leaves hardly two summed cells adjacent. Row
    // 0 stays first, so the result is still found in B3.
    for (int row = 0; row < 300; ++row)
        order.insert(order.end(), {row, row + 300});
    list.reorderRows(0, order);
    EXPECT_EQ(saved(), "n 300 0") << "no spreadsheet takes as many ranges";
}

TEST(WorkbookWriter, SheetNamesAreValidAndDiffer)
{
    EXPECT_EQ(sheetName("A/B: [C]?", {}), "AB C");
    // Nothing valid is left of a lone apostrophe, so a numbered default name is used, and Sheet1
    // is taken.
    EXPECT_EQ(sheetName("'", {"Sheet1"}), "Sheet2");
    const QString longName = "BS-Indravanta Electricals Limited Company";
    QStringList taken;
    // Spreadsheets ignore case in sheet names, so both spellings share one count. With three
    // digits the shortened name would reach 32 characters, one too many, which is why the loop
    // goes past 100.
    for (int i = 0; i < 120; ++i)
        taken << sheetName(i % 2 ? longName : longName.toUpper(), taken);
    EXPECT_EQ(taken.at(0), "BS-INDRAVANTA ELECTRICALS 1...");
    EXPECT_EQ(taken.at(1), "BS-Indravanta Electricals 2...");
    for (QString& name : taken) {
        EXPECT_LE(name.size(), 31);
        name = name.toUpper();
    }
    EXPECT_EQ(taken.removeDuplicates(), 0);
}

TEST(WorkbookWriter, TellsWhenTheDiskIsFull)
{
    const GridDocument large = grid("a", 10, 2000);
    QTemporaryDir folder;
    const QString path = folder.filePath("report.xlsx");
    for (const rlim_t room : {0, 20'000, 200'000}) {
        WorkbookWriter writer;
        writer.addSheet({"", "", {{{&large}}}});
        QString failure;
        {
            // The limit holds for the save alone; the block ends it before the expectations run.
            const FullDisk disk(room);
            failure = writer.save(path);
        }
        EXPECT_TRUE(failure.startsWith("There is no room")) << failure.toStdString();
        EXPECT_FALSE(QFile::exists(path));
    }
}

TEST(WorkbookWriter, TellsWhenItsDraftWasClearedAway)
{
    const GridDocument small = grid("a", 1, 1);
    // TMPDIR points to the drafts folder just while the writer starts its draft. The target folder
    // was made before that, so removing the drafts leaves it in place.
    const QByteArray usual = qgetenv("TMPDIR");
    QTemporaryDir drafts, folder;
    qputenv("TMPDIR", drafts.path().toLocal8Bit());
    WorkbookWriter writer;
    writer.addSheet({"", "", {{{&small}}}});
    usual.isEmpty() ? qunsetenv("TMPDIR") : qputenv("TMPDIR", usual);
    ASSERT_TRUE(drafts.remove());
    const QString failure = writer.save(folder.filePath("report.xlsx"));
    EXPECT_TRUE(failure.startsWith("The workbook could not be written: ")) << failure.toStdString();
    EXPECT_FALSE(failure.endsWith("..")) << failure.toStdString();
}
