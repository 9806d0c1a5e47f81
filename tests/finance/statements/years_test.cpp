/*
 * Checks the statements and ratios that show one column for each period. A table of screens drives
 * the main test: for each screen and company the expected text is built from the database and
 * compared with the window, in both sort orders. Further tests look at what plain reading does not
 * show, namely that parts add up to their row, that growth is worked out anew in another currency,
 * and that shares of a total cope with zero. The sort order is a global setting, so it is set
 * before the window opens.
 */
#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/window_money.h"

namespace {

using Years = FinanceScreens;

// Tells where a screen is found and which tables hold its figures and its layout. The defaults fit
// the cash flow screens; the others replace what differs, in the order of the fields.
struct YearScreen
{
    const char* parent;
    const char* screen;
    const char* figures;
    const char* layout;
    const char* corner = "Rs. in Cr.";
    const char* empty = "N.A"; // what an empty field reads
    const char* caption = "DISPLAYNAME";
};

const YearScreen Screens[] = {
    {"FINANCE", "CASH FLOW", "CASHFLOW", "CF_CONDENSED_FMT"},
    {"FINANCE", "CONSOLIDATED CASH FLOW", "CONS_CASHFLOW", "CONS_CF_CONDENSED_FMT"},
    {"FINANCE", "FUNDS FLOW", "FUNDFLOW", "FUNDFORMAT", "Rs. in Cr.", "0.00"},
    {"FINANCE", "FINANCIAL OVERVIEW", "FINVIEW", "FINVIEW_DISP_FMT_PLUS", "Rs. in Cr.", "0.00", "DISPLAYNAM"},
    {"FINANCE", "FINANCIAL OVERVIEW CONSOLIDATED", "CONSFINVIEW", "CONSFINVIEW_DISP_FMT", "Rs. in Cr.",
     "0.00", "DISPLAYNAM"},
    {"RATIOS", "KEY FINANCIAL RATIOS", "KEYFINRATIOS", "KEYFINRATIOS_FMT", ""},
    {"RATIOS", "KEY FINANCIAL RATIOS (CONSOLIDATED)", "CONKEYFINRATIOS", "KEYFINRATIOS_FMT", ""},
    {"RATIOS", "VALUATION RATIOS", "RATIOS", "VALUATION_RATIO", ""},
    {"RATIOS", "DUPONT MODEL", "RATIOS", "DUPONT_RATIO", ""},
    {"RATIOS", "TTM RATIOS", "TTMRATIOS", "VALUATION_RATIO_TTM", ""},
    {"RATIOS", "TIER I CAPITAL", "TIERICAP", "TIER_FMT"},
    {"RATIOS", "CRAR(%)", "CRAR", "CRAR_FMT", ""},
    {"RATIOS", "GROSS CREDIT RISK EXPOSURES", "GCRE", "GRO_FMT"},
};

// What the database itself gives for every layout row and the latest five periods; empty: nothing at all.
QString expectedGrid(TFIBXConnection& database, int company, const YearScreen& screen, const QString& order)
{
    // The inner query picks the latest five periods, the outer one puts them in the order asked
    // for. A single ordering could not do both: rising order would pick the oldest five.
    TRecordSet years = database.select(
        QString("SELECT * FROM (SELECT FIRST 5 * FROM %1 WHERE CO_CODE = ? ORDER BY YRC DESC) ORDER BY YRC ")
                .arg(screen.figures) +
            order,
        {company});
    if (years.Eof())
        return {};
    // Goes back to the first record each time, so one record set serves the heading and all rows.
    // The function passed in reads whatever record is current.
    const auto eachYear = [&years](const auto& text) {
        QString line;
        for (years.MoveFirst(); !years.Eof(); years.MoveNext())
            line += "\t" + text();
        return line;
    };
    QStringList lines{screen.corner + eachYear([&] { return years.FieldByNameAsString("YRC"); })};

    // Selecting no records still tells which columns the layout has.
    const bool hasTypes =
        database.select(QString("SELECT FIRST 0 * FROM %1").arg(screen.layout)).HasField("TYPE");
    // Both conditions hold one parameter, so the same argument list fits either query. The second
    // is true for any positive company number and leaves all rows in.
    const QString type = hasTypes ? "AND \"TYPE\" = (SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?)"
                                  : "AND CAST(? AS INTEGER) > 0";
    TRecordSet rows = database.select(QString("SELECT FIELDNAME, %1 FROM %2 WHERE DISPLAY_DETAILED = 'T' %3 "
                                              "ORDER BY ROWNO")
                                          .arg(screen.caption, screen.layout, type),
                                      {company});
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString field = rows.FieldAsString(0), caption = rows.FieldAsString(1).remove('+');
        if (caption.isEmpty())
            continue; // a line
        // A field name can be a small formula: names joined by a plus are added, names joined by a
        // star multiplied.
        const bool isSum = field.contains('+'), isProduct = field.contains('*');
        lines << "      " + caption + (field.isEmpty() ? QString() : eachYear([&]() -> QString {
                     // Starts at 1 for a product and at 0 otherwise, so 2 and 3 give 1 x 2 x 3 = 6
                     // or 0 + 2 + 3 = 5.
                     double total = isProduct;
                     for (const QString& name : field.split(QRegularExpression("[+*]"))) {
                         // An empty field decides the whole cell, except in a sum, where the other
                         // parts still count. Growth rows read N.A even on screens that show 0.00
                         // for an empty field.
                         if (!isSum && years.FieldByNameIsNull(name))
                             return caption.startsWith("ROG-") ? "N.A" : screen.empty;
                         const double figure = years.FieldByNameAsFloat(name);
                         total = isProduct ? total * figure : total + figure;
                     }
                     return formatNumber(total, u"0.00");
                 }));
    }
    return lines.join('\n');
}

