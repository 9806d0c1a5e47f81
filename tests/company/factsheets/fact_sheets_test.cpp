/*
 * Opens fact sheets for industries, houses, places, indices, bankers, countries and peer sets and
 * checks them against sums that the database makes from the same tables. sheet() puts an entry
 * into the desk's selection and sends the request, figure() reads a cell by row name and field,
 * and value() formats a query's result to two decimals, so figures are compared as text. A click
 * may bring another window to the front, which is why front() is asked anew after it. Tests that
 * alter data open a Transaction first.
 */
#include "company/factsheets/fact_sheet_fixture.h"

#include "platform/grid/grid_fit.h"
#include "platform/grid/grid_selection.h"
#include "platform/grid/prof_grid.h"
#include "reports/tools/cell_chart.h"
#include "reports/tools/column_names.h"
#include "reports/tools/grid_statistics.h"
#include "reports/window_money.h"
#include "support/fakes.h"

namespace {

TEST_F(FactSheets, LeadFromAllIndustriesToACompanyAndBack)
{
    ASSERT_TRUE(sheet("INDUSTRY|1-999999|Fact Sheet - All Industries"));
    EXPECT_EQ(front()->caption(), "INDUSTRY >>  FACT SHEET >> Summary");
    // Each name is a level deeper, and the click goes to whichever window the one before has left
    // in front.
    for (const char* part : {"Chemicals", "Chemical Products", "Speciality Chemicals", "Colours & Coatings",
                             "Paints / Varnishes"})
        click(front(), part);
    EXPECT_EQ(front()->caption(), "INDUSTRY >>  FACT SHEET >> Chemicals >> Chemical Products >> Speciality "
                                  "Chemicals >> Colours & Coatings >> Paints / Varnishes [No. of Cos: 1]");
    EXPECT_EQ(front()->origin().entry.code, "6-00000125") << "its balance sheet opens next";

    GridWindow* companies = front();
    const int last = companies->document().rowCount() - 1;
    // Neither the sort row nor a figure leads anywhere; the name in column 0 does. The two idle
    // clicks come first, as the third changes the selection.
    clickCell(companies, 0, companies->document().fixedRows() - 1); // the sort row
    clickCell(companies, 2, last);
    EXPECT_EQ(front(), companies);
    clickCell(companies, 0, last);
    EXPECT_EQ(desk.selected.module + desk.selected.name, "COMPANYGirimandal Paints Ltd");
    EXPECT_EQ(desk.listCodes, QStringList(desk.selected.code));

    // The levels above stand in the sheet too, and a click on one leads back up, here from the 6th
    // level to the 3rd.
    click(companies, "Chemical Products");
    EXPECT_EQ(front()->origin().entry.code, "3-6-3");
    EXPECT_GE(front()->document().findRow(u"Speciality Chemicals", 0), 0);
    click(front(), "All Companies");
    EXPECT_EQ(front()->caption(), "INDUSTRY >>  FACT SHEET >> Summary");
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST_F(FactSheets, AreThoseOfWhateverTheCompanyListStandsOn)
{
    const struct
    {
        const char* entry;
        const char* node;
        const char* answer; // the kind of the sheet, or the message
    } cases[] = {
        {"COMPANY|6", "ACTUAL", "INDUSTRY"},
        {"HOUSE|List007", "ACTUAL", "This screen is not available"},
        {"COMPANY|6", "BALANCE SHEET", "This screen is not available for a company"},
        {"INDUSTRY|1-999999", "PROFIT & LOSS", "PROFIT & LOSS factsheet is only for the 6th level"},
        {"ACTIVE SET|6", "ACTUAL", "Not applicable for Active Set"},
    };
    for (const auto& each : cases) {
        // New for each case, so that its texts are those of this request and not of the refusals
        // before.
        const FakeMessages own;
        const GridWindow* window = sheet(each.entry, each.node);
        EXPECT_EQ(window ? QStringList(window->identity().module) : own.texts(), QStringList(each.answer))
            << each.entry << " " << each.node;
    }
}

// Against sums made by the database. The P/E of a group is that of its sums.
TEST_F(FactSheets, AddUpTheCompaniesThatCount)
{
    // The companies are a condition on SCOREBOARD. Which ones count depends on the sheet: Metals &
    // Mining takes in companies without a book value in the summary of all industries but leaves
    // them out on its own sheet. There the row of all companies has no ratio either, hence the
    // false.
    const struct
    {
        const char* sheet;
        const char* row;
        const char* companies;
        bool hasRatio = true;
    } rows[] = {
        {"INDUSTRY|1-999999", "All Companies", "YRC > 0"},
        {"INDUSTRY|1-999999", "Metals & Mining",
         "YRC > 0 AND SNO IN (SELECT CO_CODE FROM INDCDATA WHERE NEW335 STARTING '0000011')"},
        {"INDUSTRY|2-2", "Metals & Mining",
         "YRC > 0 AND BV <> 0 AND SNO IN (SELECT CO_CODE FROM INDCDATA WHERE NEW335 STARTING '0000011')"},
        {"INDUSTRY|2-2", "All Companies", "YRC > 0", false},
        {"HOUSE|2-1", "Independent",
         "BV <> 0 AND SNO IN (SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'INDP')"},
        // One bank has registered offices in two of the districts.
        {"LOCATION|3-MH", "Pune",
         "SNO IN (SELECT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND CITY = 'Pune')"},
        {"LOCATION|3-MH", "Maharashtra",
         "SNO IN (SELECT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND ST_CODE = 'MH')"},
        {"INDICES|1-999999", "BSE - B2 GROUP",
         "SNO IN (SELECT CO_CODE FROM MASTER WHERE SC_GROUP IN ('B', 'B2'))"},
        {"INDICES|1-999999", "BSE_500", "SNO IN (SELECT CO_CODE FROM MASTER WHERE BSE_500 = 'Y')"},
        {"BANKER|1-999999", "First Deccan Bank",
         "SNO IN (SELECT CO_CODE FROM BANKERS WHERE BANK_CODE = 'B108')"},
        {"STOCK EXCHANGE|1-999999", "Calcutta Stock Exchange",
         "SNO IN (SELECT CO_CODE FROM LISTINGS WHERE ST_CODE = 5)"},
        {"COUNTRY|1-999999", "Germany",
         "SNO IN (SELECT CO_CODE FROM COLLABORATOR WHERE COLL_CTRY = 'C100' AND PERC_SH > 0)"},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(std::string(row.sheet) + " " + row.row);
        GridWindow* window = sheet(row.sheet);
        ASSERT_TRUE(window);
        const QString from = " FROM SCOREBOARD WHERE " + QString(row.companies);
        const int line = window->document().findRow(QString(row.row), 0);
        EXPECT_EQ(window->document().text(1, line).toInt(),
                  database().selectValue("SELECT COUNT(*)" + from).toInteger());
        // Zero on both sides would agree, and the sums after it would be empty on both sides as
        // well.
        EXPECT_NE(window->document().text(1, line), "0");
        EXPECT_EQ(figure(window, row.row, "RLFYSTO"), value("SELECT SUM(RLFYSTO)" + from));
        // Sums are divided, not ratios averaged: values of 100 and 300 with profits of 10 and 60
        // give 400 / 70 = 5.71, whereas the mean of 10 and 5 would be 7.50.
        EXPECT_EQ(figure(window, row.row, "APE"),
                  row.hasRatio ? value("SELECT SUM(MKTCAP) / SUM(NPHY)" + from) : "");
    }
}

TEST_F(FactSheets, CompaniesWithoutABookValueAreNotListed)
{
    EXPECT_FALSE(sheet("INDUSTRY|6-00000112")) << "its only company has none";
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    GridWindow* window = sheet("PEERSET|Watch List");
    ASSERT_TRUE(window);
    EXPECT_LT(window->document().findRow(u"Ranavriksha Castings Ltd", 0), 0);
    const GridDocument& grid = window->document();
    // The group's own count has to match the companies listed. The totals stand among the fixed
    // rows, so the rows below those are companies.
    EXPECT_EQ(grid.number(1, grid.findRow(u"Watch List", 0)), grid.rowCount() - grid.fixedRows());
    EXPECT_FALSE(sheet("PEERSET|1-999999"));
}

TEST_F(FactSheets, CommonPeerSetsHaveTheCompaniesThatAColleagueAdded)
{
    // Opened before the company is added, so a sheet that kept its first list would lack it below.
    // The row goes straight into the table, past the program, as it would from another user.
    ASSERT_TRUE(sheet("COMMON PEERSET|Exporters"));
    ASSERT_TRUE(sheet("COMMON PEERSET|Lenders"));
    database().execute(
        "INSERT INTO COMMONPEERSET (PS_NAME, CO_CODE, PS_TYPE) VALUES ('Exporters', '6', 'COM')");
    EXPECT_GE(sheet("COMMON PEERSET|Exporters")->document().findRow(u"Indravanta Electricals Ltd", 0), 0);
}

TEST_F(FactSheets, GroupsOfCompaniesHaveTheRatiosOfTheirKind)
{
    const QString members = " FROM SCOREBOARD WHERE BV <> 0 AND SNO IN (SELECT CO_CODE FROM %1)";
    // Kinds of sheet differ in two ways: the profit that the market value is divided by, NPHY or
    // NP, and the EPS from which a company counts. Houses and bankers ask for at least 1, the
    // industry for more than 0, and the place takes everyone.
    const struct
    {
        const char* sheet;
        const char* row;
        const char* companies;
        const char* profit;
        const char* counts;
    } rows[] = {
        {"HOUSE|4-INDP", "Independent", "MASTER WHERE HSE_CODE = 'INDP'", "NPHY", "EPS >= 1"},
        {"BANKER|B108|First Deccan Bank", "First Deccan Bank", "BANKERS WHERE BANK_CODE = 'B108'", "NP",
         "EPS >= 1"},
        {"INDUSTRY|6-00000202|6-Shipping", "Shipping", "INDCDATA WHERE NEW335 = '00000202'", "NP", "EPS > 0"},
        {"LOCATION|4-0121", "Visakhapatnam", "COMAD WHERE \"TYPE\" = 'RGO' AND CITY = 'Visakhapatnam'",
         "NPHY", "SNO > 0"},
    };
    const Transaction undone(database()); // for the tests that follow
    // An EPS of .5 lies between the two bounds, so the house has to leave this company out, though
    // a limit of 0 would let it in.
    database().execute("UPDATE SCOREBOARD SET EPS = 0.5 WHERE SNO = (SELECT MAX(CO_CODE) FROM MASTER WHERE "
                       "HSE_CODE = 'INDP')");
    for (const auto& row : rows) {
        SCOPED_TRACE(row.sheet);
        GridWindow* window = sheet(row.sheet);
        ASSERT_TRUE(window);
        // NULLIF turns a sum of zero into null, which value() gives as an empty string: the cell
        // has to be empty then, too.
        EXPECT_EQ(figure(window, row.row, "APE"),
                  value("SELECT SUM(MKTCAP) / NULLIF(SUM(" + QString(row.profit) + "), 0)" +
                        members.arg(row.companies) + " AND " + row.counts));
    }
}

TEST_F(FactSheets, WithoutAMarketValueThereIsNoPriceForEarnings)
{
    const Transaction undone(database()); // for the tests that follow
    database().execute("UPDATE SCOREBOARD SET MKTCAP = NULL, APE = NULL, RLFYPE = NULL WHERE SNO = 17");
    GridWindow* window = sheet("HOUSE|4-INDP");
    ASSERT_TRUE(window);
    for (const auto& [field, shown] : {std::pair("EPS", true), {"APE", false}, {"RLFYPE", false}})
        EXPECT_EQ(figure(window, "D'Silva & Marlowe Chemicals Ltd", field) != "", shown) << field;
    // The profit has to leave the sum together with the missing market value. With 100 and nothing
    // over profits of 10 and 10 the ratio would come out as 5 instead of 10.
    EXPECT_EQ(figure(window, "Independent", "APE"),
              value("SELECT SUM(MKTCAP) / SUM(NPHY) FROM SCOREBOARD JOIN MASTER ON CO_CODE = SNO WHERE "
                    "HSE_CODE = 'INDP' AND BV <> 0 AND EPS >= 1 AND SNO <> 17"));
}

TEST_F(FactSheets, OfAnIndustryFollowTheCurrencyWithTheirTotals)
{
    GridWindow* window = sheet("INDUSTRY|6-00000153|6-Food Processing");
    ASSERT_TRUE(window);
    const QString rupees = window->document().dump();
    // Taken from the rupee figures now, to be compared after the currency has changed.
    const double share = figure(window, "Oberhaus Rasayan Foods Ltd", "NP").toDouble() /
                         figure(window, "Food Processing", "NP").toDouble() * 100;
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: US$ in Mn.)"));
    const GridDocument& grid = window->document();
    EXPECT_EQ(grid.text(0, 0) + ", " + grid.text(11, 1), "US$ in Mn., EPS US$");
    // The copy is fitted and the window's own grid left alone, so its width can be measured
    // against what the heading needs.
    GridDocument fitted = grid;
    fitColumn(fitted, 11, window->ProfGrid1->scheme().font);
    EXPECT_GE(grid.colWidth(11), fitted.colWidth(11)) << "the longer heading is seen whole";
    const int below = grid.fixedRows() - 1;
    addStatistics(window->document(), below);
    EXPECT_EQ(grid.text(11, below + 3), "-") << "earnings per share are not added up, whatever the currency";
    // Taken out again before the rows are added up; the loop below takes everything after the
    // fixed rows for a company.
    removeStatistics(window->document());
    // One of the companies reports to December, at another rate.
    double sum = 0;
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row)
        sum += grid.number(6, row).value_or(0);
    // The total is the sum of converted figures, not a converted sum. Profits of 840 each at rates
    // of 80 and 84 make 10.5 + 10 = 20.5, while 1680 at 80 would be 21. The tolerance covers the
    // rounding of the rows.
    EXPECT_NEAR(figure(window, "Food Processing", "NP").toDouble(), sum, 0.02);
    // A ratio has no currency. What follows the name in the old dump starts with a tab, so field
    // 18 is column 18 of the same row.
    EXPECT_EQ(figure(window, "Food Processing", "APE"),
              rupees.section("Food Processing", 1).section('\t', 18, 18));

