#include "reports/tools/cell_chart.h"

#include "platform/grid/grid_document.h"
#include "platform/grid/grid_selection.h"
#include "reports/statement/statement_column.h"
#include "reports/tools/grid_commands.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

class CellChart : public testing::Test
{
protected:
    CellChart()
    {
        grid.setFixedCols(1);
        grid.setFixedRows(1);
        grid.setRowTexts(0, {"Rs. in Cr.", "202603", "202503", "202403"});
        grid.setRowTexts(1, {"  Sales", "120", "110", "NA"});
        grid.setRowTexts(2, {"Profit", "12", "", "9"});
        grid.setRowTexts(3, {"Notes", "see below", "", ""});
        grid.setRowTexts(4, {"Staff", "40", "41", "42"});
        for (int column = 1; column <= 3; ++column)
            grid.setColData(column, {.period = 202603 - 100 * (column - 1)});
    }
    static QString textOf(const ChartDocument& chart)
    {
        QStringList lines;
        for (const ChartSeries& series : chart.series) {
            QStringList points;
            for (const ChartPoint& point : series.points)
                points << QString(point.category).replace('\n', ", ") + "=" +
                              (std::isnan(point.y) ? "-" : QString::number(point.y));
            lines << series.name + ": " + points.join(' ');
        }
        return lines.join('\n');
    }
    QString chartOf(const QList<QRect>& cells) const
    {
        GridSelection selected;
        for (const QRect& each : cells)
            selected.add(each);
        return textOf(chartOfCells(grid, selected, SeriesKind::Bar));
    }

    GridDocument grid{4, 5};
};

} // namespace

TEST_F(CellChart, RowsAreSeriesAndTimeRunsToTheRight)
{
    // With caption and headings selected, too; what is no number is a gap.
    EXPECT_EQ(chartOf({{0, 0, 4, 4}}), "Sales: 202403=- 202503=110 202603=120\n"
                                       "Profit: 202403=9 202503=- 202603=12");
    EXPECT_EQ(chartOf({{1, 1, 2, 1}, {1, 4, 1, 1}}),
              "Sales: 202503=110 202603=120\nStaff: 202503=- 202603=40");
    grid.setRowHeight(2, 0);
    EXPECT_EQ(chartOf({{1, 1, 1, 4}}), "202603: Sales=120 Notes=- Staff=40");
    EXPECT_EQ(chartOf({{1, 3, 3, 1}}), "");
}

// Codes stand before them, hidden or not.
TEST_F(CellChart, CompaniesAndCommoditiesGoByTheirNames)
{
    const auto chartOfNames = [](int fixedCols, const QList<QStringList>& rows) {
        GridDocument found(4, 3);
        found.setFixedCols(fixedCols);
        found.setFixedRows(1);
        for (int row = 0; row < rows.size(); ++row)
            found.setRowTexts(row, rows[row]);
        for (int column = 0; column + 1 < fixedCols; ++column)
            found.setColWidth(column, 0);
        GridSelection selected;
        selected.add(QRect(2, 1, 2, 2));
        return textOf(chartOfCells(found, selected, SeriesKind::Bar));
    };
    EXPECT_EQ(chartOfNames(1, {{"", "Co_Code", "Co_Name", "Net Sales[Latest]"},
                               {"1", "1019", "Steel Ltd", "120"},
                               {"2", "1020", "Stores Ltd", "110"}}),
              "Net Sales[Latest]: Steel Ltd=120 Stores Ltd=110");
    EXPECT_EQ(chartOfNames(3, {{"", "CODE", "Commodity Name", "Dec 2026"},
                               {"", "", "Bars", "46800"},
                               {"", "", "Billets", "40250"}}),
              "Dec 2026: Bars=46800 Billets=40250");
}

