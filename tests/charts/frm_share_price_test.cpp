#include "charts/charts_fixture.h"

#include <QPushButton>

using SharePriceWindow = ChartScreens;

TEST_F(SharePriceWindow, FactSheetsAsSharesOfTheirTotal)
{
    auto* window = desk.windowFor<TfrmSharePrice>(requestFor(6, "FACT SHEET"));
    GridDocument grid(5, 7);
    const QStringList rows[] = {{"", "", "Sales", "Profit", "Tax"},
                                {"", "", "N", "N", "N"},
                                {"Total", "", "200", "0", "50"},
                                {"Companies", "", "", "", ""},
                                {"A", "", "50", "5", "60"},
                                {"B", "", "150", "-5", "-10"},
                                {"C", "", "NA", "", ""}};
    for (int row = 0; row < 7; ++row)
        grid.setRowTexts(row, rows[row]);
    grid.setMark(0, 3, CellMark::Plus);
    window->ProfGrid1->setDocument(grid);
    QStringList shown;
    window->showFactSheetBar({"Equity", "Technical"}, "Equity", [&](const QString& view) {
        shown << view;
        return ScreenResult::nothing();
    });
    desk.show(window);

    choose(window->findChild<ListCombo*>("scbCombo2"), "Market Share");
    press<QPushButton>(window, "btnGo1");
    EXPECT_EQ(window->document().dump(), "\t\tSales\tProfit\tTax\n"
                                         "\t\tN\tN\tN\n"
                                         "Total\t\t100\t100\t100\n"
                                         "Companies\n"
                                         "A\t\t25.0\t\t120.0\n"
                                         "B\t\t75.0\t\t- \n"
                                         "C\n");
    choose(window->findChild<ListCombo*>("scbCombo2"), "Actual");
    press<QPushButton>(window, "btnGo1");
    EXPECT_EQ(window->document().dump(), grid.dump());
    choose(window->findChild<ListCombo*>("cmbFactsheet"), "Technical");
    EXPECT_EQ(shown, QStringList{"Technical"});
}