    choose(window, "scbCombo2", "Market Share");
    go(window);
    EXPECT_EQ(grid.text(0, 0), "Market Share");
    EXPECT_EQ(figure(window, "Food Processing", "NP"), "100");
    // Changed while shares are on show: the percentage has to stay that of the rupee figures, and
    // going back to Actual has to find the money in the new view.
    changeMoney(*window, loadMoneyView(database(), "S17", "Cr."));
    EXPECT_EQ(figure(window, "Oberhaus Rasayan Foods Ltd", "NP"), QString::number(share, 'f', 1));
    choose(window, "scbCombo2", "Actual");
    go(window);
    // Back in rupees and crores, the sheet has to be the one it opened with, down to the last
    // cell, after two currencies and a round of shares.
    EXPECT_EQ(grid.dump(), rupees);
}

// Between the headings and the companies stand the totals of their groups.
TEST_F(FactSheets, ColumnsAreCalledByTheirHeadings)
{
    GridWindow* window = sheet("INDUSTRY|6-00000153|6-Food Processing");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    QStringList names;
    for (const NamedColumn& column : namedColumns(grid))
        names << column.name;
    EXPECT_EQ(names.value(0), "Name");
    // A heading that spans several columns is put before the column's own, joined by a comma. The
    // totals are fixed rows as well and must not get into the name.
    EXPECT_TRUE(names.contains("Latest Annual Accounts, Net Sales")) << names.join('|').toStdString();

    GridSelection selected;
    // Two columns from the 5th on, over the rows of the companies. The first becomes x and the
    // second y.
    selected.add({5, grid.fixedRows(), 2, grid.rowCount() - grid.fixedRows()});
    const Comparison comparison = compareColumns(grid, selected);
    EXPECT_EQ(comparison.xTitle + " / " + comparison.yTitle, grid.text(5, 1) + " / " + grid.text(6, 1));
}