TEST_F(Years, ShowWhatTheDatabaseHasForEveryKindOfCompany)
{
    int windows = 0;
    for (const char* order : {"Desc", "Asc"}) {
        g_FinSortOrder = order;
        for (const YearScreen& screen : Screens) {
            for (const int company : {6, 11, 29, 41, 53, 59}) {
                SCOPED_TRACE(QString("%1 %2 %3").arg(screen.screen).arg(company).arg(order).toStdString());
                const QString expected = expectedGrid(database(), company, screen, order);
                GridWindow* window = openBelow(screen.parent, screen.screen, company);
                // A window must be absent exactly when the database has no period; stopping here
                // also keeps a null window from being read.
                ASSERT_EQ(window == nullptr, expected.isEmpty());
                if (!window)
                    continue;
                EXPECT_EQ(plain(window), expected.toStdString());
                delete window;
                ++windows;
            }
        }
    }
    // Of 2 x 13 x 6 = 156 combinations more than 100 must open, otherwise the test could pass with
    // next to nothing compared.
    EXPECT_GT(windows, 100);
    // Any other message, such as an error, would make the two counts differ.
    const QStringList said = messages.texts();
    EXPECT_EQ(said.count("No Data Found"), said.size());
}

// Each row with a plus is the sum of what it opens into, for a company, a bank and with subsidiaries.
TEST_F(Years, PartsOfTheCashFlowAddUp)
{
    for (const auto& [company, screen] :
         {std::pair(6, "CASH FLOW"), std::pair(11, "CASH FLOW"), std::pair(59, "CONSOLIDATED CASH FLOW")}) {
        SCOPED_TRACE(company);
        TFrmBsPL* window = open(company, screen);
        const QString condensed = window->document().dump();
        choose(window, "CmbDetail", "Detailed");
        go(window);
        const GridDocument& grid = window->document();
        int opened = 0;
        for (int row = 1; row < grid.rowCount(); ++row) {
            // Rows that are not open have no parts below them to add.
            if (!grid.rowData(row).open)
                continue;
            ++opened;
            for (int col = 1; col < grid.colCount(); ++col) {
                double sum = 0;
                for (int part = row + 1; part <= grid.lastChildRow(row); ++part)
                    sum += grid.number(col, part).value_or(0);
                // The figures are rounded, so a sum may be off by about a hundredth.
                EXPECT_NEAR(sum, *grid.number(col, row), 0.011) << grid.text(0, row).toStdString();
            }
        }
        // Makes sure that the loop above did find rows to check.
        EXPECT_EQ(opened, 6);
        choose(window, "CmbDetail", "Condensed");
        go(window);
        // Closing the details must bring back the very text the window began with.
        EXPECT_EQ(window->document().dump(), condensed);
    }
}

