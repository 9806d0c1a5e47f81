/*
 * Checks the balance sheet and the profit and loss account, plain and consolidated, against the
 * database itself. For the broad comparison an expected grid is built as text by separate queries,
 * so window and expectation reach the same figures by two ways. The other tests change some
 * records or settings, open a window and compare single rows, headings, option boxes or messages.
 * They share one connection and global settings such as g_FinSortOrder and g_SplitScreens, which
 * are set before the window opens. A click opens a row and the next click closes it; after
 * choose(), go() has the figures read anew.
 */
#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/window_money.h"
#include "support/expected_log.h"
#include "support/fakes.h"

#include <QScopedValueRollback>

namespace {

using CompanyStatement = FinanceScreens;

// One statement: its screen, the table of its layout rows, the table of its yearly figures, and
// the BOP letter that picks its rows from a layout shared by two statements.
struct Book
{
    const char* screen;
    const char* layout;
    const char* table;
    const char* kind;
};

const Book Books[] = {{"BALANCE SHEET", "FINANCE_FMT", "AG", "B"},
                      {"PROFIT AND LOSS", "FINANCE_FMT", "AG", "P"},
                      {"BALANCE SHEET CONSOLIDATED", "CONSFINANCE_FMT", "CAG", "B"},
                      {"PROFIT AND LOSS CONSOLIDATED", "CONSFINANCE_FMT", "CAG", "P"}};

// What the database itself gives for every layout row and the latest five years.
QString expectedGrid(TFIBXConnection& database, int company, const Book& book, bool newestFirst)
{
    // The latest five years are picked in falling order whatever order is shown. For rising order
    // the outer query turns the same five round; sorting here instead would pick the oldest five.
    const QString years = QString("SELECT FIRST 5 YRC FROM %1 WHERE CO_CODE = %2 ORDER BY YRC DESC")
                              .arg(book.table, QString::number(company));
    const QString order = newestFirst ? " ORDER BY YRC DESC" : " ORDER BY YRC";
    // Headings and figures both go through this query, so a value always lands under the year it
    // belongs to.
    const auto selectYears = [&](const QString& what) {
        return database.select("SELECT " + what + " FROM " + book.table + " WHERE CO_CODE = ? AND YRC IN (" +
                                   years + ")" + order,
                               {company});
    };
    // The first line is the heading: the corner text, then a tab and a year for each record. A
    // profit and loss account adds the months, as in 202503 (15).
    QStringList lines{"Rs. in Cr."};
    for (TRecordSet heading = selectYears("YRC, NOM"); !heading.Eof(); heading.MoveNext()) {
        lines[0] += "\t" + heading.FieldAsString(0);
        if (*book.kind == 'P')
            lines[0] += " (" + heading.FieldAsString(1) + ")";
    }
    TRecordSet rows =
        database.select(QString("SELECT FIELDNAME, DISPLAYNAME, CURROPT FROM %1 WHERE DISPLAY_DETAILED = "
                                "'T' AND BOP = '%2' AND \"TYPE\" = (SELECT DISP_TYPE FROM NEWCOMPDATA "
                                "WHERE CO_CODE = ?) ORDER BY ROWNO")
                            .arg(book.layout, book.kind),
                        {company});
    for (; !rows.Eof(); rows.MoveNext()) {
        // Pluses are no part of the expected text, so a caption made of nothing else counts as
        // empty too.
        const QString caption = rows.FieldAsString(1).remove('+');
        if (caption.isEmpty())
            continue; // a line
        QString line = "      " + caption;
        // A row without a field name is a mere heading and gets no tabs for the years.
        if (!rows.FieldIsNull(0)) {
            for (TRecordSet figures = selectYears(rows.FieldAsString(0)); !figures.Eof(); figures.MoveNext())
                line += "\t" + formatNumber(figures.FieldAsFloat(0), u"0.00");
        }
        lines << line;
    }
    return lines.join('\n');
}

// The bank, the one with losses, years missing, December years, a year of fifteen months.
TEST_F(CompanyStatement, ShowsTheBooksOfEveryKindOfCompany)
{
    for (const bool newestFirst : {true, false}) {
        g_FinSortOrder = newestFirst ? "Desc" : "Asc";
        for (const int company : {6, 11, 23, 29, 53, 59, 65}) {
            for (const Book& book : Books) {
                SCOPED_TRACE(QString("%1 %2").arg(company).arg(book.screen).toStdString());
                TFrmBsPL* window = open(company, book.screen);
                const QString expected = expectedGrid(*g_Connection, company, book, newestFirst);
                // A missing window is right only if there is no year, and then no tab follows the
                // corner text. A single year would make the line start with the corner, a tab and
                // that year, and the test would fail.
                if (!window) {
                    EXPECT_FALSE(expected.startsWith("Rs. in Cr.\t")); // no year at all
                    continue;
                }
                EXPECT_EQ(plain(window), expected.toStdString());
                // An open window hands its view on to one opened later, so each is closed before
                // the next.
                delete window;
            }
        }
    }
}

// Everything that a user sees, also sizes and signs.
QString picture(TFrmBsPL* window)
{
    const GridDocument& grid = window->document();
    QString text = grid.dump();
    for (int col = 0; col < grid.colCount(); ++col)
        text += QString::number(grid.colWidth(col)) + " ";
    for (int row = 0; row < grid.rowCount(); ++row)
        text += QString("%1:%2 ").arg(grid.rowHeight(row)).arg(int(grid.mark(0, row)));
    return text;
}

// Rows are closed in another order than the reverse of their opening, and the window must look as
// it did before. The steps build on one another: the window put into dollars is the one already
// sorted, and Go comes last on that same window.
TEST_F(CompanyStatement, OpenedRowsCloseInAnyOrder)
{
    for (const bool split : {false, true}) {
        g_SplitScreens = split;
        TFrmBsPL* window = open(6, "BALANCE SHEET");
        for (const char* step : {"as opened", "sorted", "in dollars", "after Go"}) {
            SCOPED_TRACE(step);
            if (step == QString("sorted"))
                window->ProfGrid1->sort(1, true);
            if (step == QString("in dollars"))
                changeMoney(*window, loadMoneyView(*g_Connection, "S1", "Mn."));
            if (step == QString("after Go"))
                go(window);
            // Taken after the step, so that the rows are compared with the sorted or converted
            // window, not with the first one.
            const QString before = picture(window);

            click(window, "Share Capital");
            const QString oneOpen = picture(window);
            click(window, "Investments");
            click(window, "Net Block");
            // Net Block was opened later, yet the row right below Investments must still be the
            // first of its own parts.
            EXPECT_EQ(window->document().text(0, window->document().findRow(u"Investments", 0) + 1).trimmed(),
                      "Investments in Subsidiaries");
            click(window, "Investments");
            click(window, "Net Block");
            EXPECT_EQ(picture(window), oneOpen);
            click(window, "Share Capital");
            EXPECT_EQ(picture(window), before);
        }
        delete window;
    }
}

// The figures of an opened row must follow the year in a column's heading, not the place where the
// column stood at first.
TEST_F(CompanyStatement, RowsOpenUnderTheirYearsWhereverTheUserPutsTheColumns)
{
    for (const bool split : {false, true}) {
        g_SplitScreens = split;
        TFrmBsPL* window = open(6, "BALANCE SHEET");
        GridDocument& grid = window->document();
        // Opens Net Block, reads its first part by year and closes it again, so it can run both
        // before and after the columns change. Empty cells add no entry.
        const auto assets = [window, &grid] {
            click(window, "Net Block");
            QMap<QString, QString> byYear;
            const int row = grid.findRow(QString("Net Block"), 0) + 1;
            for (int col = 1; col < grid.colCount(); ++col) {
                if (!grid.text(col, row).isEmpty())
                    byYear.insert(grid.text(col, 0), grid.text(col, row));
            }
            click(window, "Net Block");
            return byYear;
        };
        QMap<QString, QString> expected = assets();
        ASSERT_EQ(expected.size(), 5);
        // With equal figures in these two years, a mix-up of their columns would go unnoticed.
        ASSERT_NE(expected["202603"], expected["202503"]);

        // On a split screen two columns are removed, otherwise one; in both cases one year,
        // 202603, leaves the expected map.
        grid.removeCols(1, split ? 2 : 1);
        expected.remove("202603");
        // The new column must stay empty, or the map would gain an entry. Without the split, the
        // last column also moves to the front, so the years no longer stand in their first order.
        grid.insertCols(split ? 3 : 2);
        if (!split)
            grid.moveCol(grid.colCount() - 1, 1);
        EXPECT_EQ(assets(), expected) << split;
        delete window;
    }
}

// The columns come from AG, the sub-items from BS1. With 202403 gone from BS1 alone, column 3
// stays but must be empty; figures filled in one after another would put those of 202303 there.
TEST_F(CompanyStatement, SubItemsStandUnderTheirOwnYear)
{
    g_Connection->execute("DELETE FROM BS1 WHERE CO_CODE = 17 AND YRC = 202403");
    TFrmBsPL* window = open(17, "BALANCE SHEET");
    click(window, "Share Capital");
    const GridDocument& grid = window->document();
    const int row = grid.findRow(u"Equity Capital", 0);
    ASSERT_EQ(grid.text(3, 0), "202403");
    for (int col = 1; col < grid.colCount(); ++col) {
        // The heading is the key of the query, so each column is checked against the year it
        // claims to show. A year without a record must give an empty cell, not 0.00.
        const Value stored = g_Connection->selectValue("SELECT EQC FROM BS1 WHERE CO_CODE = 17 AND YRC = ?",
                                                       {grid.text(col, 0)});
        EXPECT_EQ(grid.text(col, row),
                  stored.isNull() ? QString() : formatNumber(stored.toDouble(), u"0.00"));
    }
    delete window;

    // The detailed view is the condensed one with every row open.
    window = open(17, "BALANCE SHEET", {{"detail", "Detailed"}});
    EXPECT_GT(window->document().findRow(u"Equity Capital", 0), 0);
    // A result of -1 means that no such row is shown: Detailed opens Equity Capital, but the face
    // value appears only with X - Detailed.
    EXPECT_EQ(window->document().findRow(u"Face Value of Equity Shares", 0), -1);
    choose(window, "CmbDetail", "X - Detailed");
    go(window); // what the user chose goes before what the window was opened with
    EXPECT_GT(window->document().findRow(u"Face Value of Equity Shares", 0), 0);
}

TEST_F(CompanyStatement, ViewsRelateEachYearToItsBase)
{
    g_Connection->execute("UPDATE AG SET STO = 200, EXD = 0, NOM = 12 WHERE CO_CODE = 17");
    g_Connection->execute("UPDATE AG SET NOM = 15 WHERE CO_CODE = 17 AND YRC = 202503");
    const std::pair<int, int> incomes[] = {{202603, 150}, {202503, 100}, {202403, 50},
                                           {202303, 0},   {202203, -50}, {202103, -100}};
    for (const auto& [year, income] : incomes)
        g_Connection->execute("UPDATE AG SET OTHINC = ? WHERE CO_CODE = 17 AND YRC = ?", {income, year});

    // Figures run from 202603 back to 202203. The SG index divides by the size of the base: with
    // -50 in 202203, 150 gives 300 and the base year itself -100. The CAGR index takes a root by
    // the years between: 150 / 50 over two years is the root of 3, so 173.21. A year-on-year
    // percentage is UD when either year is zero; annualised, 150 after 80 gives 87.50.
    const struct
    {
        const char* view;
        const char* base;
        const char* annual;
        const char* figures;
        const char* unit;
    } cases[] = {
        {"Actual", "", "Reported", "150.00 100.00 50.00 0.00 -50.00", "Rs. in Cr."},
        {"Actual", "", "Annualised", "150.00 80.00 50.00 0.00 -50.00", "Rs. in Cr."},
        {"Common Size", "", "Reported", "75.00 50.00 25.00 0.00 -25.00", "% of Net Sales"},
        {"Common Size", "Other Income", "Reported", "100.00 100.00 100.00 UD 100.00", "% of Other Income"},
        {"SG Index", "202403", "Reported", "300.00 200.00 100.00 UD -100.00", "202403 = 100"},
        {"SG Index", "202203", "Annualised", "300.00 160.00 100.00 UD -100.00", "202203 = 100"},
        {"CAGR Index", "202403", "Reported", "173.21 200.00 100.00 UD UD", "202403 = 100"},
        {"Y - o - Y (Actual)", "", "Reported", "50.00 50.00 50.00 50.00 50.00", "Rs. in Cr."},
        {"Y - o - Y (%)", "", "Reported", "50.00 100.00 UD UD 50.00", "% change"},
        {"Y - o - Y (%)", "", "Annualised", "87.50 60.00 UD UD 50.00", "% change"},
    };
    for (const auto& expected : cases) {
        for (const char* order : {"Desc", "Asc"}) {
            SCOPED_TRACE(QString("%1 %2 %3").arg(expected.view, expected.annual, order).toStdString());
            g_FinSortOrder = order;
            // These windows stay open and could pass their view on, so each case names its view,
            // base and period itself.
            TFrmBsPL* window =
                open(17, "PROFIT AND LOSS",
                     {{"view", expected.view}, {"base", expected.base}, {"annual", expected.annual}});
            QStringList texts = QString(expected.figures).split(' ');
            if (order == QString("Asc"))
                std::reverse(texts.begin(), texts.end());
            EXPECT_EQ(figures(window, "Other Income"), texts.join(' '));
            EXPECT_EQ(window->document().text(0, 0), expected.unit);
            if (expected.view == QString("SG Index")) { // of a difference that leaves some billionths
                EXPECT_EQ(figures(window, "Dividend Tax"), "UD UD UD UD UD");
            }
        }
    }
    // Were these rows scaled by months, the 15 months of 202503 would lower that year's figure by
    // a fifth and the two texts would differ.
    for (const char* level : {"Book Value Per Share (Rs.)", "Balance Carried to Balance Sheet"}) {
        const auto shown = [&](const char* annual) {
            return figures(open(17, "PROFIT AND LOSS", {{"annual", annual}}), level);
        };
        EXPECT_EQ(shown("Annualised"), shown("Reported")); // no longer year makes it larger
    }
}

// The years before 202403 and 202103 are absent, so the changes at i = 2 and i = 4 must read NA.
// Taking the next column as the year before would compare 202403 with 202203.
TEST_F(CompanyStatement, AMissingYearIsNotComparedWith)
{
    // No books for 2020 and 2023.
    const TFrmBsPL* window = open(53, "PROFIT AND LOSS", {{"view", "Y - o - Y (%)"}});
    const QStringList texts = figures(window, "Gross Sales").split(' ');
    ASSERT_EQ(window->ProfGrid1->document().text(3, 0), "202403 (12)");
    ASSERT_EQ(window->ProfGrid1->document().text(5, 0), "202103 (12)");
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(texts.at(i) == "NA", i == 2 || i == 4) << i;
}

// The order of the steps matters: each one starts from the choices that the step before left in an
// open window.
TEST_F(CompanyStatement, TheNextCompanyOpensInTheSameView)
{
    TFrmBsPL* window = open(6, "PROFIT AND LOSS");
    EXPECT_EQ(window->pnlBottom->shownControls(),
              QStringList({"CmbDetail", "CmbAnnual", "CmbCommonsize", "Button1"}));
    choose(window, "CmbCommonsize", "Common Size");
    // The box for the base appears as soon as a view needs one, before go() is called.
    EXPECT_EQ(window->pnlBottom->shownControls(),
              QStringList({"CmbDetail", "CmbAnnual", "CmbCommonsize", "CmbBase", "Button1"}));
    EXPECT_EQ(window->choice("CmbBase"), "Net Sales");
    choose(window, "CmbBase", "Total Income");
    go(window);
    EXPECT_EQ(window->caption(), "  FINANCE >> PROFIT AND LOSS - Common Size >> Company 6");

    TFrmBsPL* next = open(11, "PROFIT AND LOSS");
    ASSERT_NE(next, window);
    EXPECT_EQ(next->choice("CmbCommonsize"), "Common Size");
    EXPECT_EQ(next->document().text(0, 0), "% of Total Income");
    // An index is based on a year, not on a row, so Total Income cannot be kept as its base.
    choose(next, "CmbCommonsize", "SG Index");
    EXPECT_EQ(next->choice("CmbBase"), "202203");
    choose(next, "CmbDetail", "Detailed");
    EXPECT_EQ(next->pnlBottom->shownControls(), QStringList({"CmbDetail", "CmbAnnual", "Button1"}));

    // An annualised account doesn't annualise the balance sheet, which has no such choice.
    choose(next, "CmbDetail", "Condensed");
    choose(next, "CmbCommonsize", "Actual");
    choose(next, "CmbAnnual", "Annualised");
    go(next);
    const TFrmBsPL* sheet = open(59, "BALANCE SHEET");
    // The last figure in the row stands for 202203; it must equal the stored cash, not a sum
    // scaled to twelve months.
    const Value cash = g_Connection->selectValue("SELECT CASH FROM AG WHERE CO_CODE = 59 AND YRC = 202203");
    EXPECT_EQ(figures(sheet, "Cash and Bank Balances").section(' ', -1),
              formatNumber(cash.toDouble(), u"0.00"));

    // Once all are closed, the first view is back.
    for (ReportWindow* open : desk.windows())
        delete open;
    EXPECT_EQ(open(6, "PROFIT AND LOSS")->choice("CmbAnnual"), "Reported");
}

// A layout row may take its figure from another table, found by year. Both rows ask for the same
// field, so any difference between them comes from the table named.
TEST_F(CompanyStatement, LinkedRowsReadTheirOwnTable)
{
    g_Connection->execute(
        "CREATE TABLE SHARE_FACTORS (CO_CODE INTEGER, YRC INTEGER, FACTOR DOUBLE PRECISION)");
    g_Connection->execute("INSERT INTO SHARE_FACTORS VALUES (23, 202412, 4)");
    const QString row =
        "INSERT INTO FINANCE_FMT (\"TYPE\", BOP, ROWNO, FIELDNAME, DISPLAYNAME, CURROPT, LNKTABLE, "
        "LNKFLD, DISPLNKFLD, DISPLAY_DETAILED) VALUES ('GEN', 'B', ?, ?, ?, 'N', ?, 'YRC', 'FACTOR', 'T')";
    g_Connection->execute(row, {1, "FACTOR", "Factor", "SHARE_FACTORS"});
    g_Connection->execute(row, {2, "FACTOR", "Lost", "NO_SUCH_TABLE"});

    // Announced before the window opens, since reading the second row is bound to fail and be
    // logged.
    const ExpectedLog missing("NO_SUCH_TABLE");
    const TFrmBsPL* window = open(23, "BALANCE SHEET");
    // The one factor belongs to 202412, the second column; years without a record read NA.
    EXPECT_EQ(figures(window, "Factor"), "NA 4 NA NA NA");
    EXPECT_EQ(figures(window, "Lost"), "NA NA NA NA NA");
    // A link that fails must spoil no more than its own row: the totals are still there and agree.
    EXPECT_EQ(figures(window, "Total Assets"), figures(window, "Total Liabilities"));
    g_Connection->execute("DELETE FROM FINANCE_FMT WHERE LNKTABLE IS NOT NULL");
}

// Having no books is an ordinary outcome: one message, a null window and nothing left on the desk.
TEST_F(CompanyStatement, ACompanyWithoutBooksGetsAMessageAndNoWindow)
{
    g_Connection->execute("DELETE FROM CAG WHERE CO_CODE = 65");
    const FakeMessages messages;
    EXPECT_EQ(open(65, "BALANCE SHEET CONSOLIDATED"), nullptr);
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    EXPECT_TRUE(desk.windows().isEmpty());
}

TEST_F(CompanyStatement, ADatabaseThatFailsIsNotTakenForMissingData)
{
    TestDatabase empty;
    // Puts the other connection in place for this test and restores the old pointer at its end. It
    // is declared after empty, so it is undone first and g_Connection never points to a destroyed
    // database.
    const QScopedValueRollback failing(g_Connection, &empty.connection());
    const ExpectedLog refused("NEWCOMPDATA");
    // Run through the desk to get at the result's message, which must report an error.
    const ScreenResult result = desk.run("ShowFinanceScreen", requestFor(6, "BALANCE SHEET"));
    EXPECT_TRUE(result.message().startsWith("Error in Function Balance Sheet / P & L in module Finance - "))
        << result.message().toStdString();
}

} // namespace
