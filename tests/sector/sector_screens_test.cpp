/*
 * Checks the sector and commodity windows against figures that SQL reads from the same database. A
 * test opens a node by its path, finds cells by the name in their row, and follows clicks from
 * lists to fact sheets, users, sectors and companies. Windows and messages gather in the fixture's
 * desk and message list, so the order of clicks decides what is in front and which messages are
 * expected. The test that drops a table works on a session and desk of its own.
 */
#include "platform/page/page_view.h"
#include "platform/text/format_number.h"
#include "reports/windows/list_with_page.h"
#include "sector/reports/frm_is_rep.h"
#include "sector/sector_fixture.h"
#include "support/expected_log.h"

#include <QPushButton>

namespace {

class SectorLists : public SectorScreens
{
protected:
    // Window is the type the caller expects; a node without data gives null, as the balance sheet
    // of sector 90 does below.
    template <class Window = TISectorForm>
    Window* openNode(const QString& node,
                     const QString& currency = {}) // "SECTOR|SECTOR SHEET|MARKET CAP|2|Metals"
    {
        ScreenRequest request = requestFrom(node);
        // An hParent of REPORTSS is cut to REPORTS in dParent, while one such as SECTOR SHEET is
        // passed on unchanged.
        request.dParent = request.hParent.startsWith("REPORTS") ? "REPORTS" : request.hParent;
        request.dChild = request.hChild;
        request.currency = currency;
        // Only a request with a currency names a unit, so the plain one leaves it empty.
        request.unit = currency.isEmpty() ? "" : "Mn.";
        return open<Window>(request);
    }
    static QString cell(const GridWindow* window, const QString& name, int column, int nameColumn = 0)
    {
        // Rows are found by name, so a test doesn't depend on their order. The grid takes the
        // column first, then the row.
        const GridDocument& grid = window->ProfGrid1->document();
        return grid.text(column, grid.findRow(name, nameColumn));
    }
    static QString figure(const QString& sql)
    {
        // Two decimals, as in the windows, so that the texts can be compared directly.
        return formatNumber(database().selectValue(sql).toDouble(), u"0.00");
    }
};

} // namespace

TEST_F(SectorLists, AYearlyChangeIsThatOfTheTwoPricesInTheSeries)
{
    TISectorForm* prices = openNode("COMMODITY|FACT SHEET|ALL COMMODITIES PRICE|1-999999");
    ASSERT_TRUE(prices);
    EXPECT_EQ(prices->property("tabText"), "All Commodities\nPrice");
    const QString change = cell(prices, "Hot rolled coils, Mumbai", 8, 1);
    const GridDocument& list = prices->document();
    EXPECT_EQ(list.hint(1, list.findRow(u"Hot rolled coils, Mumbai", 1)),
              "Click here for \"Hot rolled coils, Mumbai\" Price");
    // Names stand in column 1 of this list, so the default column of follow doesn't fit.
    const TISectorForm* coils = follow(prices, "Hot rolled coils, Mumbai", 1);
    ASSERT_NE(coils, prices);
    EXPECT_EQ(coils->caption(), "  COMMODITY SHEET >> PRICE >> Steel >> Hot rolled coils, Mumbai");
    const double now = cell(coils, "Dec", 2, 1).toDouble(), before = cell(coils, "Dec", 3, 1).toDouble();
    // The December price of column 2 is set against that of column 3: 110 after 100 gives (1.1 -
    // 1) * 100 = 10.00.
    EXPECT_EQ(change, formatNumber((now / before - 1) * 100, u"0.00"));

    // Trade with one country.
    TISectorForm* exports = openNode("COMMODITY|FACT SHEET|ALL COMMODITIES EXPORTS COUNTRYWISE|1-999999");
    EXPECT_EQ(follow(exports, "Steel, exports", 1)->document().text(0, 0), "Steel, exports, Italy");
}

