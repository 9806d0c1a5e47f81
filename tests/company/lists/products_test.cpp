/*
 * Checks a company's finished products and raw materials: the plain lists, the year-by-year
 * analysis, the history of one product and the way on to other companies. Expected cells are
 * worked out anew from the stored rows, not copied from the screen. Amounts are stored in crores
 * and quantities in units, so a price per unit needs a factor of 1e7. Tests that depend on the
 * currency or the order of years set the globals before they open a window.
 */
#include "platform/text/format_number.h"
#include "reports/window_money.h"
#include "support/screen_test.h"

namespace {

class Products : public ScreenTest
{
protected:
    GridWindow* open(int company, const QString& screen)
    {
        return ScreenTest::open(requestFor(company, "PRODUCTS", screen));
    }
};

TEST_F(Products, LatestYearAndLargestShareFirst)
{
    const GridWindow* window = open(6, "FINISHED PRODUCTS");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    TRecordSet expected =
        database().select("SELECT * FROM FINPROD WHERE CO_CODE = 6 ORDER BY YRC DESC, PER_SALE DESC");
    ASSERT_EQ(grid.rowCount(), 1 + expected.RecordCount());
    // Row 0 is the heading, so record and row advance together from 1; a wrong sort order shows up
    // as a wrong name or year.
    for (int row = 1; !expected.Eof(); expected.MoveNext(), ++row) {
        const double capacity = expected.FieldByNameAsFloat("INST"),
                     sold = expected.FieldByNameAsFloat("SALEQTY");
        // A product without capacity or sales shows 0 instead of the result of a division by zero.
        const auto quotient = [](double above, double below) {
            return below == 0 ? QString("0") : formatNumber(above / below, u"0.00");
        };
        EXPECT_EQ(grid.text(0, row), expected.FieldByNameAsString("PRNAME"));
        EXPECT_EQ(grid.text(2, row), expected.FieldByNameAsString("YRC"));
        EXPECT_EQ(grid.text(5, row), quotient(expected.FieldByNameAsFloat("PRODN") * 100, capacity));
        // Crores to rupees, then per unit: 2.5 crores for 1000 units is 25000000 / 1000 = 25000.
        EXPECT_EQ(grid.text(10, row), quotient(expected.FieldByNameAsFloat("SALEVAL") * 1e7, sold));
    }
}

TEST_F(Products, EachLeadsToTheCompaniesThatMakeOrConsumeIt)
{
    // The first pair fixes the element type, which the plain braces after it then take on.
    for (const auto& [screen, table] :
         {std::pair("FINISHED PRODUCTS", "FINPROD"), {"RAW MATERIALS", "RAWPROD"}}) {
        GridWindow* list = open(6, screen);
        const QString product = list->document().text(0, 1), code = list->document().text(1, 1);
        clickCell(list, 0, 1);
        auto* companies = dynamic_cast<GridWindow*>(desk.activeWindow());
        // The list itself is a GridWindow too, so without the second condition a click that did
        // nothing would pass.
        ASSERT_TRUE(companies && companies != list);
        EXPECT_EQ(companies->identity().coName, product);
        EXPECT_EQ(
            companies->document().rowCount() - 1,
            database()
                .selectValue("SELECT COUNT(DISTINCT CO_CODE) FROM " + QString(table) + " WHERE PRCODEN = ?",
                             {code})
                .toInteger());
        // The new window remembers the company it was reached from.
        EXPECT_EQ(companies->origin().entry.code, "6");
    }
}

// Two years of this company have no accounts. Units name rupees, whatever the user's currency is.
TEST_F(Products, AnalysisYearByYear)
{
    g_CurrCode = "S1";
    g_FinSortOrder = "Asc";
    const GridWindow* window = open(53, "RM ANALYSIS");
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: Rs. in Cr.)"));
    const GridDocument& grid = window->ProfGrid1->document();
    EXPECT_EQ(grid.dump().section('\n', 0, 0),
              "RAW MATERIAL\tUnit\t2019\t2020\t2021\t2022\t2023\t2024\t2025\t2026");
    const TRecordSet scrap = database().select("SELECT QTY, \"VALUE\" FROM RAWPROD WHERE CO_CODE = 53 AND "
                                               "\"YEAR\" = 2022 AND PRNAME = 'Steel Scrap'");
    // The product's name stands above its figures: quantity one row below it, cost per unit two
    // rows below that.
    const int quantity = grid.findRow(u"Steel Scrap", 0) + 1, cost = quantity + 2;
    // Two units read as one text: MT for the quantity, Rs for the cost.
    EXPECT_EQ(grid.text(1, quantity) + grid.text(1, cost), "MTRs");
    // With the years ascending from 2019 in column 2, column 5 is 2022 and column 6 is 2023, a
    // year without accounts.
    EXPECT_NEAR(*grid.number(5, quantity), scrap.FieldAsFloat(0), 0.005);
    EXPECT_NEAR(*grid.number(5, cost), scrap.FieldAsFloat(1) * 1e7 / scrap.FieldAsFloat(0), 0.005);
    EXPECT_EQ(grid.text(6, quantity) + grid.text(6, cost), "NANA");

