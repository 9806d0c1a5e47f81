#include "finance/groups/group_fixture.h"

namespace {

using GroupRatios = GroupScreens;

TEST_F(GroupRatios, OfTheWholeGroupAreStoredThoseOfACompanyStandBesideOthers)
{
    g_Connection->execute("UPDATE INDKEYFINRATIOS SET NOR = 7, DTE = 1.255, OPM = NULL WHERE IND_CODE = "
                          "'00000142' AND YRC = '2025'");
    g_Connection->execute("UPDATE KEYFINRATIOS SET DTE = 0.5 WHERE CO_CODE = 71 AND YRC = 202503");
    TFrmBsPL* window = openGroup("INDUSTRY", "6-00000142", "KEY RATIOS");
    EXPECT_EQ(headings(window), QStringList({"Latest", "2026", "2025", "2024", "2023", "2022"}));
    EXPECT_EQ(cell(window, "No Of Companies", "2025"), "7");
    EXPECT_EQ(cell(window, "Debt to Equity", "2025"), "1.26");
    EXPECT_EQ(cell(window, "Operating Profit Margin (%)", "2025"), "-");

    clickCell(window, columnOf(window, "2025"), 0);
    EXPECT_EQ(headings(window),
              QStringList({"Samudraketu Instruments Ltd", "Vishvakarya Heavy Engineering Ltd"}));
    EXPECT_EQ(cell(window, "Debt to Equity", "Vishvakarya Heavy Engineering Ltd"), "0.50");
    choose(window, "CmbBase", "Latest"); // also of one without accounts since 2020
    go(window);
    EXPECT_EQ(window->document().text(1, 1), "202003");
}

TEST_F(GroupRatios, PeersAreOnlyCompared)
{
    TFrmBsPL* window = openGroup("PEERSET", "Dealer's Choice", "KEY RATIOS");
    ASSERT_TRUE(window);
    EXPECT_EQ(headings(window),
              QStringList({"Samudraketu Instruments Ltd", "Vishvakarya Heavy Engineering Ltd"}));
}

TEST_F(GroupRatios, ACompanyStandsBesideItsIndustryAndHouse)
{
    for (const char* screen : {"BALANCE SHEET", "PROFIT AND LOSS"}) {
        TFrmBsPL* beside = open(6, QString(screen) + " AGG.");
        TFrmBsPL* own = open(6, screen);
        TFrmBsPL* industry = openGroup("INDUSTRY", "6-00000141", screen);
        TFrmBsPL* house = openGroup("HOUSE", "4-INDAA", screen);
        const GridDocument& grid = beside->document();
        EXPECT_EQ(
            headings(beside),
            QStringList({"Company", "Electrical Equipment - Transformers & Switchgear", "Indravanta Group"}));
        int figures = 0;
        for (int row = 2; row < grid.rowCount(); ++row) {
            const QString caption = grid.text(0, row).trimmed();
            if (!grid.isFigure(1, row))
                continue;
            ++figures;
            EXPECT_EQ(grid.text(1, row), own->document().text(1, own->document().findRow(caption, 0)))
                << caption.toStdString();
            EXPECT_EQ(grid.text(2, row), cell(industry, caption, "Latest")) << caption.toStdString();
            EXPECT_EQ(grid.text(3, row), cell(house, caption, "Latest")) << caption.toStdString();
        }
        EXPECT_GT(figures, 20);
        for (TFrmBsPL* window : {beside, own, industry, house})
            delete window;
    }
}

} // namespace
