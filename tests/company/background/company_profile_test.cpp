/*
 * Opens the background screen of a company and follows the cells that lead elsewhere. click finds
 * a cell by its text and emits the grid's own signal, after which the test looks at the addresses
 * opened or at the desk's selection. The second test compares a company listed on many exchanges
 * with an unlisted one.
 */
#include "company/background/frm_background_old.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"

namespace {

class CompanyProfile : public ScreenTest
{
protected:
    TfrmBackgroundOld* openProfile(int company)
    {
        return open<TfrmBackgroundOld>(requestFor(company, "GENERAL", "BACKGROUND"));
    }
    static void click(TProfGrid* grid, int column, const QString& text)
    {
        const int row = grid->document().findRow(text, column);
        ASSERT_GE(row, 0) << text.toStdString();
        // The signal is sent directly, without a mouse, so what is tested is the window's answer
        // to it.
        emit grid->cellActivated(column, row);
    }
};

TEST_F(CompanyProfile, LeadsToAddressesAndGroups)
{
    // Has to exist before the first click, as it collects the addresses that are opened from then
    // on.
    const OpenedUrls opened;
    const TfrmBackgroundOld* window = openProfile(6);
    ASSERT_TRUE(window);
    click(window->GrdBackData, 0, "investors@indravantaelectricals.example");
    click(window->GrdBackData, 0, "www.indravantaelectricals.example");
    EXPECT_EQ(opened.urls(), QStringList({"mailto:investors@indravantaelectricals.example",
                                          "http://www.indravantaelectricals.example"}));
    // The sector comes before the group: once the group is selected, an empty selection could no
    // longer show that the sector did nothing.
    click(window->GrdBackData, 1, ": Capital Goods");
    EXPECT_EQ(desk.selected.code, "") << "sectors lead nowhere";
    click(window->GrdBackData, 1, ": Indravanta Group");
    EXPECT_EQ(desk.selected.module + desk.selected.code, "HOUSE4-INDAA");
    EXPECT_TRUE(window->grdStockData->document().findRow(u": INDRAELEC", 1) > 0);
}

TEST_F(CompanyProfile, FromEightListingsToNone)
{
    const TfrmBackgroundOld* many = openProfile(71);
    ASSERT_TRUE(many);
    EXPECT_EQ(many->grdListings->document().text(0, 2), "National Stock Exchange");
    EXPECT_EQ(many->grdRegistrar->document().colCount(), 4);

    const TfrmBackgroundOld* unlisted = openProfile(35);
    ASSERT_TRUE(unlisted);
    EXPECT_TRUE(unlisted->caption().endsWith("Subsidairy of Indravanta Electricals Limited"));
    // Without listings the grid keeps its heading and one row with a dash instead of staying
    // empty.
    EXPECT_EQ(unlisted->grdListings->document().dump(), "Listing\n - \n");
    EXPECT_FALSE(unlisted->grdRegistrar->isVisible());
}

} // namespace
