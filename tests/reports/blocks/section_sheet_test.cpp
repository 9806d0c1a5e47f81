#include "reports/blocks/section_sheet.h"

#include "core/figures/company_figures.h"
#include "core/figures/segment_figures.h"
#include "platform/grid/grid_document.h"
#include "support/database/test_database.h"

#include <gtest/gtest.h>

namespace {

Number netSales(const BlockColumn& c)
{
    return c["AG.STO"] - c["AG.EXD"];
}

const BlockRow ProfitAndLoss[] = {
    {"Net Sales", netSales, "0"},
    {"YoY", [](auto& c) { return growth(netSales(c), netSales(c.before())); }},
    {"Profit before tax", [](auto& c) { return c["AG.GP"] - c["AG.DEPN"]; }},
    {"Tax", [](auto& c) { return c["AG.TAX"] + c["AG.FBTAX"] + c["AG.DEFTAX"]; }},
    {"Profit after tax", [](auto& c) { return c.row("Profit before tax") - c.row("Tax"); }},
};

TEST(SectionSheet, WritesBlocksForPeriods)
{
    const auto database = sampleDatabaseCopy();
    const auto sql = [&](const char* text) { return database->connection().selectValue(text).toDouble(); };
    CompanyFigures company(database->connection(), 53); // no accounts for 2023
    GridDocument grid(3, 2);
    SectionSheet sheet(grid, company);
    sheet.addHeading("Accounts");
    const QList<int> years = company.years().mid(0, 3);
    sheet.addPeriods("Year", years);
    const int first = sheet.addBlock(ProfitAndLoss, years);

    EXPECT_EQ(grid.colCount(), 4);
    EXPECT_EQ(first, 4);
    EXPECT_EQ(grid.text(3, 3), "202403");
    EXPECT_EQ(grid.number(1, first),
              std::round(sql("SELECT STO - EXD FROM AG WHERE CO_CODE = 53 AND YRC = 202603")));
    EXPECT_NEAR(*grid.number(1, first + 1),
                sql("SELECT ((A.STO - A.EXD) / (B.STO - B.EXD) - 1) * 100 FROM AG A JOIN AG B ON "
                    "B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC - 100 WHERE A.CO_CODE = 53 AND A.YRC = 202603"),
                0.005);
    EXPECT_EQ(grid.text(3, first + 1), "-");
    EXPECT_NEAR(*grid.number(2, first + 4), *grid.number(2, first + 2) - *grid.number(2, first + 3), 1e-9);
}

TEST(SectionSheet, TotalsAddWhatIsShown)
{
    TestDatabase database(
        {"CREATE TABLE AG (CO_CODE INTEGER, YRC INTEGER, A DOUBLE PRECISION, B DOUBLE PRECISION)",
         "INSERT INTO AG VALUES (1, 202603, 1.004, NULL)"});
    CompanyFigures company(database.connection(), 1);
    GridDocument grid(1, 1);
    SectionSheet sheet(grid, company);
    const BlockRow rows[] = {
        {"One", [](auto& c) { return c["AG.A"]; }},     {"Two", [](auto& c) { return c["AG.A"]; }},
        {"Unknown", [](auto& c) { return c["AG.B"]; }}, {"Impossible", [](auto& c) { return c["AG.A"] / 0; }},
        {"TOTAL", [](auto& c) { return c.total(); }},
    };
    sheet.addBlock(rows, {202603});
    EXPECT_EQ(grid.dump().toStdString(), "\nOne\t1.00\nTwo\t1.00\nUnknown\nImpossible\t-\nTOTAL\t2.00\n");
}

TEST(SectionSheet, FiguresThatNeedAMissingOneAreMissingToo)
{
    TestDatabase database(
        {"CREATE TABLE AG (CO_CODE INTEGER, YRC INTEGER, A DOUBLE PRECISION, B DOUBLE PRECISION)",
         "INSERT INTO AG VALUES (1, 202603, 4, NULL)"});
    CompanyFigures company(database.connection(), 1);
    GridDocument grid(1, 1);
    SectionSheet sheet(grid, company);
    sheet.missing.clear();
    const BlockRow rows[] = {
        {"Empty field", [](auto& c) { return c["AG.B"]; }},
        {"Since last year", [](auto& c) { return c["AG.A"] - c.before()["AG.A"]; }},
        {"A and empty field", [](auto& c) { return c["AG.A"] + c.row("Empty field"); }},
        {"A and change", [](auto& c) { return c["AG.A"] + c.row("Since last year"); }},
    };
    sheet.addBlock(rows, {202603});
    EXPECT_EQ(grid.dump().toStdString(),
              "\nEmpty field\nSince last year\nA and empty field\t4.00\nA and change\n");
}

// Paper has begun since, and stands where Cement stood.
TEST(SectionSheet, ListsSegmentsWithTheirTotal)
{
    QString columns = "CO_CODE INTEGER, YRC INTEGER, SEGTYPE INTEGER";
    for (int i = 1; i <= 10; ++i)
        columns += QString(", STOSEG%1 VARCHAR(20), STO%1 DOUBLE PRECISION").arg(i);
    const QString insert = "INSERT INTO SEGMENTRESULT (CO_CODE, YRC, SEGTYPE, STOSEG1, STO1, STOSEG2, STO2) ";
    TestDatabase database({"CREATE TABLE SEGMENTRESULT (" + columns + ")",
                           insert + "VALUES (1, 202609, 1, 'Paper', 30, 'Cement', 80)",
                           insert + "VALUES (1, 202606, 1, 'Cement', 70, NULL, NULL)"});
    SegmentFigures segments(database.connection(), 1, {.name = "SEGMENTRESULT"});
    const SegmentItem sales = segmentItem("STOSEG", "STO");
    const QList<int> quarters{202609, 202606};

    QList<BlockRow> rows;
    for (const QString& name : segments.names(sales, quarters))
        rows << BlockRow{name, [&, name](auto& c) { return segments.figure(sales, name, c.period()); }};
    rows << BlockRow{"TOTAL", [](auto& c) { return c.total(); }};

    CompanyFigures company(database.connection(), 1);
    GridDocument grid(1, 1);
    SectionSheet(grid, company).addBlock(rows, quarters);
    EXPECT_EQ(grid.dump().toStdString(), "\nPaper\t30.00\t-\nCement\t80.00\t70.00\nTOTAL\t110.00\t70.00\n");
}

} // namespace