TEST_F(Years, GrowthFollowsTheFiguresInAnotherCurrency)
{
    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    // Each year is divided by its own rate, so the rate enters the growth too: 100 at 80 and 110
    // at 88 are both 1.25, a growth of 0.00 where rupees give 10.00.
    const auto sales = [&](int year) {
        return database()
                   .selectValue("SELECT NETSTO FROM FINVIEW WHERE CO_CODE = 53 AND YRC = ?", {year})
                   .toDouble() /
               *dollars.rateFor(year);
    };
    const auto growth = [&](int year) {
        // Periods are written as year and month, so taking 100 away gives the same month a year
        // earlier: 202603 becomes 202503.
        return formatNumber((sales(year) / sales(year - 100) - 1) * 100, u"0.00");
    };
    const QString rupees = figures(openBelow("FINANCE", "FINANCIAL OVERVIEW", 53), "ROG-Net Sales (%)");
    qDeleteAll(desk.windows());
    for (const char* order : {"Desc", "Asc"}) {
        g_FinSortOrder = order;
        ScreenRequest request = requestFor(53, "FINANCIAL OVERVIEW");
        request.currency = "S1";
        GridWindow* window = ScreenTest::open<GridWindow>(request);
        // No accounts for 2023 and 2020.
        QStringList expected{growth(202603), growth(202503), "N.A", growth(202203), "N.A"};
        if (order == QString("Asc"))
            std::reverse(expected.begin(), expected.end());
        EXPECT_EQ(figures(window, "ROG-Net Sales (%)"), expected.join(' '));
        // If both texts were equal, the test could not tell whether the currency had any effect.
        EXPECT_NE(expected.join(' '), rupees);
        changeMoney(*window, MoneyView("S17", "Rs.", "Mn.", {}));
        // The text in rupees was read with the latest year first, so it can be compared in this
        // order only. The unit scales both years alike and leaves growth as it was.
        if (order == QString("Desc")) {
            EXPECT_EQ(figures(window, "ROG-Net Sales (%)"), rupees);
        }
        delete window;
    }
}

// Sources are 30 + 10 = 40, so the cash profit is 75.00 percent. In 202503 all sources are zero,
// and the share must read 0.00 there, unlike the UD of a profit and loss account. The empty field
// for the gross block reads 0.00 as well.
TEST_F(Years, FundsFlowAsPartsOfItsSources)
{
    database().execute(
        "UPDATE FUNDFLOW SET CASHPROFIT = 30, INCEQTY = 10, INCOTHNET = 0, INCLOAN = 0, DECGBL = "
        "NULL, DECINVEST = 0, DECWCAP = 0, OTHSFUND = 0 WHERE CO_CODE = 17");
    database().execute("UPDATE FUNDFLOW SET CASHPROFIT = 0, INCEQTY = 0 WHERE CO_CODE = 17 AND YRC = 202503");
    TFrmBsPL* window = open(17, "FUNDS FLOW");
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList({"CmbCommonsize", "Button1"}));
    choose(window, "CmbCommonsize", "Common Size");
    go(window);
    EXPECT_EQ(window->document().text(0, 0), "% of Total Sources");
    EXPECT_EQ(figures(window, "Cash Profit"), "75.00 0.00 75.00 75.00 75.00");
    EXPECT_EQ(figures(window, "Decrease in Gross Block"), "0.00 0.00 0.00 0.00 0.00");
    EXPECT_EQ(window->caption(), "  FINANCE >> FUNDS FLOW - Common Size >> Company 17");
}

} // namespace
