#include "platform/grid/grid_document.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// Two fixed rows, the first merged in pairs; column 1 holds hidden keys.
GridDocument statement()
{
    GridDocument grid(5, 5);
    grid.setFixedRows(2);
    grid.setFixedCols(1);
    grid.merge(1, 0, 2, 0);
    grid.merge(3, 0, 4, 0);
    grid.setRowTexts(0, {"", "200903", "", "200803"});
    grid.setRowTexts(1, {"Rs. Cr", "k", "a", "b", "c"});
    grid.setRowTexts(2, {"Sales", "S", "10.00", "20.00", "30.00"});
    grid.setRowTexts(3, {"Costs", "C", "1.00", "2.00", "3.00"});
    grid.setRowTexts(4, {"Profit", "P", "9.00", "18.00", "27.00"});
    grid.setColWidth(1, 0);
    return grid;
}

} // namespace

TEST(GridDocument, MergedCellsAreOneCellForEachMember)
{
    GridDocument grid = statement();
    grid.setText(2, 0, "201003");
    grid.setAlign(2, 0, Qt::AlignHCenter);
    grid.setBold(1, 0);

    EXPECT_EQ(grid.text(1, 0), "201003");
    EXPECT_TRUE(grid.style(2, 0).bold);
    EXPECT_EQ(grid.style(1, 0).align & Qt::AlignHorizontal_Mask, Qt::AlignHCenter);
    EXPECT_TRUE(grid.dump().startsWith("\t201003\t200803\n")) << grid.dump().toStdString();
}

TEST(GridDocument, MergingJoinsTextsAndKeepsWhatStandsAlone)
{
    GridDocument grid(4, 2);
    grid.setRowTexts(0, {"As", "", "on", "Mar"});
    grid.merge(0, 0, 3, 0, " ");
    EXPECT_EQ(grid.text(3, 0), "As on Mar");
    grid.merge(1, 0, 2, 0); // within the others: nothing new
    EXPECT_EQ(grid.span(1, 0), QRect(0, 0, 4, 1));

    grid.setNumber(1, 1, 2.345);
    grid.setAlign(1, 1, Qt::AlignRight);
    grid.setBackground(0, 1, Qt::yellow);
    grid.merge(0, 1, 1, 1);
    EXPECT_EQ(grid.baseNumber(0, 1), 2.345);
    EXPECT_EQ(grid.style(0, 1).align & Qt::AlignHorizontal_Mask, Qt::AlignRight);
    EXPECT_EQ(grid.background(1, 1), QColor(Qt::yellow));

    grid.merge(1, 0, 2, 1); // takes in both
    EXPECT_EQ(grid.span(3, 1), QRect(0, 0, 4, 2));
    EXPECT_EQ(grid.text(3, 1), "As on Mar2.35");
    grid.unmerge(3, 1);
    EXPECT_EQ(grid.dump(), "As on Mar2.35\n\n");
}

TEST(GridDocument, RowsBringAlongWhatBelongsToThem)
{
    GridDocument grid = statement();
    grid.merge(2, 3, 4, 3);
    grid.setBackground(2, 3, Qt::red);
    grid.setRowHeight(3, 40);
    grid.setMark(0, 3, CellMark::Plus);
    grid.setRowData(3, {.key = "costs"});
    const auto expectCostsAt = [&](int row) {
        EXPECT_EQ(grid.text(0, row), "Costs");
        EXPECT_EQ(grid.span(4, row), QRect(2, row, 3, 1));
        EXPECT_EQ(grid.text(4, row), "1.002.003.00");
        EXPECT_EQ(grid.background(3, row), QColor(Qt::red));
        EXPECT_EQ(grid.rowHeight(row), 40);
        EXPECT_EQ(grid.mark(0, row), CellMark::Plus);
        EXPECT_EQ(grid.rowData(row).key, "costs");
    };
    grid.insertRows(2, 2);
    expectCostsAt(5);
    EXPECT_EQ(grid.fixedRows(), 2);
    grid.insertRows(1);
    expectCostsAt(6);
    EXPECT_EQ(grid.fixedRows(), 3);
    grid.swapRows(6, 4);
    expectCostsAt(4);
    grid.moveRow(4, 7);
    expectCostsAt(7);
    grid.removeRows(0, 6);
    expectCostsAt(1);
    EXPECT_EQ(grid.fixedRows(), 0);
    grid.removeRows(0, 2);
    EXPECT_EQ(grid.rowCount(), 1) << "the last row stays";
    grid.setRowCount(0);
    EXPECT_EQ(grid.merges(), QList<QRect>());
}