TEST_F(FactSheets, SharesOfAllCompanies)
{
    GridWindow* window = sheet("HOUSE|1-999999");
    ASSERT_TRUE(window);
    // Read while the sheet shows actual figures; the choice of Market Share below replaces them in
    // the same grid.
    const QString ratio = figure(window, "Public Sector", "APE");
    const double all = figure(window, "All Companies", "MKTCAP").toDouble();
    const double part = figure(window, "Public Sector", "MKTCAP").toDouble();
    const double companies =
        window->document().number(1, window->document().findRow(u"Public Sector", 0)).value_or(0);
    choose(window, "scbCombo2", "Market Share");
    go(window);
    EXPECT_EQ(figure(window, "All Companies", "APE"), "");
    // Shares are made of amounts. A ratio stays as it is in the row of a group and is left empty
    // for all companies.
    EXPECT_EQ(figure(window, "Public Sector", "APE"), ratio);
    EXPECT_EQ(figure(window, "Public Sector", "MKTCAP"), QString::number(part / all * 100, 'f', 1));
    const double counted = window->document().number(1, 2).value_or(0);
    EXPECT_GT(counted, companies) << "the number of companies stays";
    // Just the total keeps its count; a group shows its part of it, 6 of 80 as 7.5.
    EXPECT_EQ(window->document().text(1, window->document().findRow(u"Public Sector", 0)),
              QString::number(companies / counted * 100, 'f', 1));
}