TEST_F(CellChart, ColumnsOfOneDateAreToldApart)
{
    GridDocument holders(3, 3);
    holders.setFixedCols(1);
    holders.setFixedRows(2);
    holders.setRowTexts(0, {"Description", "No of Shares", "Demat Shares"});
    holders.setRowTexts(1, {"", "30/09/2026", "30/09/2026"});
    holders.setRowTexts(2, {"Promoters", "900", "800"});
    GridSelection selected;
    selected.add(QRect(1, 2, 2, 1));
    EXPECT_EQ(textOf(chartOfCells(holders, selected, SeriesKind::Bar)),
              "Promoters: No of Shares, 30/09/2026=900 Demat Shares, 30/09/2026=800");
}

TEST_F(CellChart, CompanyReportsHaveTheirHeadingsAmongTheData)
{
    GridDocument report(4, 6);
    report.setFixedRows(1);
    report.setRowTexts(0, {"Steel Ltd"});
    report.merge(0, 0, 3, 0);
    report.setRowTexts(1, {"Year Ending", "202603", "202503", "267.95"});
    report.setRowTexts(2, {"Sales", "120", "110", ""});
    report.setRowTexts(3, {"Quarter Ending", "202609", "202606", "Change (%)"});
    report.setRowTexts(4, {"Sales", "33", "30", "10"});
    report.setRowTexts(5, {"Profit", "3", "N.A", "-"});
    const auto chartOf = [&report](const QRect& cells) {
        GridSelection selected;
        selected.add(cells);
        return textOf(chartOfCells(report, selected, SeriesKind::Bar));
    };
    EXPECT_EQ(chartOf({0, 0, 3, 3}), "Sales: 202503=110 202603=120");
    EXPECT_EQ(chartOf({1, 4, 3, 2}), "Sales: 202609=33 202606=30 Change (%)=10\n"
                                     "Profit: 202609=3 202606=- Change (%)=-");
}

TEST_F(CellChart, WhatTellsLinesApartIsNoFigure)
{
    GridDocument years(6, 4); // two tables side by side
    years.setFixedRows(1);
    years.setRowTexts(0, {"Year", "Sales", "Product Code", "Year End", "Price", "Year"});
    years.setRowTexts(1, {"202603", "120", "85042290", "202603", "8", "2026"});
    years.setRowTexts(2, {"202503", "110", "85042290", "202503", "9", "2025"});
    years.setRowTexts(3, {"Founded", "1961"});
    years.merge(1, 3, 5, 3);
    GridSelection selected;
    selected.add({0, 0, 6, 4});
    EXPECT_EQ(textOf(chartOfCells(years, selected, SeriesKind::Bar)),
              "202603: Sales=120 Price=8\n202503: Sales=110 Price=9");
}

// Neither do two companies look like one that grew.
TEST_F(CellChart, YearsStandBesideThoseOfTheSameCompany)
{
    GridDocument peers(5, 4);
    peers.setFixedCols(1);
    peers.setFixedRows(3);
    peers.setRowTexts(0, {"Rs. in Cr.", "Steel Ltd", "Stores Ltd", "Steel Ltd", "Stores Ltd"});
    peers.setRowTexts(1, {"Year End", "202603", "202512", "202503", "202412"});
    peers.setRowTexts(2, {"No Of Companies", "1", "1", "1", "1"});
    peers.setRowTexts(3, {"Sales", "5", "50", "4", "40"});
    for (int column = 1; column <= 4; ++column)
        peers.setColData(column, {.period = peers.text(column, 1).toInt()});
    GridSelection selected;
    selected.add({1, 3, 4, 1});
    EXPECT_EQ(
        textOf(chartOfCells(peers, selected, SeriesKind::Line)),
        "Sales: Steel Ltd, 202503=4 Steel Ltd, 202603=5   =- Stores Ltd, 202412=40 Stores Ltd, 202512=50");
    GridDocument widened = peers;
    widened.insertRows(3);
    widened.setRowTexts(3, {"Accounts Of", "202603", "202512", "202503", "202412"});
    widened.insertCols(5);
    widened.setColData(5, {.tags = {{InsertedByUser, true}}});
    GridSelection sales;
    sales.add({1, 4, 5, 1});
    EXPECT_EQ(textOf(chartOfCells(widened, sales, SeriesKind::Line)),
              textOf(chartOfCells(peers, selected, SeriesKind::Line)));
    GridDocument namesakes = peers;
    for (int column = 1; column <= 4; ++column) {
        namesakes.setText(column, 0, "Steel Ltd");
        ColumnData data = peers.colData(column);
        data.tags.insert(CompanyOf, column % 2);
        namesakes.setColData(column, data);
    }
    EXPECT_EQ(
        textOf(chartOfCells(namesakes, selected, SeriesKind::Line)),
        "Sales: Steel Ltd, 202503=4 Steel Ltd, 202603=5   =- Steel Ltd, 202412=40 Steel Ltd, 202512=50");
    selected = {};
    selected.add({1, 3, 2, 1});
    EXPECT_EQ(textOf(chartOfCells(peers, selected, SeriesKind::Bar)),
              "Sales: Steel Ltd, 202603=5 Stores Ltd, 202512=50");
}

