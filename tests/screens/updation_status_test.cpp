#include "platform/grid/prof_grid.h"
#include "support/screen_test.h"
#include "workspace/frm_updstats.h"

using UpdationStatus = ScreenTest;

TEST_F(UpdationStatus, OpensTheLatestOfEachKindForACompany)
{
    TFrmUpdstats window(desk, nullptr);
    auto* kinds = window.findChild<TProfGrid*>("GrdStatus");
    auto* companies = window.findChild<TProfGrid*>("GrdCompanies");
    const std::tuple<QString, QString, QString> expected[] = {
        {"Accounts", "SELECT COUNT(*) FROM AG WHERE YRC = (SELECT MAX(YRC) FROM AG)", "BALANCE SHEET"},
        {"Results", "SELECT COUNT(*) FROM QUARTERLY WHERE YRC = 202609", "REPORTED"},
        {"Share prices",
         "SELECT COUNT(*) FROM DLYPRICEBSE JOIN NEWCOMPDATA USING (CO_CODE) WHERE \"DATE\" = '2026-12-30'",
         "SHARE PRICE DATA"}};
    kinds->sort(1, true);
    for (const auto& [kind, count, screen] : expected) {
        const int row = kinds->document().findRow(kind, 1);
        emit kinds->cellActivated(1, row);
        const int all = companies->document().rowCount() - 1;
        EXPECT_EQ(all, database().selectValue(count).toInteger()) << kind.toStdString();
        EXPECT_EQ(kinds->document().number(3, row), all);
        emit companies->cellActivated(1, all);
        ASSERT_TRUE(desk.activeWindow());
        EXPECT_EQ(desk.activeWindow()->identity().hChild, screen);
        EXPECT_EQ(desk.activeWindow()->identity().coName, companies->document().text(1, all));
    }
}
