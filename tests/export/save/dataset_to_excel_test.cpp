#include "export/save/dataset_to_excel.h"

#include "core/database/record_set.h"
#include "support/database/test_session.h"
#include "support/print_text.h"

#include <QTemporaryDir>
#include <QtEndian>
#include <gtest/gtest.h>

namespace {

// Every record as "id: content", in hexadecimal.
QStringList recordsOf(const QString& path)
{
    QFile file(path);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    const QByteArray bytes = file.readAll();
    QStringList records;
    for (qsizetype at = 0; at + 4 <= bytes.size();) {
        const int id = qFromLittleEndian<quint16>(bytes.constData() + at);
        const int length = qFromLittleEndian<quint16>(bytes.constData() + at + 2);
        records << QString::number(id, 16) + ": " + bytes.mid(at + 4, length).toHex(' ');
        at += 4 + length;
    }
    return records;
}

} // namespace

TEST(DatasetToExcel, WritesTheRowsFromTheCurrentOneOn)
{
    TestSession session;
    TRecordSet rows = session->select(
        "SELECT CAST('\u00e9' AS VARCHAR(40)) AS \"2Sales\", CO_CODE, CAST(NULL AS DOUBLE PRECISION) AS F, "
        "CAST('2026-03-31 12:00' AS TIMESTAMP) AS T, CAST('2026-03-31' AS DATE) AS D, CAST('06:00' AS TIME) "
        "AS H, "
        "CAST('x' AS BLOB SUB_TYPE BINARY) AS B FROM MASTER WHERE CO_CODE < 12 ORDER BY CO_CODE");
    ASSERT_EQ(rows.RecordCount(), 2);
    rows.MoveNext();
    const QTemporaryDir folder;
    Tdatasettoexcel file(rows, folder.filePath("Book1.Old.dat"));
    ASSERT_TRUE(file.SaveToFile());
    EXPECT_EQ(file.fileName(), folder.filePath("Book1.Old.xls"));

    const QStringList records = recordsOf(file.fileName());
    EXPECT_EQ(records.first(), "9: 00 00 10 00");
    EXPECT_EQ(records[2], "31: c8 00 01 00 05 41 72 69 61 6c"); // bold
    EXPECT_EQ(records[4], "24: 00 00 00 19");                   // 25 characters, the widest
    EXPECT_EQ(records[7], "24: 03 03 24 0d");                   // a moment
    EXPECT_TRUE(records.contains("0: 00 00 02 00 00 00 06 00"));
    EXPECT_TRUE(records.contains("4: 00 00 00 00 00 40 00 05 53 61 6c 65 73")); // without its digit
    const QStringList cells{
        "4: 01 00 00 00 01 00 00 01 e9",
        "3: 01 00 01 00 02 81 00 00 00 00 00 00 00 26 40",
        "3: 01 00 03 00 04 83 00 00 00 00 00 10 84 e6 40", // 46112.5
        "3: 01 00 04 00 05 84 00 00 00 00 00 00 84 e6 40",
        "3: 01 00 05 00 06 85 00 00 00 00 00 00 00 d0 3f",
    };
    EXPECT_EQ(records.mid(records.size() - 1 - cells.size()), cells + QStringList("a: "));
}

TEST(DatasetToExcel, WhatASpreadsheetWouldShowWrongly)
{
    TestSession session;
    TRecordSet rows = session->select(
        "SELECT FIRST 1 CO_CODE * 1.25, CAST('1863-04-05' AS DATE) FROM MASTER WHERE CO_CODE = 6");
    const QTemporaryDir folder;
    Tdatasettoexcel file(rows, folder.filePath("Book1"));
    ASSERT_TRUE(file.SaveToFile());
    const QStringList records = recordsOf(file.fileName());
    EXPECT_TRUE(records.contains("3: 01 00 00 00 03 82 00 00 00 00 00 00 00 1e 40")) << "7.50, not 8";
    EXPECT_TRUE(records.contains("4: 01 00 01 00 01 00 00 0a 30 35 2f 30 34 2f 31 38 36 33")) << "a text";
}

TEST(DatasetToExcel, RefusesWhatTheFormatCannotHold)
{
    TestSession session;
    const QTemporaryDir folder;
    TRecordSet many = session->select("SELECT FIRST 65536 A.CO_CODE FROM DLYPRICEBSE A, MASTER B");
    ASSERT_EQ(many.RecordCount(), 65536);
    EXPECT_FALSE(Tdatasettoexcel(many, folder.filePath("many.xls")).SaveToFile());
    TRecordSet few = session->select("SELECT CO_CODE FROM MASTER");
    EXPECT_FALSE(Tdatasettoexcel(few, folder.filePath("missing/few.xls")).SaveToFile());
}