TEST(GridDocument, ColumnsBringAlongWhatBelongsToThem)
{
    GridDocument grid = statement();
    grid.setColData(3, {.period = 200803});
    grid.setColumnFormat(3, {.background = Qt::green});

    grid.insertCols(4, 2); // into the merged heading
    EXPECT_EQ(grid.span(3, 0), QRect(3, 0, 4, 1));
    grid.removeCols(3);
    EXPECT_EQ(grid.span(3, 0), QRect(3, 0, 3, 1));
    EXPECT_EQ(grid.text(5, 0), "200803") << "the heading outlives its first column";
    EXPECT_EQ(grid.text(5, 2), "30.00");

    grid = statement();
    grid.setColData(3, {.period = 200803});
    grid.moveCol(3, 1);
    EXPECT_EQ(grid.colData(1).period, 200803);
    EXPECT_EQ(grid.text(1, 2), "20.00");
    EXPECT_EQ(grid.colWidth(2), 0);
    EXPECT_EQ(grid.text(1, 0), "200803") << "the heading stays where it was written when its cells part";
    EXPECT_FALSE(grid.isMerged(1, 0));
    EXPECT_EQ(grid.span(3, 0), QRect(2, 0, 2, 1));
}

TEST(GridDocument, MergedRowsGrowShrinkAndKeepTheirText)
{
    GridDocument grid(2, 4);
    grid.setText(0, 1, "Both");
    grid.merge(0, 1, 0, 2);
    grid.insertRows(2);
    EXPECT_EQ(grid.span(0, 2), QRect(0, 1, 1, 3));
    grid.removeRows(1);
    EXPECT_EQ(grid.span(0, 2), QRect(0, 1, 1, 2));
    EXPECT_EQ(grid.text(0, 2), "Both");
    grid.moveRow(0, 3);
    EXPECT_EQ(grid.span(0, 0), QRect(0, 0, 1, 2));
    grid.swapRows(0, 1);
    EXPECT_EQ(grid.text(0, 0), "Both");
    grid.moveRow(1, 3);
    EXPECT_EQ(grid.merges(), QList<QRect>()) << "rows that are no neighbours cannot share a cell";
}

TEST(GridDocument, LastFormatWinsButHeadingsStayAligned)
{
    GridDocument grid(3, 3);
    grid.setGridFormat({.fontName = "Tahoma", .fontSize = 8});
    grid.setFormat(1, 0, {.bold = true, .background = Qt::red, .align = Qt::AlignHCenter});
    grid.setColumnFormat(1, {.background = Qt::blue, .align = Qt::AlignRight, .readOnly = true});
    EXPECT_EQ(grid.background(1, 0), QColor(Qt::blue));
    EXPECT_EQ(grid.style(1, 0).align, Qt::AlignHCenter | Qt::AlignVCenter);
    EXPECT_TRUE(grid.style(1, 0).bold);
    EXPECT_EQ(grid.style(1, 2).align, Qt::AlignRight | Qt::AlignVCenter);

    grid.setFormat(1, 2, {.readOnly = false});
    EXPECT_FALSE(grid.style(1, 2).readOnly);
    grid.setRowFormat(2, {.background = Qt::green});
    EXPECT_EQ(grid.background(1, 2), QColor(Qt::green));
    grid.setBackground(1, 2, QColor());
    EXPECT_EQ(grid.background(1, 2), QColor(Qt::blue)) << "without an own colour the column's shows";
    EXPECT_EQ(grid.style(1, 2).fontName, "Tahoma");

    grid.setRowCount(4);
    EXPECT_EQ(grid.background(1, 3), QColor(Qt::blue)) << "new rows follow their column";
}

