/*
 * Checks the figures of statement windows: formulas written for a fixed layout, columns of change,
 * captions shared by neighbours, and growth indices. A test describes its columns, rows and
 * figures, opens a window from them, then clicks, deletes columns or changes the money and
 * compares what the grid shows. The figures are made up so that each result can be worked out by
 * hand. The index functions at the end are tested without a window.
 */
#include "reports/statement/statement_grid.h"

#include "platform/text/format_number.h"
#include "reports/statement/statement_views.h"
#include "reports/tools/grid_commands.h"
#include "support/screen_test.h"

namespace {

using Statement = ScreenTest;

StatementColumn quarter(int period, const QString& letter)
{
    return {.heading = QString::number(period), .period = {.period = period}, .letter = letter};
}

// The layout counts on four quarters, D, H, L and P; the company has three.
TEST_F(Statement, FormulasOfLayoutsFindTheirCells)
{
    StatementGrid statement;
    // Hidden columns still count in formulas: this one holds 3, and the sum of sales is 9 + 6 + 3
    // = 18.
    StatementColumn hidden = quarter(202603, "L");
    hidden.isHidden = true;
    StatementColumn sum{.heading = "Sum"}, all{.heading = "All"};
    statement.columns = {quarter(202609, "D"), sum, quarter(202606, "H"), hidden, all};
    // Formulas know these rows as 3, 4 and 5, and the columns by their letter instead of their
    // place in the grid. D3 is thus the sales of the first quarter, although that is the second
    // column of the grid.
    statement.rows = {{.field = "STO", .caption = "Sales", .opens = true, .currOpt = "B"},
                      {.field = "NP", .caption = "Profit", .currOpt = "B"},
                      {.field = "NPM", .caption = "Margin", .currOpt = "R"}};
    statement.subItems = [](const LayoutRow&) {
        return QList<LayoutRow>{{.field = "XSTO", .caption = "Exports", .currOpt = "B"}};
    };
    statement.figure = [](const LayoutRow& row, const StatementColumn& column) -> Figure {
        if (row.field == "XSTO")
            return 1.0;
        // Asked before the row is looked at, so the margin gets D3*2 = 18 in this column too.
        if (column.heading == "All")
            return Figure::ofFormula(row.field == "NP" ? "D4+P4" : "D3*2");
        if (row.field == "NPM")
            return column.heading == "Sum" ? Figure::ofFormula("D4/D3*100") : Figure("N.A");
        // The second argument is shown when the formula cannot be worked out, as for the profit,
        // where H4 is N.A. Without it the text is N.A, as for D4+P4, whose P does not exist.
        if (column.heading == "Sum")
            return Figure::ofFormula(row.field == "STO" ? "D3+H3+L3" : "D4+H4", "-");
        if (row.field == "NP" && column.letter == "H")
            return "N.A";
        return column.period.period - 202600.0;
    };
    TFrmBsPL* window = openStatement(requestFor(6, "RESULTS", "SUMS"), desk, statement);
    const auto figures = [&](const QString& caption) {
        QStringList texts;
        const GridDocument& grid = window->document();
        for (int col = 1; col < grid.colCount(); ++col) {
            if (grid.isColVisible(col))
                texts << grid.text(col, grid.findRow(caption, 0));
        }
        return texts.join(' ');
    };
    EXPECT_EQ(figures("Sales"), "9.00 18.00 6.00 18.00");
    EXPECT_EQ(figures("Profit"), "9.00 - N.A N.A") << "one names an empty cell, one a missing quarter";
    EXPECT_EQ(figures("Margin"), "N.A 100.00 N.A 18.00");

    // Opening Sales puts Exports below it, so Profit and Margin no longer stand where the formulas
    // were first placed and the references must follow.
    click(window, "Sales"); // the rows below move
    // A crore is ten million, so amounts grow tenfold. The margin in the sum column stays at 90 /
    // 90 * 100 = 100, while the last one follows sales to 180.
    changeMoney(*window, MoneyView("S17", "Rs.", "Mn.", {}));
    EXPECT_EQ(figures("Sales"), "90.00 180.00 60.00 180.00");
    EXPECT_EQ(figures("Margin"), "N.A 100.00 N.A 180.00");
}

TEST_F(Statement, NeighboursShareTheirCaptionAndHeadingsOpen)
{
    const auto year = [](int company, int period) { // two of the same name
        return StatementColumn{.heading = QString::number(period),
                               .period = {.period = period},
                               .key = QString::number(company),
                               .caption = "Tarvella",
                               .company = company};
    };
    StatementGrid statement;
    statement.headingName = "Year";
    statement.columns = {year(17, 2026), year(17, 2025), year(23, 2026)};
    // Compares the first company with the other one: 100 against 50 is a change of 100.0.
    statement.columns << changeColumn("Change", statement.columns.at(0), statement.columns.at(2));
    statement.rows = {{.field = "STO", .caption = "Sales", .currOpt = "B"}};
    statement.figure = [](const LayoutRow&, const StatementColumn& column) -> Figure {
        return column.company == 23 ? 50.0 : column.period.period - 1926.0;
    };
    QStringList opened;
    statement.openHeading = [&opened](GridWindow&, const StatementColumn& column) {
        opened << column.key + " " + column.heading;
        return ScreenResult::nothing();
    };
    for (const bool split : {false, true}) {
        statement.splitColumns = split;
        auto* window = openStatement<TfrmChild>(requestFor(6, "RESULTS", "COMPANIES"), desk, statement);
        // The first two columns share one caption, hence the empty cell after it. The third has
        // the same caption but another company and must keep its own.
        EXPECT_EQ(window->document().dump(), "Rs. in Cr.\tTarvella\t\tTarvella\tChange\n"
                                             "Year\t2026\t2025\t2026\n"
                                             "      Sales\t100.00\t99.00\t50.00\t100.0\n");
        // Split statements take two grid columns for each of their own, so the fourth column is
        // then reached at 8.
        const int step = split ? 2 : 1;
        for (const int row : {0, 1}) {
            // The fourth column is the change, which opens nothing. Six entries remain, three from
            // each heading row, and the click on a figure below adds none.
            for (int column = 1; column <= 4; ++column)
                clickCell(window, column * step, row);
        }
        clickCell(window, 1, 2);
        EXPECT_EQ(opened.join(", "), "17 2026, 17 2025, 23 2026, 17 2026, 17 2025, 23 2026");
        opened.clear();
        delete window;
    }
}

TEST_F(Statement, ChangesGoOnFromAYearThatWasDeleted)
{
    // The later year is divided by 2 and the earlier one by 1, so the change in the new money
    // differs from the old one.
    const RateTable rates({{QDate(2025, 3, 1), 1}, {QDate(2026, 3, 1), 2}}, QDate(2026, 3, 31));
    StatementGrid statement;
    statement.columns = {quarter(202603, ""), quarter(202503, "")};
    statement.columns << changeColumn("Change", statement.columns.at(0), statement.columns.at(1));
    statement.rows = {{.field = "STO", .caption = "Sales", .opens = true, .currOpt = "B"}};
    statement.subItems = [](const LayoutRow&) {
        return QList<LayoutRow>{{.field = "XSTO", .caption = "Exports", .currOpt = "B"}};
    };
    statement.figure = [](const LayoutRow&, const StatementColumn& column) -> Figure {
        return column.period.period == 202603 ? 150.0 : 100.0;
    };
    for (const bool split : {false, true}) {
        statement.splitColumns = split;
        TFrmBsPL* window = openStatement(requestFor(6, "RESULTS", "CHANGES"), desk, statement);
        GridDocument& grid = window->document();
        click(window, "Sales");
        // The range covers both years, which stand in B and C, or in C and E when split. After the
        // deletion it must shrink to the year that is left and give 75, then 150.
        grid.setFormula(0, 0, split ? "Sum(C2:E2)" : "Sum(B2:C2)");
        for (const int column : split ? QList{3, 4} : QList{2})
            window->ProfGrid1->selectColumn(column, column == 4);
        deleteColumns(*window->ProfGrid1, 2);
        changeMoney(*window, MoneyView("S1", "US$", "Cr.", rates));
        // The deleted year still serves as the base: 150 / 2 = 75 against 100 is -25.0, and in the
        // old money 150 against 100 is 50.0.
        EXPECT_EQ(grid.dump().simplified(), "75 202603 Change Sales 75.00 -25.0 Exports 75.00 -25.0");
        // The first click closes Sales and the second opens it again, so Exports is made anew
        // after the deletion and must still find its base.
        click(window, "Sales");
        click(window, "Sales");
        changeMoney(*window, MoneyView());
        EXPECT_EQ(grid.dump().simplified(), "150 202603 Change Sales 150.00 50.0 Exports 150.00 50.0");
        delete window;
    }
}

// Where screens keep rules of their own; the usual ones are tested with the balance sheet.
TEST(StatementViews, FollowTheRulesOfTheirScreen)
{
    const StatementColumn loss = quarter(202303, ""), now = quarter(202603, "");
    const auto view = [&](auto index, double value, double base, const IndexRules& rules) {
        const FigureFunction figure = [=](const LayoutRow&, const StatementColumn& column) -> Figure {
            return column.period.period == 202303 ? base : value;
        };
        const Figure figureShown = index(figure, loss, rules)({}, now);
        return figureShown.value ? QString::number(*figureShown.value) : figureShown.text;
    };
    const IndexRules own{.noFigure = "-",
                         .noBase = "",
                         .needsSameSign = true,
                         .compoundKeepsSign = true,
                         .years = [](int, int) { return 0.5; }};
    // A figure of 0 counts as none and gives noFigure; a base of 0 gives noBase.
    EXPECT_EQ(view(growthIndex, 0, 5, own), "-");
    EXPECT_EQ(view(growthIndex, 5, 0, own), "");
    // With needsSameSign a change of sign gives UD. Without it the base counts by its size, and 5
    // on -5 is 100.
    EXPECT_EQ(view(growthIndex, 5, -5, own), "UD");
    EXPECT_EQ(view(growthIndex, 5, -5, {}), "100");
    // Twice the base in half a year is 2 to the power of 1 / 0.5, or 400, and the sign of the loss
    // is kept. By the usual rules eight times the base in three years is its cube root, 2, shown
    // as 200 without a sign.
    EXPECT_EQ(view(compoundIndex, -10, -5, own), "-400");
    EXPECT_EQ(view(compoundIndex, -40, -5, {}), "200");
}

TEST(StatementViews, IndicesOfTimeSeries)
{
    struct Case
    {
        double base; // of March 2024
        double value;
        int period;
        const char* simple;
        const char* compound;
    };
    // Compound takes the yearly rate: 121 on 100 in two years is the root of 1.21, or 110. A loss
    // that doubles gives -200 and -141.42. A change of sign has no root over two years but passes
    // over one. 20 on a million would show as 0.00 and becomes UD, while its compound index is
    // still 0.45.
    const Case cases[] = {
        {100, 121, 202603, "121.00", "110.00"},    {100, 100, 202403, "100.00", "100.00"},
        {-50, -100, 202603, "-200.00", "-141.42"}, {-50, -50, 202403, "-100.00", "-100.00"},
        {-50, 25, 202603, "50.00", "UD"},          {-50, 25, 202503, "50.00", "50.00"},
        {0.004, 100, 202603, "UD", "UD"},          {100, 0.004, 202603, "UD", "UD"},
        {1e6, 20, 202603, "UD", "0.45"},
    };
    for (const Case& each : cases) {
        const FigureFunction figure = [&](const LayoutRow&, const StatementColumn& column) -> Figure {
            // Cases of March 2024 itself read the base here, so the index compares the base with
            // itself and keeps only its sign.
            return column.period.period == 202403 ? each.base : each.value;
        };
        for (const bool isCompound : {false, true}) {
            const Figure index =
                timeSeriesIndex(figure, quarter(202403, ""), isCompound)({}, quarter(each.period, ""));
            EXPECT_EQ(index.value ? formatNumber(*index.value, index.pattern) : index.text,
                      isCompound ? each.compound : each.simple)
                << each.base << " " << each.value;
        }
    }
}

} // namespace
