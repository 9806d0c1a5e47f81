#include "reports/window_money.h"
#include "support/screen_test.h"

#include <ctime>

namespace {

class CustomScreens : public ScreenTest
{
protected:
    GridWindow* openScreen(const Selection& about, const QString& module, const QString& id,
                           const QVariantMap& options = {})
    {
        ScreenRequest request;
        request.module = module;
        request.hParent = request.dParent = "CUSTOMISED SCREENS";
        request.hChild = request.dChild = id;
        request.entry = about;
        request.code = about.code;
        request.coName = about.name;
        request.options = options;
        return open(request);
    }
    // The figure of a row in the column with this heading.
    static QString cell(GridWindow* window, const QString& caption, const QString& heading, int headings = 0)
    {
        const GridDocument& grid = window->document();
        const int row = grid.findRow(caption, 0);
        for (int column = 1; column < grid.colCount(); ++column) {
            if (grid.text(column, headings) == heading)
                return grid.text(column, row);
        }
        return "no column";
    }
};

TEST_F(CustomScreens, FiguresStandBelowTheirOwnPeriod)
{
    // The cash flow of the latest year isn't there yet.
    GridWindow* window = openScreen({"COMPANY", "59", "Udayaketu Pharma"}, "COMPANY", "WORKING CAPITAL");
    ASSERT_TRUE(window);
    const double cash =
        database().selectValue("SELECT ANCFFOA FROM CASHFLOW WHERE CO_CODE = 59 AND YRC = 202503").toDouble();
    EXPECT_EQ(cell(window, "Cash from Operations", "202603"), "NA");
    EXPECT_EQ(cell(window, "Cash from Operations", "202503"), QString::number(cash, 'f', 2));
}

TEST_F(CustomScreens, GroupsAddUpEachTableByItself)
{
    // A company without cash flow for the year still counts in its sales.
    GridWindow* window =
        openScreen({"INDUSTRY", "6-00000171", "Pharmaceuticals"}, "INDUSTRY", "YEARS AT A GLANCE INDUSTRY");
    ASSERT_TRUE(window);
    const TRecordSet sums = database().select("SELECT COUNT(*), CAST(SUM(STO) AS NUMERIC(18, 2)) FROM AG "
                                              "JOIN MASTER M ON M.CO_CODE = AG.CO_CODE WHERE "
                                              "M.OIND_CODE = '00000171' AND AG.\"YEAR\" = 2026");
    EXPECT_EQ(cell(window, "Companies", "2026"), sums.FieldAsString(0));
    EXPECT_EQ(cell(window, "Sales", "2026").toDouble(), sums.FieldAsFloat(1));
    // A company that is twice in a peer set counts once.
    GridWindow* peers =
        openScreen({"PEERSET", "Dealer's Choice", "Dealer's Choice"}, "PEERSET", "YEARS AT A GLANCE PEERSET");
    ASSERT_TRUE(peers);
    EXPECT_EQ(cell(peers, "Companies", "2026"), "2");
}

TEST_F(CustomScreens, StoredQueriesShowCompaniesByYear)
{
    const Selection index{"INDICES", "BSE_SENSEX", "BSE_SENSEX"};
    GridWindow* window = openScreen(index, "COMMON", "SALES AND PROFIT");
    ASSERT_TRUE(window);
    choose(window, "CustomFrom", "2024");
    go(window);
    const QString company =
        "Oberhaus Rasayan Foods Ltd"; // without consolidated accounts; its year ends in December
    const auto sales = [&](const char* accounts, int code, int year) {
        return database()
            .selectValue(QString("SELECT CAST(STO AS NUMERIC(18, 2)) FROM %1 WHERE CO_CODE = ? AND YRC = ?")
                             .arg(accounts),
                         {code, year})
            .toDouble();
    };
    const auto shown = [&](const QString& name) {
        return window->document().text(4, window->document().findRow(name, 0)).toDouble();
    };
    EXPECT_FALSE(changeMoney(*window, loadMoneyView(database(), "S1", "Mn.")));
    EXPECT_TRUE(window->windowTitle().endsWith("(Curr: Rs. in Cr.)")) << window->windowTitle().toStdString();
    EXPECT_EQ(window->document().colCount(), 1 + 4 * 3);
    EXPECT_EQ(window->document().text(4, 0) + window->document().text(4, 1), "Sales2024");
    EXPECT_EQ(shown(company), sales("AG", 23, 202312));
    EXPECT_EQ(shown("Indravanta Electricals Ltd"), sales("AG", 6, 202403));

    choose(window, "AGCmb", "Consolidated");
    go(window);
    EXPECT_EQ(window->document().text(4, window->document().findRow(company, 0)), "");
    EXPECT_EQ(shown("Indravanta Electricals Ltd"), sales("CAG", 6, 202403));
    choose(window, "CustomTo", "2022");
    go(window);
    EXPECT_EQ(messages.texts(), QStringList("From Date should be less than To Date"));
    EXPECT_EQ(shown("Indravanta Electricals Ltd"), sales("CAG", 6, 202403));
}

TEST_F(CustomScreens, StoredQueriesOfManyCompaniesAreAnsweredAtOnce)
{
    database().execute("EXECUTE BLOCK AS DECLARE CODE INTEGER = 10000; BEGIN WHILE (CODE > 0) DO BEGIN "
                       "INSERT INTO PEERSET (USERID, PS_TYPE, PS_NAME, CO_CODE) VALUES ('ANALYST', 'COM', "
                       "'Many', :CODE); CODE = CODE - 1; END END");
    const QString first = database().selectValue("SELECT MIN(YRC) FROM QUARTERLY").toString();
    const std::clock_t start = std::clock();
    GridWindow* window =
        openScreen({"PEERSET", "Many", "Many"}, "COMMON", "LATEST QUARTERS", {{"from", first}});
    ASSERT_TRUE(window);
    EXPECT_LT(std::clock() - start, 3 * CLOCKS_PER_SEC);
    EXPECT_EQ(window->document().rowCount() - 2,
              database().selectValue("SELECT COUNT(DISTINCT CO_CODE) FROM QUARTERLY").toInteger());
}

TEST_F(CustomScreens, OfTwoAccountsInAYearTheLaterStandForIt)
{
    database().execute(
        "UPDATE AG SET YRC = 202512, \"YEAR\" = 2025 WHERE CO_CODE = 59 AND YRC = 202403"); // beside 202503
    const Selection makers{"INDUSTRY", "6-00000171", "Pharmaceuticals"};
    GridWindow* years = openScreen(makers, "INDUSTRY", "YEARS AT A GLANCE INDUSTRY");
    ASSERT_TRUE(years);
    const TRecordSet sums = database().select(
        "SELECT COUNT(*), CAST(SUM(STO) AS NUMERIC(18, 2)) FROM AG JOIN MASTER M ON M.CO_CODE = AG.CO_CODE "
        "WHERE M.OIND_CODE = '00000171' AND \"YEAR\" = 2025 AND NOT (AG.CO_CODE = 59 AND YRC = 202503)");
    EXPECT_EQ(cell(years, "Companies", "2025"), sums.FieldAsString(0));
    EXPECT_EQ(cell(years, "Sales", "2025").toDouble(), sums.FieldAsFloat(1));

    // Their years run to June.
    GridWindow* query = openScreen(makers, "COMMON", "SALES AND PROFIT");
    ASSERT_TRUE(query);
    const GridDocument& grid = query->document();
    EXPECT_EQ(grid.text(1, grid.findRow(u"Udayaketu Pharma Ltd", 0)), "202603");
}

TEST_F(CustomScreens, StoredQueriesTakeAnyUserAndAnyPeriod)
{
    database().execute(
        "INSERT INTO CUSTQRYTABLE (SCREENERID, DISPLAYNAME, QUERYTEXT, SELECTPARAM, SELECTFIELD, "
        "SELECTTABLE) VALUES ('OWN', 'Quarter,Sales', ?, 1, 'YRC', 'QUARTERLY')",
        {"SELECT CO_CODE, YRC, STOHYL FROM QUARTERLY WHERE CO_CODE IN (+Code+) AND CO_CODE IN "
         "(SELECT CO_CODE FROM TMP+User+) AND YRC IN (+YrcLst+) AND '+User+' <> '' ORDER BY 1, 2 DESC"});
    const QString user = std::exchange(g_UserId, "O'NEILL");
    GridWindow* window =
        openScreen({"INDUSTRY", "6-00000142", "Engineering"}, "COMMON", "OWN", {{"from", "202606"}});
    g_UserId = user;
    ASSERT_TRUE(window);
    // The third company of the industry has published nothing for years.
    EXPECT_EQ(window->document().rowCount(), 2 + 2);
    EXPECT_EQ(window->document().text(1, 2) + " " + window->document().text(2, 2), "202606 202609");
}

} // namespace