TEST_F(CellChart, StatisticsAreShownWhereTheyAloneAreMarked)
{
    grid.setFixedRows(2);
    grid.setRowData(1, {.isSummary = true});
    EXPECT_EQ(chartOf({{1, 0, 2, 2}}), "Sales: 202503=110 202603=120");
    EXPECT_EQ(chartOf({{1, 0, 2, 5}}), "Profit: 202503=- 202603=12\nStaff: 202503=41 202603=40");
}

TEST_F(CellChart, ManyRowsStandSideBySideInsteadOfFillingTheLegend)
{
    grid.setRowCount(401);
    for (int row = 5; row <= 400; ++row)
        grid.setRowTexts(row, {QString("Company %1").arg(row), "3", "2", ""});
    GridSelection all;
    all.add({0, 5, 4, 396});
    const ChartDocument chart = chartOfCells(grid, all, SeriesKind::Bar);
    ASSERT_EQ(chart.series.size(), 2u);
    EXPECT_EQ(chart.series[0].points.size(), 396u);
    EXPECT_EQ(chart.series[0].points[1].category, "Company 6");
}

TEST_F(CellChart, OneColumnOfDaysStandsOnADateAxis)
{
    grid.setRowTexts(1, {"30/12/2026", "12"});
    grid.setRowTexts(2, {"29/12/2026", "10"});
    GridSelection selected;
    selected.add({1, 1, 1, 2});
    const ChartDocument chart = chartOfCells(grid, selected, SeriesKind::Line);
    EXPECT_EQ(chart.xKind, XKind::Date);
    EXPECT_EQ(chartDate(chart.series.front().points.front().x), QDate(2026, 12, 30));
}

TEST_F(CellChart, TwoColumnsAgainstEachOther)
{
    struct Case
    {
        QList<QRect> cells;
        const char* message;
        int points;
    };
    const Case cases[] = {
        {{{1, 1, 1, 4}}, "Need atleast two columns for comparison", 0},
        {{{1, 1, 2, 2}}, "Not enough values for comparison", 0},
        {{{1, 1, 1, 4}, {2, 1, 1, 2}}, "Improper Selection", 0},
        {{{1, 1, 3, 4}}, "Chart shows the comparision of first and second columns selected only", 2},
        {{{1, 0, 2, 5}}, "", 2}, // with the headings
    };
    for (const Case& each : cases) {
        GridSelection selected;
        for (const QRect& cells : each.cells)
            selected.add(cells);
        const Comparison comparison = compareColumns(grid, selected);
        EXPECT_EQ(comparison.message, each.message);
        EXPECT_EQ(int(comparison.points.size()), each.points) << each.message;
    }
}

TEST(Comparison, IsStoredAsOneText)
{
    const Comparison comparison{
        "Sales | net", "Profit", {{12.5, -3, "A~B [12.50,-3.00]"}, {1e-7, 4, "C"}}, {}};
    const QString text = comparisonText(comparison);
    EXPECT_EQ(text, "Sales / net|Profit|12.5`-3`A-B [12.50,-3.00]~1e-07`4`C|");
    const Comparison read = comparisonFrom(text);
    EXPECT_EQ(comparisonText(read), text);
    EXPECT_EQ(read.points.back().x, 1e-7);
    EXPECT_TRUE(comparisonFrom("nonsense").points.empty());
}