TEST_F(FactSheets, PartnersFromACountry)
{
    GridWindow* window = sheet("COUNTRY|C100|Germany");
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->caption().endsWith("Germany >> Fact Sheet  [No. of Cos: 2]"));
    EXPECT_EQ(window->document().rowCount() - window->document().fixedRows(), 3) << "one has two partners";
    // The company with two partners has two rows but counts once in the total, as it does in the
    // number of companies.
    EXPECT_EQ(figure(window, "Germany", "NP"), value("SELECT SUM(NP) FROM SCOREBOARD WHERE SNO IN (6, 23)"));
    choose(window->findChild<ListCombo*>("cmbFactsheet"), "Technical");
    EXPECT_EQ(front(), window);
    EXPECT_GE(window->document().findRow(u"Girimandal Paints Ltd", 0), 0);
    EXPECT_EQ(sheet("COUNTRY|C100|Germany")->document().text(2, 1), "Year End") << "as it was left";

    ASSERT_TRUE(sheet("COUNTRY|C101|Japan")) << "whose partners hold no shares";
    auto* views = front()->findChild<ListCombo*>("cmbFactsheet");
    choose(views, "Equity");
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    // A view without data is refused, and the list goes back to the one still on show.
    EXPECT_EQ(views->currentText(), "Technical");
    click(front(), "Indravanta Electricals Ltd");
    EXPECT_EQ(desk.selected.code, "6");
}

