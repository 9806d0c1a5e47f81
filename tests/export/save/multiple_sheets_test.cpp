#include "export/save/multiple_sheets.h"

#include "core/database/record_set.h"
#include "export/save/workbook/read_workbook.h"
#include "support/database/test_session.h"
#include "support/print_text.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(MultipleSheets, TheRowAfterAFullSheetStandsOnTheNext)
{
    TestSession session;
    TRecordSet rows = session->select("SELECT FIRST 65536 VOLUME, CO_CODE, CAST('Caf\u00e9' AS VARCHAR(9)), "
                                      "\"DATE\", CAST(NULL AS DOUBLE PRECISION) FROM DLYPRICEBSE");
    ASSERT_EQ(rows.RecordCount(), 65536);
    rows.MoveLast();
    const QString volume = rows.FieldAsString(0);
    const QString code = rows.FieldAsString(1);
    rows.MoveFirst();
    const QTemporaryDir folder;
    const QString path = folder.filePath("Book1.xlsx");
    ASSERT_EQ(TExporttomultiplesheets(rows, path, {"Volume", "Code", "Name", "Day", "Profit"}).Export(), "");

    const ReadWorkbook book(path);
    ASSERT_EQ(book.sheets(), QStringList({"Sheet1", "Sheet2"}));
    EXPECT_TRUE(book.cells("Sheet1").contains("A65536"));
    const QMap<QString, QString> second = book.cells("Sheet2");
    EXPECT_EQ(second.value("E1"), "s Profit");
    EXPECT_EQ(second.value("A2"), "n " + volume + " 0.0000");
    EXPECT_EQ(second.value("B2"), "n " + code + " 0");
    EXPECT_EQ(second.value("C2"), "s Caf\u00e9");
    EXPECT_TRUE(second.value("D2").endsWith("dd/mm/yyyy"));
    EXPECT_FALSE(second.contains("E2"));
    EXPECT_FALSE(second.contains("A3"));
}

TEST(MultipleSheets, WhatASpreadsheetWouldShowWrongly)
{
    TestSession session;
    TRecordSet rows = session->select(
        "SELECT FIRST 1 CO_CODE * 1.25, CAST('1863-04-05' AS DATE) FROM MASTER WHERE CO_CODE = 6");
    const QTemporaryDir folder;
    const QString path = folder.filePath("Book1.xlsx");
    ASSERT_EQ(TExporttomultiplesheets(rows, path, {}).Export(), "");
    const QMap<QString, QString> cells = ReadWorkbook(path).cells("Sheet1");
    EXPECT_EQ(cells["A2"], "n 7.5 0.0000");
    EXPECT_EQ(cells["B2"], "s 05/04/1863");
}

TEST(MultipleSheets, MoreColumnsThanASheetTakesAreRefused)
{
    TestSession session;
    QStringList fields;
    for (int i = 0; i <= 16384; ++i)
        fields << "1 A" + QString::number(i);
    TRecordSet rows = session->select("SELECT " + fields.join(",") + " FROM RDB$DATABASE");
    const QTemporaryDir folder;
    const QString path = folder.filePath("Book1.xlsx");
    EXPECT_EQ(TExporttomultiplesheets(rows, path, {}).Export(),
              "A sheet takes 16384 columns at most, and this result has 16385.");
    EXPECT_FALSE(QFile::exists(path));
}