TEST_F(SectorLists, AFactSheetLeadsToUsersAndSectors)
{
    TISectorForm* matrix = openNode("COMMODITY|FACT SHEET|ALL COMMODITIES FACTSHEET|1-999999");
    EXPECT_EQ(cell(matrix, "Crude Oil", 5), "-");
    clickCell(matrix, 8, matrix->document().findRow(u"Cotton", 0));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found")) << "makers, but no view of them";
    TISectorForm* steel = follow(matrix, "Steel", 0);
    ASSERT_NE(steel, matrix);
    GridDocument& sheet = steel->document();
    EXPECT_EQ(cell(steel, "Metals & Mining", 1), "AU");
    EXPECT_EQ(sheet.hint(1, sheet.findRow(u"Metals & Mining", 0)),
              "Click here for \"Metals & Mining\" Annual Update");
    EXPECT_EQ(cell(steel, "Automobile", 1), "");
    EXPECT_EQ(cell(steel, "Hot rolled coils, Mumbai", 2), "Rs.");
    EXPECT_EQ(cell(steel, "Linked Sector Aggregate", 3), "Latest\nMCap\nRs.Cr");
    EXPECT_EQ(cell(steel, "Metals & Mining", 3), figure("SELECT TMCAP FROM SECTORMCAP WHERE SECTORCODE = 2"));

    // The count before the users are unfolded. The second click on Users folds them again and must
    // bring it back.
    const int rows = sheet.rowCount();
    click(steel, "Users");
    // The indent belongs to the cell's text, so the name isn't found without its five spaces.
    EXPECT_EQ(cell(steel, "     Indravanta Electricals Ltd", 3),
              figure("SELECT TMCAP FROM BDLYMCAP WHERE CO_CODE = 6"));
    EXPECT_EQ(cell(steel, "     Purvadisha Pumps Ltd", 3), "-"); // unlisted
    click(steel, "     Purvadisha Pumps Ltd");
    EXPECT_TRUE(desk.listNames.contains("Indravanta Electricals Ltd"));
    EXPECT_FALSE(desk.listNames.contains("Automobile")) << "a sector";
    // The click on a company may have put another window in front, and the sheet has to be there
    // again for the next click.
    desk.bringToFront(steel);
    click(steel, "Users");
    EXPECT_EQ(sheet.rowCount(), rows);

    steel->Grd->sort(3, false); // within each section
    // A sort over the whole sheet would carry rows away from their headings, so the row just below
    // the heading is the one to look at.
    EXPECT_EQ(sheet.text(0, sheet.findRow(u"Linked Sector Aggregate", 0) + 1), "Capital Goods");

    const TISectorForm* sector = follow(steel, "Metals & Mining", 0);
    const GridDocument& companies = sector->Grd->document();
    EXPECT_EQ(companies.text(0, companies.fixedRows()), "Metals & Mining");
    // Row 2 is the sector's own total, and its companies follow from row 3, the larger market
    // value first.
    EXPECT_GT(companies.number(1, 3), companies.number(1, 4));
    EXPECT_EQ(companies.text(1, 2), figure("SELECT SUM(TMCAP) FROM BDLYMCAP WHERE SECTORCODE = 2"));
    click(const_cast<TISectorForm*>(sector), companies.text(0, 4));
    EXPECT_EQ(desk.selected.name, companies.text(0, 4));

    // Nothing is made of crude oil, and nobody sells it abroad.
    const GridDocument& crude = openSheet("CRU", "COMMODITY FACTSHEET")->document();
    // The notice takes the place of the section's first row, just below its title.
    for (const QString title : {"Exports", "Producers"})
        EXPECT_EQ(crude.text(0, crude.findRow(title, 0) + 1), "No Data Found") << title.toStdString();
}

// Takes a table away: on a database of its own.
TEST(CommodityWithoutPriceIndex, ShowsWhatElseThereIs)
{
    // Locals are destroyed in reverse order, so the desk and its windows go before the session
    // they read from.
    TestSession session;
    RoutingDesk desk;
    // Set up before the sheet is opened, because reading the dropped table is expected to fail and
    // be logged under its name.
    const ExpectedLog refused("WPIVAR");
    session->execute("DROP TABLE WPIVAR");
    ScreenRequest request = requestFrom(
        "COMMODITY|COMMODITY SHEET|COMMODITY FACTSHEET|STL|Steel|COMMODITY SHEET|COMMODITY FACTSHEET");
    request.package = "8";
    auto* steel = dynamic_cast<TISectorForm*>(desk.open(request).window());
    ASSERT_TRUE(steel);
    const GridDocument& sheet = steel->document();
    const int production = sheet.findRow(u"Production", 0);
    // The notice stands where the index would be, two rows above the Production title with one row
    // between.
    EXPECT_TRUE(sheet.text(0, production - 2).startsWith("Price Index could not be read"))
        << sheet.text(0, production - 2).toStdString();
    // A failed section must not stop the ones after it from being read.
    EXPECT_GE(sheet.findRow(u"Users", 0), 0);
}

