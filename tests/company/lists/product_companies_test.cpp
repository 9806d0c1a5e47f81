/*
 * Checks the window that lists the companies consuming or making one product, opened with a
 * product code in place of a company. The list combo switches between raw materials and finished
 * products at once, without go. The number of rows and the count in the caption are both held to
 * the distinct companies in the table concerned.
 */
#include "reports/windows/frm_share_price.h"
#include "support/screen_test.h"

namespace {

using ProductCompanies = ScreenTest;

// Medicines: a hospital uses what others make.
TEST_F(ProductCompanies, LatestYearOfEachThatConsumesOrMakesIt)
{
    // Gives one company two rows for the same product and year. It must still be listed and
    // counted once, which is why the expected number uses DISTINCT.
    database().execute("INSERT INTO RAWPROD (CO_CODE, YRC, PRCODEN, PRNAME, UOM, QTY, \"VALUE\") "
                       "SELECT FIRST 1 CO_CODE, YRC, PRCODEN, PRNAME, 'KL', 0, 1 FROM RAWPROD "
                       "WHERE PRCODEN = '30049099' ORDER BY YRC DESC"); // the same in another unit
    ScreenRequest request;
    request.module = "PRODUCT";
    request.code = "30049099";
    request.coName = "Medicines";
    const ScreenResult result = desk.run("ShowProductCompanies", request);
    desk.present(result);
    auto* window = dynamic_cast<TfrmSharePrice*>(result.window());
    ASSERT_TRUE(window);
    const auto companies = [](const char* table) {
        return QString::number(database()
                                   .selectValue("SELECT COUNT(DISTINCT CO_CODE) FROM " + QString(table) +
                                                " WHERE PRCODEN = '30049099'")
                                   .toInteger());
    };
    EXPECT_EQ(QString::number(window->document().rowCount() - 1), companies("RAWPROD"));
    EXPECT_TRUE(window->caption().endsWith("[No. of Cos: " + companies("RAWPROD") + "]"));
    choose(window, "cmbFactsheet", "Finished Products");
    EXPECT_TRUE(window->caption().endsWith("[No. of Cos: " + companies("FINPROD") + "]"));
    EXPECT_EQ(window->document().text(3, 0), "% of STO");

    database().execute("DELETE FROM RAWPROD WHERE PRCODEN = '30049099'");
    choose(window, "cmbFactsheet", "Raw Materials");
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    // When the new list turns out empty, the combo must go back to the one still on show, or the
    // two would disagree.
    EXPECT_EQ(window->pnlBottom->get<ListCombo>("cmbFactsheet")->currentText(), "Finished Products");

    // Read before the click, because the click moves on to that company.
    const QString code = window->document().rowData(1).key;
    clickCell(window, 0, 1);
    EXPECT_EQ(desk.selected.code, code);
}

} // namespace