TEST(GridDocument, ReusedRowsAndColumnsAreBlank)
{
    GridDocument grid = statement();
    grid.setFormat({0, 0, 5, 5}, {.bold = true});
    grid.setRowCount(2);
    grid.setColCount(3);
    EXPECT_FALSE(grid.isMerged(3, 0));
    grid.setSize(5, 5);
    EXPECT_EQ(grid.dump(), "\t200903\nRs. Cr\ta\n\n\n\n");
    EXPECT_FALSE(grid.style(3, 1).bold);
    EXPECT_FALSE(grid.style(0, 3).bold);
    EXPECT_EQ(grid.merges(), QList<QRect>{QRect(1, 0, 2, 1)});
    grid.setSize(0, 0);
    grid.setText(0, 0, "nowhere");
    grid.setSize(2, 1);
    EXPECT_EQ(grid.dump(), "\n");
    EXPECT_EQ(grid.text(7, -1), "");
}

TEST(GridDocument, FiguresComeBackFromOtherCurrenciesToTheLastDigit)
{
    GridDocument grid(3, 1);
    grid.setNumber(0, 0, 1234.56789);
    grid.setText(1, 0, "1,234.5");
    grid.setText(2, 0, "245.60 (BSE)");
    for (const double rate : {83.27, 0.0071, 3.0}) {
        grid.showNumber(0, 0, *grid.baseNumber(0, 0) / rate);
        grid.showNumber(1, 0, *grid.baseNumber(1, 0) / rate);
        grid.showText(2, 0, "x");
    }
    EXPECT_EQ(grid.dump(), "411.52\t411.50\tx\n");
    EXPECT_EQ(grid.number(0, 0), 411.52) << "what is read is what is shown";
    for (int col = 0; col < 3; ++col)
        grid.showBase(col, 0);
    EXPECT_EQ(grid.dump(), "1234.57\t1,234.5\t245.60 (BSE)\n");
    grid.showNumber(0, 0, 5);
    grid.setNumber(0, 0, 7);
    EXPECT_EQ(grid.baseNumber(0, 0), 7) << "a new figure forgets the old one";
}

TEST(GridDocument, CopiesAreIndependentAndHaveNoObserver)
{
    GridDocument grid = statement();
    int told = 0;
    grid.setObserver([&](const GridChange&) { ++told; });
    GridDocument before = grid;
    before.setText(0, 2, "Turnover");
    EXPECT_EQ(told, 0);
    grid.removeCols(0, 3);
    grid.setText(1, 3, "changed");
    const QString other = grid.dump();
    grid = before;
    EXPECT_EQ(told, 3);
    EXPECT_NE(grid.dump(), other);
    EXPECT_EQ(grid.text(0, 2), "Turnover");
    EXPECT_EQ(grid.text(4, 3), "3.00");
}

TEST(GridDocument, BatchTellsOnceWhatChanged)
{
    GridDocument grid(10, 10);
    QList<GridChange> changes;
    grid.setObserver([&](const GridChange& change) { changes.append(change); });
    {
        const GridDocument::Batch batch(grid);
        grid.setRowTexts(2, {"a", "b"}, 3);
        grid.setBold(7, 5);
        EXPECT_TRUE(changes.isEmpty());
    }
    ASSERT_EQ(changes.size(), 1);
    EXPECT_EQ(changes.first().cells, QRect(QPoint(3, 2), QPoint(7, 5)));
    EXPECT_FALSE(changes.first().layout);
    grid.setColWidth(0, 5);
    EXPECT_TRUE(changes.last().layout);
}

TEST(GridDocument, OpenedRowsBelongToTheirParent)
{
    GridDocument grid = statement();
    grid.setMark(0, 2, CellMark::Plus);
    EXPECT_EQ(grid.openRow(2, 2), 3);
    grid.openRow(3, 1);
    EXPECT_EQ(grid.mark(0, 2), CellMark::Minus);
    EXPECT_EQ(grid.parentRow(4), 3);
    EXPECT_EQ(grid.parentRow(5), 2);
    EXPECT_EQ(grid.parentRow(6), -1);
    EXPECT_EQ(grid.lastChildRow(2), 5);
    grid.closeRow(2);
    EXPECT_EQ(grid.text(0, 3), "Costs");
    EXPECT_EQ(grid.mark(0, 2), CellMark::Plus);
    EXPECT_FALSE(grid.rowData(2).open);
}