    window->ProfGrid1->sort(5, false);
    // Sorting reorders the lines within a product, but its name must stay above them.
    EXPECT_EQ(grid.findRow(u"Steel Scrap", 0), quantity - 1);
    EXPECT_EQ(grid.text(0, quantity).trimmed(), "Product Value") << "the smallest figure of this product";
}

// One material is told in tonnes and in metres, two are called alike.
TEST_F(Products, OfOneNameKeepTheirOwnFigures)
{
    // Clears the company's own materials, so the grid holds just the ones inserted below.
    database().execute("DELETE FROM RAWPROD WHERE CO_CODE = 47");
    // The quantities all differ, so a figure that lands under the wrong material or year can be
    // told at once.
    const struct
    {
        int year;
        const char* code;
        const char* unit;
        int quantity;
    } materials[] = {{2025, "52010010", "MT", 1},
                     {2026, "52010010", "MT", 2},
                     {2026, "52010010", "MTR", 3},
                     {2026, "52010099", "MT", 4}};
    for (const auto& [year, code, unit, quantity] : materials)
        database().execute("INSERT INTO RAWPROD (CO_CODE, YRC, \"YEAR\", PRCODEN, PRNAME, UOM, QTY) "
                           "VALUES (47, ?, ?, ?, 'Others', ?, ?)",
                           {year * 100 + 3, year, code, unit, quantity});
    const GridDocument& grid = open(47, "RM ANALYSIS")->document();
    QStringList quantities;
    // A material takes four rows, and the quantity of the first one is in row 2.
    for (int row = 2; row < grid.rowCount(); row += 4)
        quantities << grid.text(1, row) + " " + grid.text(2, row) + " " + grid.text(3, row);
    // Years run newest first, so 2.00 of 2026 stands before 1.00 of 2025. Code and unit together
    // tell materials apart; merging by name or by code alone would give fewer than three.
    EXPECT_EQ(quantities.join(", "), "MT 2.00 1.00, MT 4.00 NA, MTR 3.00 NA");
}

// The picker leads to one product and back; both are shown in the currency of the window.
TEST_F(Products, HistoryOfOneProduct)
{
    GridWindow* window = open(6, "RAW MATERIALS");
    ASSERT_TRUE(window);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    changeMoney(*window, dollars);
    const QString list = window->document().dump();
    go(window);
    EXPECT_EQ(window->document().dump(), list) << "no product is chosen yet";

    choose(window, "scbcombo3", "Copper Wire");
    go(window);
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.dump().section('\n', 0, 3),
              "Raw Material\tCopper Wire\nProduct Code\t74081190\n"
              "Year\t202603\t202503\t202403\t202303\t202203\t202103\t202003\t201903\n"
              "Unit\tMT\tMT\tMT\tMT\tMT\tMT\tMT\tMT");
    const TRecordSet before = database().select(
        "SELECT \"VALUE\", QTY FROM RAWPROD WHERE CO_CODE = 6 AND PRCODEN = '74081190' AND YRC = 202503");
    // Column 1 is 202603, so column 2 is 202503 and takes the rate of that period.
    const double rate = *dollars.rateFor(202503), value = before.FieldAsFloat(0);
    EXPECT_EQ(grid.text(0, 6), "Cost per Unit (US$)");
    EXPECT_NEAR(*grid.number(2, 5), value / rate, 0.005);
    // Value in crores to rupees, divided by the quantity, then by the rate to get dollars.
    EXPECT_NEAR(*grid.number(2, 6), value * 1e7 / before.FieldAsFloat(1) / rate, 0.005);

    choose(window, "scbcombo3", "Main Screen");
    go(window);
    // Compared with the dollar list, so the way back must keep the currency as well as the rows.
    EXPECT_EQ(window->document().dump(), list);
    EXPECT_EQ(desk.windows().size(), 1);
}

} // namespace