TEST_F(SectorLists, StatementsAddUpTheCompaniesWithAMarketValue)
{
    // The join leaves out companies of the sector without a row in BDLYMCAP. The %1 takes the
    // conversion, or nothing.
    const QString sales = "SELECT SUM(A.STO) %1 FROM AG A JOIN BDLYMCAP B ON B.CO_CODE = A.CO_CODE "
                          "WHERE B.SECTORCODE = 2 AND A.\"YEAR\" = 2025";
    // A crore is ten million, so 50 crore at a rate of 80 gives 50 * 10 / 80 = 6.25 million. The
    // subquery must find a single rate in that month.
    const QString inDollars = "* 10 / (SELECT CURR_RATE FROM CURRENCYRATES WHERE CURR_CODE = 'S1' AND "
                              "CURR_DATE BETWEEN '2025-03-01' AND '2025-03-31')"; // millions
    const QString node = "SECTOR|SECTOR SHEET|P & L|2|Metals & Mining";
    const TISectorForm* metals = openNode(node);
    EXPECT_EQ(cell(metals, "      Gross Sales", 3), figure(sales.arg("")));
    // The lines of a statement have a meaning by their order, so sorting isn't offered.
    EXPECT_TRUE(metals->unavailableCommands(metals->Grd).contains("SortAscending1"));
    EXPECT_EQ(cell(openNode(node, "S1"), "      Gross Sales", 3), figure(sales.arg(inDollars)));

    EXPECT_EQ(openNode("SECTOR|SECTOR SHEET|BALANCE SHEET|90|Railways"), nullptr);
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(SectorLists, AnnualUpdatesAreReadToTheirEnd)
{
    // A lone < followed by a space has to stay a character, while the tags around one word are
    // read as markup. Taken for a tag, it would swallow the rest of the sentence.
    database().execute("UPDATE ANNUALUPDATE SET ARTTEXT = 'Growth < 5%, while <b>demand</b> holds'");
    const auto* update = openNode<TIsRepForm>("SECTOR|REPORTSS|ANNUAL UPDATE|2|Metals & Mining");
    ASSERT_TRUE(update);
    EXPECT_EQ(update->texts->WebBrowser1->pageText().trimmed(), "Growth < 5%, while demand holds");
}

TEST_F(SectorLists, ReportsAreReadOneByOne)
{
    database().execute("DELETE FROM NEWSTEXT2602 WHERE MOD(SR_NO, 2) = 0"); // some are no more than a caption
    auto* outlook = openNode<TIsRepForm>("SECTOR|REPORTSS|SECTOR OUTLOOK|2|Metals & Mining");
    ASSERT_TRUE(outlook);
    const GridDocument& captions = outlook->GrdCaptions->document();
    // Row 0 holds the headings, so the first report is row 1, and the caption is looked for even
    // where the text was deleted.
    const auto isShown = [&](int row) { return outlook->texts->shownText().contains(captions.text(1, row)); };
    EXPECT_EQ(captions.text(0, 1), "202612");
    EXPECT_TRUE(isShown(1));
    // Each button with the row shown after it. Previous stays on the first report and Next stays
    // on the last.
    const std::pair<const char*, int> steps[] = {{"bbtnGOPrevious", 1},
                                                 {"bbtnGONext", 2},
                                                 {"bbtnGOLast", captions.rowCount() - 1},
                                                 {"bbtnGONext", captions.rowCount() - 1},
                                                 {"bbtnGOFirst", 1}};
    for (const auto& [button, row] : steps) {
        press<QPushButton>(outlook, button);
        EXPECT_TRUE(isShown(row)) << button;
        EXPECT_EQ(outlook->findChild<QLabel*>("lblCurrNewsVal")->text(), QString::number(row)) << button;
    }
    bool allowed = true;
    emit outlook->GrdCaptions->selectCell(1, 3, allowed); // a click
    EXPECT_TRUE(isShown(3));
    EXPECT_EQ(outlook->findChild<QLabel*>("lblCurrNewsVal")->text(), "3");
    auto* none = openNode<TIsRepForm>("SECTOR|REPORTSS|SECTOR OUTLOOK|90|Railways");
    // Here a lack of data still opens a window and says so in its text, without the message that a
    // statement gives.
    EXPECT_TRUE(none->texts->shownText().contains("No Sector Outlook Found"));
    EXPECT_TRUE(messages.texts().isEmpty());
}
