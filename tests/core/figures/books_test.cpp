#include "core/figures/books.h"

#include "support/database/test_database.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

namespace {

TEST(LayoutRows, KeepWhatTheirTableSays)
{
    TestDatabase database(
        {"CREATE TABLE ROWS_FMT (\"TYPE\" VARCHAR(4), ROWNO INTEGER, FIELDNAME VARCHAR(20), DISPLAYNAM "
         "VARCHAR(30), BOLD VARCHAR(5), INDFIELDNAME VARCHAR(20), DISPLAY_DETAILED CHAR(1))",
         "INSERT INTO ROWS_FMT VALUES ('GEN', 2, 'RMC', '  Materials ', 'F', 'RMC+PURTRGDS', 'T')",
         "INSERT INTO ROWS_FMT VALUES ('GEN', 1, 'STO', 'Sales +', 'true', NULL, 'T')",
         "INSERT INTO ROWS_FMT VALUES ('GEN', 3, 'XOLD', 'Old', 'F', NULL, 'F')",
         "INSERT INTO ROWS_FMT VALUES ('BANK', 1, 'STO', 'Interest Earned', 'F', NULL, 'F')",
         "CREATE TABLE PARTS_FMT (ROWNO INTEGER, FIELDNAME VARCHAR(20), SUBDIVISION VARCHAR(20), DISPLAYNAME "
         "VARCHAR(30))",
         "INSERT INTO PARTS_FMT VALUES (1, 'STO', 'XSTO', 'Exports + Others')"});

    const QList<LayoutRow> rows = readLayout(database.connection(), "ROWS_FMT", {.displayType = "FIN"});
    ASSERT_EQ(rows.size(), 2);
    EXPECT_EQ(rows.at(0).caption, "Sales");
    EXPECT_TRUE(rows.at(0).opens && rows.at(0).bold);
    EXPECT_EQ(rows.at(1).caption, "  Materials");
    EXPECT_FALSE(rows.at(1).opens || rows.at(1).bold);
    EXPECT_EQ(rows.at(1).other("INDFIELDNAME"), "RMC+PURTRGDS");
    EXPECT_EQ(readLayout(database.connection(), "ROWS_FMT", {.shown = {}}).size(), 4);
    EXPECT_TRUE(readLayout(database.connection(), "ROWS_FMT", {.displayType = "BANK"}).isEmpty())
        << "a bank has none of the rows of others";

    const LayoutRow part = readLayout(database.connection(), "PARTS_FMT", {"GEN", "B"}).value(0);
    EXPECT_EQ(part.field, "XSTO");
    EXPECT_EQ(part.parentField, "STO");
    EXPECT_FALSE(part.opens);
}

TEST(Books, FindTheYearBefore)
{
    TestDatabase database(
        {"CREATE TABLE NEWCOMPDATA (CO_CODE INTEGER, DISP_TYPE VARCHAR(4))",
         "CREATE TABLE HILOW (CO_CODE INTEGER, YRC INTEGER, FACTOR DOUBLE PRECISION)",
         "CREATE TABLE AG (CO_CODE INTEGER, YRC INTEGER, NOM INTEGER)",
         "CREATE TABLE CONQUARTERLY (CO_CODE INTEGER, YRC INTEGER, NOOFMONTHS INTEGER, NOM INTEGER)",
         "CREATE TABLE HYREPORTED (CO_CODE INTEGER, YRC INTEGER, NOOFMONTHS INTEGER, NOM INTEGER)"});
    const auto insert = [&](const QString& table, const QList<QList<int>>& periods) {
        for (const QList<int>& period : periods) {
            QString values = "1";
            for (const int value : period)
                values += ", " + QString::number(value);
            database->execute("INSERT INTO " + table + " VALUES (" + values + ")");
        }
    };
    insert("AG", {{202603, 12}, {202503, 12}, {202303, 15}, {202112, 12}});
    insert("CONQUARTERLY", {{202609, 2, 3}, {202509, 2, 3}, {202506, 1, 3}, {202407, 1, 3}});
    insert("HYREPORTED", {{202603, 2, 6}, {202603, 3, 12}, {202506, 2, 6}, {202503, 3, 12}, {202503, 5, 9}});
    const struct
    {
        const char* table;
        int period;
        int number;
        int before;
    } cases[] = {
        {"AG", 202603, 0, 202503},         {"AG", 202503, 0, 0}, // 2024 is missing
        {"AG", 202303, 0, 202112},         {"CONQUARTERLY", 202609, 2, 202509},
        {"CONQUARTERLY", 202506, 1, 0}, // July is another quarter
        {"HYREPORTED", 202603, 2, 202506}, {"HYREPORTED", 202603, 3, 202503},
        {"HYREPORTED", 202503, 5, 0},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(QString("%1 %2").arg(expected.table).arg(expected.period).toStdString());
        const Books books(database.connection(), 1, {.figures = expected.table, .layout = ""});
        const std::optional<BookPeriod> period = books.period(expected.period, expected.number);
        ASSERT_TRUE(period);
        const std::optional<BookPeriod> before = books.yearBefore(*period);
        EXPECT_EQ(before ? before->period : 0, expected.before);
        EXPECT_EQ(before ? before->number : expected.number, expected.number);
    }
}

// Rows that the server works out: sales are 0 in June, and one row names a column that nobody has.
TEST(Books, OneBadExpressionCostsNoOtherFigure)
{
    TestDatabase database(
        {"CREATE TABLE NEWCOMPDATA (CO_CODE INTEGER, DISP_TYPE VARCHAR(4))",
         "CREATE TABLE HILOW (CO_CODE INTEGER, YRC INTEGER, FACTOR DOUBLE PRECISION)",
         "CREATE TABLE QUARTERLY (CO_CODE INTEGER, YRC INTEGER, NOOFMONTHS INTEGER, STO DOUBLE PRECISION, NP "
         "DOUBLE PRECISION)",
         "INSERT INTO QUARTERLY VALUES (1, 202609, 2, 200, 50)",
         "INSERT INTO QUARTERLY VALUES (1, 202606, 1, 0, 40)",
         "CREATE TABLE LATESTEQC (CO_CODE INTEGER, YRC INTEGER, LATEQC DOUBLE PRECISION)",
         "INSERT INTO LATESTEQC VALUES (1, 202609, 20)",
         "CREATE TABLE TTM_FMT (ROWNO INTEGER, FIELDNAME VARCHAR(40), DISPLAYNAME VARCHAR(30))",
         "INSERT INTO TTM_FMT VALUES (1, 'YRC', 'Period')",
         "INSERT INTO TTM_FMT VALUES (2, 'NP/LATEQC*10', 'EPS')",
         "INSERT INTO TTM_FMT VALUES (3, 'NP/STO*100', 'Margin')",
         "INSERT INTO TTM_FMT VALUES (4, 'IIF(STO = 0, ''NA'', STO)', 'Sales')",
         "INSERT INTO TTM_FMT VALUES (5, 'LOST', 'Lost')"});
    BookTables tables{.figures = "QUARTERLY",
                      .layout = "TTM_FMT",
                      .hasExpressions = true,
                      .joined = {{"LATEQC", "LATESTEQC", "LATESTEQC.CO_CODE = D.CO_CODE"}}};
    Books books(database.connection(), 1, tables);
    const QList<LayoutRow> rows = books.rows();
    ASSERT_EQ(rows.size(), 5);
    const ExpectedLog refused("divide by zero");
    const auto figure = [&](int row, int quarter) {
        return books.figure(rows.at(row), books.periods().at(quarter));
    };
    EXPECT_EQ(figure(0, 0).value, 202609);
    EXPECT_EQ(figure(1, 1).value, 20);
    EXPECT_EQ(figure(2, 0).value, 25);
    EXPECT_THROW(figure(2, 1), DatabaseError);
    EXPECT_EQ(figure(3, 0).value, 200);
    EXPECT_EQ(figure(3, 1).text, "N.A");
    EXPECT_THROW(figure(4, 0), DatabaseError);

    // Formulas may name the joined column too; where the company has none it reads as the screen says.
    database->execute("UPDATE TTM_FMT SET FIELDNAME = 'NP*LATEQC' WHERE ROWNO = 2");
    database->execute("DELETE FROM LATESTEQC");
    tables.hasExpressions = false;
    tables.joined.first().missing = 1;
    Books formulas(database.connection(), 1, tables);
    EXPECT_EQ(formulas.figure(formulas.rows().at(1), formulas.periods().first()).value, 50);
}

} // namespace
