#include "screener/model/saved/dbf_file.h"

#include "platform/grid/grid_document.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include <shapefil.h>

namespace {

TEST(DbfFile, HoldsTheShownColumnsByTheirKind)
{
    GridDocument sheet(7, 4);
    sheet.setFixedRows(1);
    sheet.setRowTexts(
        0, {"", "CO_CODE", "Company Name", "Net Sales[Latest]", "Net Sales[Previous]", "Year End", "Hidden"});
    sheet.setRowTexts(1, {"1", "0006", QString::fromUtf8("Société Ánand"), "-12.50", "7", "31/03/2026", "x"});
    sheet.setRowTexts(2, {"", "hidden"});
    sheet.setRowHeight(2, 0);
    sheet.setRowTexts(3, {"2", "0011", QString(300, 'a'), "1048576.25", "", "", "x"});
    sheet.setColVisible(6, false);
    const QTemporaryDir folder;
    const QString path = folder.filePath("screen.dbf");
    ASSERT_EQ(saveDbf(sheet, path), "");
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList("screen.dbf"));

    DBFHandle table = DBFOpen(QFile::encodeName(path), "rb");
    ASSERT_TRUE(table);
    QStringList fields;
    for (int field = 0; field < DBFGetFieldCount(table); ++field) {
        char name[XBASE_FLDNAME_LEN_READ + 1];
        int width = 0;
        int decimals = 0;
        DBFGetFieldInfo(table, field, name, &width, &decimals);
        fields << QString("%1 %2%3.%4")
                      .arg(name)
                      .arg(DBFGetNativeFieldType(table, field))
                      .arg(width)
                      .arg(decimals);
    }
    EXPECT_EQ(fields, QStringList({"CO_CODE C4.0", "COMPANY_NA C254.0", "NET_SALES_ N10.2", "NET_SALES2 N1.0",
                                   "YEAR_END D8.0"}));
    EXPECT_EQ(DBFGetRecordCount(table), 2);
    EXPECT_STREQ(DBFReadStringAttribute(table, 0, 0), "0006");
    EXPECT_STREQ(DBFReadStringAttribute(table, 0, 1), "Soci\xe9t\xe9 \xc1nand");
    EXPECT_EQ(DBFReadDoubleAttribute(table, 0, 2), -12.5);
    EXPECT_EQ(DBFReadDoubleAttribute(table, 1, 2), 1048576.25);
    EXPECT_TRUE(DBFIsAttributeNULL(table, 1, 3));
    EXPECT_STREQ(DBFReadStringAttribute(table, 0, 4), "20260331");
    DBFClose(table);

    EXPECT_NE(saveDbf(sheet, folder.filePath("missing/screen.dbf")), "");
}

} // namespace
