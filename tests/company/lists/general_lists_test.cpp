/*
 * Checks the general screens of a single company: addresses, management, auditors, ratings,
 * mergers, collaborators and website. Tests open a screen by company number and name, then use the
 * bottom panel; some choices act at once, others wait for go. Money tests read a rupee figure
 * first, switch the window with changeMoney and compare with the rate they expect to apply. The
 * website screen differs in that it gives no window but hands an address to the browser.
 */
#include "reports/window_money.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"

namespace {

class GeneralLists : public ScreenTest
{
protected:
    GridWindow* open(int company, const QString& screen, const QVariantMap& options = {})
    {
        // The qualification is needed: this open hides the one of ScreenTest, so a bare call with
        // a request wouldn't compile.
        return ScreenTest::open(requestFor(company, "GENERAL", screen, options));
    }
};

TEST_F(GeneralLists, AddressesAreNumberedBlocks)
{
    GridWindow* window = open(6, "LOCATIONS");
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->windowTitle().endsWith("Company 6 - Registered Office"));
    choose(window, "cmbLocations", "Plant");
    EXPECT_TRUE(window->windowTitle().endsWith("Company 6 - Plant"));
    EXPECT_EQ(window->identity().coName, "Company 6");

    GridDocument& grid = window->document();
    // Draws the grid as one character per row: the number where an address starts, a dot for a
    // further line, a space for an empty row. "1... 2..." is thus two addresses of four lines with
    // a gap between them.
    const auto numbers = [&grid] {
        QString text;
        for (int row = 1; row < grid.rowCount(); ++row)
            text += grid.isEmpty(0, row) ? (grid.isEmpty(1, row) ? " " : ".") : grid.text(0, row);
        return text;
    };
    EXPECT_EQ(numbers(), "1... 2... 3... 4...");
    window->ProfGrid1->sort(0, true);
    // Spaces are removed because the place of the empty rows after sorting doesn't matter, only
    // that three lines still follow each number.
    EXPECT_EQ(numbers().remove(' '), "4...3...2...1...") << "an address stays whole";
}

TEST_F(GeneralLists, AddressesThatLackSomething)
{
    const GridWindow* plant = open(53, "LOCATIONS", {{"address", "Plant"}, {"addressCode", "PLN"}});
    ASSERT_TRUE(plant);
    const TRecordSet stored =
        database().select("SELECT A.ADD2, A.CITY, R.LEVEL2, A.TEL1 FROM COMAD A JOIN REGION R ON "
                          "R.CODE2 = A.ST_CODE WHERE A.CO_CODE = 53 AND A.TYPE = 'PLN'");
    // Parts that are not stored leave no empty line behind: the number is followed by just these
    // four lines.
    EXPECT_EQ(plant->ProfGrid1->document().dump(),
              "Sr.No\tAddress\n1\t" + stored.FieldAsString(0) + "\n\t" + stored.FieldAsString(1) + "\n\t" +
                  stored.FieldAsString(2) + "\n\tTel : " + stored.FieldAsString(3) + "\n");

    GridWindow* withoutOffice = open(47, "LOCATIONS");
    ASSERT_TRUE(withoutOffice);
    // With no registered office to show, nothing is preselected, but the other addresses can still
    // be chosen.
    EXPECT_EQ(withoutOffice->pnlBottom->get<ListCombo>("cmbLocations")->currentIndex(), -1);
    choose(withoutOffice, "cmbLocations", "Head Office");
    EXPECT_GT(withoutOffice->document().rowCount(), 3);
}

TEST_F(GeneralLists, BoardsOfSeveralYearsSideBySide)
{
    GridWindow* window = open(6, "TOP MANAGEMENT");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->document().colCount(), 3);
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList({"scbcombo3", "BtnGo"}));
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    // Switched before the years are chosen, so the columns loaded later must come up in dollars
    // too.
    changeMoney(*window, dollars);

    choose(window, "scbcombo3", "Range");
    choose(window, "scbCombo1", "2024");
    choose(window, "scbCombo2", "2025");
    go(window);
    const GridDocument& grid = window->document();
    ASSERT_EQ(grid.colCount(), 6);
    // Each year takes three columns, so 2024 starts at column 0 and 2025 at column 3.
    EXPECT_EQ(grid.text(0, 0) + grid.text(3, 0), "20242025");
    const QString chairman = grid.text(0, 2);
    const Value paid = database().selectValue(
        "SELECT DIR_REM FROM BOARDNEW WHERE CO_CODE = 6 AND \"YEAR\" = 2025 AND DIR_NAME = ?", {chairman});
    // Column 5 is the pay of 2025. It is converted at rateFor(0), not at a rate looked up for that
    // year.
    EXPECT_NEAR(*grid.number(5, 2), paid.toDouble() / *dollars.rateFor(0), 0.005);
    EXPECT_EQ(grid.text(5, grid.findRow(u"Nominee Director", 4)), "Nil");

    const QString shown = grid.dump();
    choose(window, "scbCombo1", "2026");
    go(window);
    EXPECT_EQ(messages.texts(), QStringList("FromYear should less than ToYear"));
    // A range from 2026 to 2025 is refused before anything is loaded, so the old grid stays.
    EXPECT_EQ(window->document().dump(), shown);
}