TEST_F(FactSheets, ListedCompaniesFromPricesAccountsAndResults)
{
    const Transaction undone(database()); // for the tests that follow
    // That is the 31st of October 2026. With a price as old as this the company no longer counts
    // as listed and drops out of the sheet.
    database().execute(
        "UPDATE LATESTEQC SET PRICEDATE = DATEADD(-61 DAY TO DATE '2026-12-31') WHERE CO_CODE = 17");
    database().execute("UPDATE QUARTERLY SET NPHYL = 0 WHERE CO_CODE = 23 AND YRC = 202606");
    GridWindow* window = sheet("COMPANY-LISTED|1-999999|Fact Sheet - All Listed Company");
    ASSERT_TRUE(window);
    EXPECT_LT(window->document().findRow(u"D'Silva & Marlowe Chemicals Ltd", 0), 0);
    // The queries run here, after the updates above, so they see the same data as the sheet. For
    // the latest year, YRC > 202509 takes the four quarters from 202512 to 202609. An empty cell,
    // a dash and 0.00 are different answers and are told apart.
    const struct
    {
        const char* row;
        const char* field;
        QString figure;
    } cells[] = {
        {"All Companies", "NP",
         value("SELECT SUM(A.NP) FROM AG A JOIN LATFIN L ON L.CO_CODE = A.CO_CODE AND L.LATEST = A.YRC")},
        {"Indravanta Electricals Ltd", "NPHY",
         value("SELECT NPHYL FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = 202609")},
        {"Indravanta Electricals Ltd", "RLFYSTO",
         value("SELECT SUM(STOHYL) FROM QUARTERLY WHERE CO_CODE = 6 AND YRC > 202509")},
        {"Oberhaus Rasayan Foods Ltd", "QTRGR", ""},
        {"Navakrama Digital Ltd", "QTRGR", "-"},
        {"Ranavriksha Castings Ltd", "RLFYSTO", "0.00"}, // a quarter is missing
        {"Jalavihari Shipping Ltd", "RLFYPE", "-"},      // it earns nothing
        {"Samudraketu Instruments Ltd", "CMPR", value("SELECT NSEPRICE FROM LATESTEQC WHERE CO_CODE = 77")},
    };
    // A missing row or column comes back from figure() as "no row" or "no column", so it can't
    // pass for an empty cell.
    for (const auto& cell : cells)
        EXPECT_EQ(figure(window, cell.row, cell.field), cell.figure) << cell.row << " " << cell.field;
}

} // namespace