TEST(GridDocument, CopiedTextPastesIntoSpreadsheets)
{
    GridDocument grid = statement();
    grid.setText(2, 2, "two\r\nlines of \"text\"");
    grid.setRowHeight(3, 3);
    EXPECT_EQ(grid.copyText({0, 0, 4, 5}), "\t200903\t200803\r\n"
                                           "Rs. Cr\ta\tb\r\n"
                                           "Sales\t\"two\nlines of \"\"text\"\"\"\t20.00\r\n"
                                           "Profit\t9.00\t18.00");
    EXPECT_EQ(grid.copyText({4, 0, 1, 1}), "200803") << "a part of a merged heading gives its text";
}

TEST(GridDocument, CellsAreCopiedBetweenDocumentsWithTheirFormats)
{
    GridDocument source = statement(), target(5, 1);
    source.setFormat(2, 2, {.colour = Qt::blue});
    source.setNumber(3, 2, 1.5, "0.0");
    target.setFormat(0, 0, {.italic = true});
    target.setNumber(0, 0, 1, "0");
    target.copyRow(source, 2, 0);
    EXPECT_EQ(target.dump(), "Sales\tS\t10.00\t1.5\t30.00\n");
    EXPECT_EQ(target.style(2, 0).colour, QColor(Qt::blue));
    EXPECT_FALSE(target.style(0, 0).italic);
    target.copyRow(source, 0, 0);
    EXPECT_EQ(target.text(1, 0), "200903");
    EXPECT_EQ(target.merges(), source.merges());
    source.copyRow(source, 2, 0);
    EXPECT_EQ(source.text(2, 0), "10.00");
}

TEST(GridDocument, NoOrderOfChangesLosesTextsOrTearsMergedCells)
{
    std::mt19937 random(7);
    const auto any = [&](int count) { return int(random() % unsigned(count)); };
    const auto allTexts = [](const GridDocument& grid) {
        QStringList texts;
        for (int row = 0; row < grid.rowCount(); ++row) {
            for (int col = 0; col < grid.colCount(); ++col) {
                if (grid.span(col, row).topLeft() == QPoint(col, row) && !grid.isEmpty(col, row))
                    texts.append(grid.text(col, row));
            }
        }
        QString letters = texts.join(QString());
        std::sort(letters.begin(), letters.end());
        return letters;
    };
    for (int round = 0; round < 200; ++round) {
        GridDocument grid(8, 8);
        for (int i = 0; i < 26; ++i)
            grid.setText(any(8), any(8), QChar('a' + i));
        for (int step = 0; step < 40; ++step) {
            const QString before = allTexts(grid);
            const int cols = grid.colCount(), rows = grid.rowCount(), action = any(8);
            if (action == 0)
                grid.merge(any(cols), any(rows), any(cols), any(rows));
            else if (action == 1)
                grid.unmerge(any(cols), any(rows));
            else if (action == 2)
                any(2) ? grid.insertRows(any(rows + 1)) : grid.insertCols(any(cols + 1));
            else if (action == 3)
                any(2) ? grid.moveRow(any(rows), any(rows)) : grid.moveCol(any(cols), any(cols));
            else if (action == 4)
                any(2) ? grid.swapRows(any(rows), any(rows)) : grid.swapCols(any(cols), any(cols));
            else if (action == 5 && rows > 4)
                grid.removeRows(any(rows), 1 + any(2));
            else if (action == 6 && cols > 4)
                grid.removeCols(any(cols), 1 + any(2));
            const QString after = allTexts(grid);
            ASSERT_TRUE(after == before || action >= 5) << "round " << round << " action " << action;
            for (const QRect& span : grid.merges()) {
                ASSERT_TRUE(QRect(0, 0, grid.colCount(), grid.rowCount()).contains(span));
                for (int row = span.top(); row <= span.bottom(); ++row) {
                    for (int col = span.left(); col <= span.right(); ++col)
                        ASSERT_EQ(grid.span(col, row), span) << "action " << action;
                }
            }
        }
    }
}
