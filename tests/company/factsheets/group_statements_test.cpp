/*
 * Checks the sheets that set the companies of an industry, a peer set or a place under one
 * Composite row. A test opens a sheet by a group string and a statement name, changes the controls
 * of the bottom panel with choose, and calls go before it reads the new figures. Expected totals
 * come from SQL on the underlying tables, while fixed numbers stand where a rule of sign, rounding
 * or scaling is at stake.
 */
#include "company/factsheets/fact_sheet_fixture.h"

#include "reports/window_money.h"

namespace {

class GroupStatements : public FactSheets
{
protected:
    // If the control is not a ListCombo, the loop doesn't run and the result is an empty list, so
    // the caller's comparison fails instead of the test crashing.
    static QStringList choices(GridWindow* window, const QString& list)
    {
        auto* combo = qobject_cast<ListCombo*>(window->pnlBottom->control(list));
        QStringList texts;
        for (int i = 0; combo && i < combo->count(); ++i)
            texts << combo->itemText(i);
        return texts;
    }
};

TEST_F(GroupStatements, AddUpTheLatestBooksOfEachCompany)
{
    const struct
    {
        const char* group;
        const char* statement;
        const char* table;
        const char* field;
        const char* companies;
    } cases[] = {
        // One has had no accounts since 2020.
        {"INDUSTRY|6-00000142|6-Engineering - Heavy", "PROFIT & LOSS", "AG", "NP", "71, 77, 89"},
        {"PEERSET|Dealer's Choice", "BALANCE SHEET", "AG", "SHARECAP", "71, 77"},
        // Deposits, which other layouts don't have.
        {"INDUSTRY|6-00000231|6-Banks", "BALANCE SHEET", "AG", "TOTOLOAN",
         "SELECT CO_CODE FROM INDCDATA WHERE NEW335 = '00000231'"},
        {"LOCATION|3-MH|3-Maharashtra", "FINANCIAL OVERVIEW", "FINVIEW", "PAT",
         "SELECT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND ST_CODE = 'MH'"},
    };
    for (const auto& shown : cases) {
        SCOPED_TRACE(shown.group);
        GridWindow* window = sheet(shown.group, shown.statement);
        ASSERT_TRUE(window);
        // MAX is taken per company, so one sum can mix years: a company whose accounts ended in
        // 2020 adds that year's figure to the newer ones of the others.
        const QString latest = QString(" FROM %1 T WHERE CO_CODE IN (%2) AND YRC = (SELECT MAX(YRC) FROM %1 "
                                       "WHERE CO_CODE = T.CO_CODE)")
                                   .arg(shown.table, shown.companies);
        EXPECT_EQ(figure(window, "Composite", shown.field),
                  value("SELECT SUM(" + QString(shown.field) + ")" + latest));
        // Counted over the same rows as the sum, so the caption and the Composite must speak of
        // the same companies.
        EXPECT_TRUE(window->caption().endsWith(
            " >> no. of cos.: " + database().selectValue("SELECT COUNT(*)" + latest).toString()));
    }
}

TEST_F(GroupStatements, OfAYearAsReportedOrForTwelveMonths)
{
    GridWindow* window = sheet("INDUSTRY|6-00000153|6-Food Processing", "PROFIT & LOSS");
    ASSERT_TRUE(window);
    EXPECT_EQ(choices(window, "CmbBase"), QStringList({"Latest", "2022", "2023", "2024", "2025", "2026"}));
    choose(window, "CmbBase", "2022");
    go(window);
    // It has two sets of accounts for 2022; the later one is for nine months.
    const QString company =
        database().selectValue("SELECT CO_NAME FROM MASTER WHERE CO_CODE = 83").toString();
    // Cells are addressed by column first, then row. Column 1 tells which set of accounts was
    // taken, here the one that ends in 202212.
    const int row = window->document().findRow(company, 0);
    EXPECT_EQ(window->document().text(1, row), "202212");
    EXPECT_EQ(figure(window, company, "NP"), "40.36");
    choose(window, "CmbAnnual", "Annualised");
    go(window);
    // Nine months scaled to twelve: 40.36 / 9 * 12 = 53.81.
    EXPECT_EQ(figure(window, company, "NP"), "53.81");
    // Company 83 has both 202203 and 202212 under the year 2022. The earlier set has to be left
    // out here, or the company would be added twice.
    EXPECT_EQ(figure(window, "Composite", "NP"),
              value("SELECT SUM(NP / NOM * 12) FROM AG WHERE \"YEAR\" = 2022 AND CO_CODE IN (SELECT CO_CODE "
                    "FROM INDCDATA WHERE NEW335 = '00000153') AND NOT (CO_CODE = 83 AND YRC = 202203)"));
}

TEST_F(GroupStatements, AFigureOverTheYears)
{
    GridWindow* window = sheet("INDUSTRY|6-00000142|6-Engineering - Heavy", "PROFIT & LOSS");
    ASSERT_TRUE(window);
    const char* const company = "Samudraketu Instruments Ltd"; // lost money in 2025
    const QString withoutBooks =
        database().selectValue("SELECT CO_NAME FROM MASTER WHERE CO_CODE = 89").toString();
    choose(window, "scbCombo1", "Time Series");
    choose(window, "scbcombo3", "Net Profit");
    go(window);
    EXPECT_EQ(figure(window, company, "2025"), "-27.48");
    // A year without accounts stays blank, so that it can't be taken for a profit of zero.
    EXPECT_EQ(figure(window, withoutBooks, "2025"), "");
    EXPECT_EQ(figure(window, "Composite", "2025"),
              value("SELECT SUM(NP) FROM AG WHERE \"YEAR\" = 2025 AND CO_CODE IN (71, 77, 89)"));

    choose(window, "scbCombo2", "Simple GI");
    choose(window, "scbCombo4", "2025");
    go(window);
    EXPECT_EQ(figure(window, "Composite", "2025"), "100.00");
    // The index divides by the size of the base figure and keeps the sign: -27.48 / 27.48 * 100 =
    // -100.00. Dividing by the signed base would show the loss as 100 and a later profit as
    // negative.
    EXPECT_EQ(figure(window, company, "2025"), "-100.00");
    EXPECT_EQ(figure(window, company, "2026"), "118.16");
    // There is no 2025 figure to divide by, so 2026 can't be indexed.
    EXPECT_EQ(figure(window, withoutBooks, "2026"), "UD");

    choose(window, "scbCombo2", "Market Share");
    go(window);
    EXPECT_EQ(figure(window, "Composite", "2025"), "100");
    // A loss has no share in the total, so a dash takes the place of a negative percentage.
    EXPECT_EQ(figure(window, company, "2025"), "- ");
    choose(window, "scbCombo1", "Actual");
    // The second list is refilled as soon as the first one changes, without go, and Simple GI is
    // no longer offered.
    EXPECT_EQ(choices(window, "scbCombo2"), QStringList({"Actual", "Market Share"}));
}

TEST_F(GroupStatements, FollowTheCurrencyAndLeadToTheirCompanies)
{
    GridWindow* window = sheet("INDUSTRY|6-00000142|6-Engineering - Heavy", "BALANCE SHEET");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const QString rupees = grid.dump();
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    EXPECT_EQ(grid.text(0, 0), "US$ in Mn.");
    // A dump has a line per row and a tab between cells, so the two sections pick out row 2,
    // column 2, the same cell that grid.text(2, 2) reads.
    EXPECT_NE(grid.text(2, 2), rupees.section('\n', 2, 2).section('\t', 2, 2));
    double sum = 0; // of companies whose books are six years apart
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row)
        sum += grid.number(2, row).value_or(0);
    // The total must be the sum of amounts converted at different rates, not the rupee total at a
    // single rate. With two decimals, three companies and the total can each be off by 0.005,
    // which makes 0.02.
    EXPECT_NEAR(grid.number(2, 2).value_or(0), sum, 0.02);
    changeMoney(*window, loadMoneyView(database(), "S17", "Cr."));
    // The whole text must match, so any rounding left over from the dollar view would show up
    // here.
    EXPECT_EQ(grid.dump(), rupees);

    click(window, "Samudraketu Instruments Ltd");
    EXPECT_EQ(desk.selected.code, "77");
    // The click hands over the three companies of the group together with the chosen one.
    EXPECT_EQ(desk.listCodes.size(), 3);
}

TEST_F(GroupStatements, SayWhatIsMissing)
{
    const Transaction undone(database()); // for the tests that follow
    // This leaves the financial overview without a display format, while the balance sheets below
    // still get as far as their own checks.
    database().execute("UPDATE FINVIEW_DISP_FMT_PLUS SET FACTSHEET = 'F'");
    EXPECT_FALSE(sheet("HOUSE|4-INDP", "FINANCIAL OVERVIEW"));
    EXPECT_FALSE(sheet("PEERSET|Gone", "BALANCE SHEET"));
    EXPECT_FALSE(sheet("INDUSTRY|1-999999", "BALANCE SHEET"));
    // Messages are kept in the order of the calls above. The digit before the industry code is its
    // level, so 1-999999 is turned down where the 6- codes of the other tests open.
    EXPECT_EQ(messages.texts(), QStringList({"No data in display format", "No Data Found",
                                             "BALANCE SHEET factsheet is only for the 6th level"}));
}

} // namespace