TEST_F(GeneralLists, AuditorsOfOnePeriodOrAll)
{
    // Has to be set before the window opens, as the periods are expected oldest first below.
    g_FinSortOrder = "Asc";
    GridWindow* window = open(6, "AUDITORS");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->document().text(0, 1), "202603");
    choose(window, "CmbBase", "ALL");
    const GridDocument& grid = window->document();
    const int last = grid.rowCount() - 1;
    // The first and last periods are joined to check both ends at once: 201903, then 202603.
    EXPECT_EQ(grid.text(0, 1) + grid.text(0, last), "201903202603");
    EXPECT_NE(grid.text(1, grid.findRow(u"Statutory Auditor", 2)), grid.text(1, last)) << "they changed";
}

// Each sum at the rate of its own date.
TEST_F(GeneralLists, RatingsAndMergersInDollars)
{
    GridWindow* ratings = open(6, "CREDIT RATING");
    GridWindow* mergers = open(6, "MERGERS & ACQUISITIONS");
    ASSERT_TRUE(ratings && mergers);
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    // Both rupee amounts must be read before changeMoney, which rewrites the cells in place.
    const double amount = *ratings->document().number(3, 3), price = *mergers->document().number(3, 2);
    // Column 1 holds the period of the rating, in the form that rateFor takes.
    const int rated = ratings->document().text(1, 3).toInt(); // hidden
    changeMoney(*ratings, dollars);
    changeMoney(*mergers, dollars);
    EXPECT_NEAR(*ratings->document().number(3, 3), amount / *dollars.rateFor(rated), 0.005);
    EXPECT_EQ(mergers->document().text(0, 2), "04/10/2018");
    // The date 04/10/2018 becomes the period 201810.
    EXPECT_NEAR(*mergers->document().number(3, 2), price / *dollars.rateFor(201810), 0.005);
    EXPECT_EQ(mergers->document().text(3, 0), "Issue Price (US$)");
    // A share ratio is not money and must come through unchanged.
    EXPECT_EQ(mergers->document().text(1, 2), "1:4");
}

TEST_F(GeneralLists, CollaboratorsHoldSharesOrHelp)
{
    GridWindow* window = open(6, "COLLABORATORS");
    ASSERT_TRUE(window);
    // Holders of shares come first, the larger holding on top. The others leave the third column
    // blank and tell their help in the fourth; empty cells at the end of a row are not dumped.
    EXPECT_EQ(window->document().dump().section('\n', 1),
              "Rheinau Schaltanlagen GmbH\tGermany\t0.80\n"
              "Elbtal Isolatoren AG\tGermany\t0.30\n"
              "Sagami Denki Co Ltd\tJapan\t\tGas-insulated switchgear up to 400 kV\n"
              "Halden Kraftteknik AB\tSweden\t\tWindings for large transformers\n"
              "Officine Valdarno SpA\tItaly\t\tTechnical\n");
    click(window, "Sagami Denki Co Ltd");
    // The click leads to the collaborator's country, not to a company.
    EXPECT_EQ(desk.selected.module + desk.selected.name, "COUNTRYJapan");
}

TEST_F(GeneralLists, WebsitesOpenInTheBrowser)
{
    // Must exist before the screen is opened, since it collects the addresses that would go to the
    // browser.
    const OpenedUrls opened;
    EXPECT_FALSE(open(6, "WEBSITE"));
    EXPECT_EQ(opened.urls(), QStringList("http://www.indravantaelectricals.example"));
    // Two spaces, not an empty text: a blank entry must count as no website.
    database().execute("UPDATE COMPDATA SET INTERNET = '  ' WHERE CO_CODE = 17");
    EXPECT_FALSE(open(17, "WEBSITE"));
    EXPECT_EQ(messages.texts(), QStringList("No Website Available"));
}

} // namespace
