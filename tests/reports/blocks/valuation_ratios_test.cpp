#include "reports/blocks/valuation_ratios.h"

#include "core/figures/company_figures.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/section_sheet.h"
#include "support/database/test_database.h"

#include <gtest/gtest.h>

namespace {

GridDocument ratios(TFIBXConnection& database, void (*show)(SectionSheet& sheet))
{
    CompanyFigures company(database, 6, Accounts::Consolidated);
    GridDocument grid(1, 3);
    SectionSheet sheet(grid, company);
    show(sheet);
    return grid;
}

// The shares were split in 2023 and had a bonus in 2019. HILOW has prices as they were paid.
TEST(ValuationRatios, RunOnAcrossSplits)
{
    const auto database = sampleDatabaseCopy();
    const GridDocument grid = ratios(database->connection(), ShowValuationRatioSection);
    TRecordSet years = database->connection().select(
        "SELECT A.YRC, H.\"CLOSE\" / A.EPS1, H.\"CLOSE\" / A.BV, H.\"CLOSE\" / F.CEPS, (H.MCAP + A.SLOAN + "
        "A.TOTOLOAN - A.CASH) / F.PBIDT, H.MCAP / F.NETSTO FROM CAG A JOIN HILOW H ON H.CO_CODE = A.CO_CODE "
        "AND H.YRC = A.YRC JOIN CONSFINVIEW F ON F.CO_CODE = A.CO_CODE AND F.YRC = A.YRC WHERE A.CO_CODE = 6 "
        "ORDER BY A.YRC DESC");
    ASSERT_EQ(grid.colCount(), years.RecordCount() + 1);
    for (int column = 1; !years.Eof(); ++column, years.MoveNext()) {
        EXPECT_EQ(grid.text(column, 0), years.FieldAsString(0));
        for (int row = 1; row <= 5; ++row)
            EXPECT_NEAR(grid.number(column, row).value_or(0), years.FieldAsFloat(row), 0.0051)
                << years.FieldAsString(0).toStdString() << " " << grid.text(0, row).toStdString();
    }
}

TEST(ValuationRatios, OfTwelveMonthsTakeTheLatestShares)
{
    const auto database = sampleDatabaseCopy();
    const GridDocument grid = ratios(database->connection(), ShowTtmValuationSection);
    const TRecordSet expected = database->connection().select(
        "SELECT H.\"CLOSE\" / (SUM(Q.NPAMI - Q.PYADJ) / 399.04 * 2), H.\"CLOSE\" / A.BV, H.\"CLOSE\" / "
        "(SUM(Q.NPAMI - Q.PYADJ + Q.DEPN) / 399.04 * 2), (H.MCAP + A.SLOAN + A.TOTOLOAN - A.CASH) / "
        "SUM(Q.OP), H.MCAP / SUM(Q.GROSS_STO) FROM CONQUARTERLY Q JOIN HILOW H ON H.CO_CODE = Q.CO_CODE AND "
        "H.YRC = 202609 JOIN CAG A ON A.CO_CODE = Q.CO_CODE AND A.YRC = 202603 WHERE Q.CO_CODE = 6 AND Q.YRC "
        "> 202509 GROUP BY H.\"CLOSE\", H.MCAP, A.BV, A.SLOAN, A.TOTOLOAN, A.CASH");
    EXPECT_EQ(grid.text(1, 0), "202609");
    for (int row = 1; row <= 5; ++row)
        EXPECT_NEAR(grid.number(1, row).value_or(0), expected.FieldAsFloat(row - 1), 0.0051)
            << grid.text(0, row).toStdString();

    database->connection().execute("DELETE FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC = 202512");
    EXPECT_EQ(ratios(database->connection(), ShowTtmValuationSection).text(1, 1), "NA")
        << "nobody knows what it earned in that quarter";
}

TEST(ValuationRatios, MissingFiguresLeaveTheirOwnCells)
{
    const auto database = sampleDatabaseCopy();
    TFIBXConnection& connection = database->connection();
    const auto column = [&](void (*show)(SectionSheet & sheet)) {
        const GridDocument grid = ratios(connection, show);
        QStringList texts;
        for (int row = 0; row < grid.rowCount(); ++row)
            texts << (grid.isNumber(1, row) && row > 0 ? "figure" : grid.text(1, row));
        return texts;
    };
    // A year without prices has no column.
    connection.execute("DELETE FROM DLYPRICEBSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '3/1/2026' AND "
                       "'3/31/2026'");
    connection.execute("UPDATE HILOW SET FACTOR = 0 WHERE CO_CODE = 6 AND YRC = 202503");
    EXPECT_EQ(column(ShowValuationRatioSection),
              QStringList({"202503", "NA", "NA", "NA", "figure", "figure"}));

    connection.execute("DELETE FROM DLYPRICEBSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '9/1/2026' AND "
                       "'9/30/2026'");
    connection.execute("UPDATE CBS1 SET FV = NULL WHERE CO_CODE = 6 AND YRC = 202603");
    EXPECT_EQ(column(ShowTtmValuationSection), QStringList({"202609", "NA", "NA", "NA", "", ""}));

    connection.execute("DELETE FROM CONQUARTERLY WHERE CO_CODE = 6");
    EXPECT_EQ(ratios(connection, ShowTtmValuationSection).colCount(), 1);
}

} // namespace
