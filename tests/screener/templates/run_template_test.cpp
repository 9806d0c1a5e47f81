#include "reports/windows/frm_template.h"
#include "screener/model/saved/screener_store.h"
#include "support/expected_log.h"
#include "support/screen_test.h"

namespace {

class Templates : public ScreenTest
{
protected:
    TfrmTemplate* openTemplate(const QString& kind, const QString& folder, const QString& name,
                               int company = 6)
    {
        ScreenRequest request = requestFor(company, kind, name.toUpper());
        request.dParent = folder.toUpper();
        return open<TfrmTemplate>(request);
    }
    static QString column(const GridDocument& grid, const QString& heading)
    {
        for (int i = 0; i < grid.colCount(); ++i) {
            if (grid.text(i, 0) == heading)
                return grid.text(i, 1);
        }
        return "no " + heading;
    }
    static QString figure(const QString& sql)
    {
        return QString::number(database().selectValue(sql).toDouble(), 'f', 4);
    }
};

TEST_F(Templates, ByRowsHaveEachFigureUnderItsYear)
{
    // A large company, a bank, and one without accounts for 2023.
    for (const int company : {6, 11, 53}) {
        TfrmTemplate* window = openTemplate("USER TEMPLATES", "Over the Years", "Five Years", company);
        ASSERT_TRUE(window) << company;
        const GridDocument& grid = window->document();
        int years = 0;
        for (TRecordSet row =
                 database().select("SELECT A.YRC, A.NP, B.ROCE FROM AG A JOIN KEYFINRATIOS B ON B.CO_CODE = "
                                   "A.CO_CODE AND B.YRC = A.YRC WHERE A.CO_CODE = ? AND A.YRC BETWEEN 202203 "
                                   "AND 202603 ORDER BY A.YRC DESC",
                                   {company});
             !row.Eof(); row.MoveNext()) {
            ++years;
            EXPECT_EQ(grid.text(years, 0), row.FieldAsString(0));
            EXPECT_NEAR(grid.number(years, grid.findRow(u"Net Profit", 0)).value_or(0), row.FieldAsFloat(1),
                        0.0001);
            EXPECT_NEAR(grid.number(years, grid.findRow(u"Return on Capital Employed (%)", 0)).value_or(0),
                        row.FieldAsFloat(2), 0.0001);
        }
        EXPECT_EQ(grid.colCount(), years + 1);
    }
}

TEST_F(Templates, ByColumnsHaveEachFigureUnderItsOwnHeading)
{
    // Without one field, and with something that the user has put between the others.
    database().execute(
        "UPDATE COMMONTEMPLATES SET ACTUALFLD = '1|2|3||5|6|7|8||' WHERE TMPLNAME = 'Snapshot'");
    TfrmTemplate* window = openTemplate("COMMON TEMPLATES", "General", "Snapshot");
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    EXPECT_EQ(column(grid, "Net Sales(Latest)"), "no Net Sales(Latest)");
    EXPECT_EQ(column(grid, "Net Profit(Latest)"),
              figure("SELECT NP FROM AG WHERE CO_CODE = 6 AND YRC = 202603"));
    EXPECT_EQ(column(grid, "Price-Earnings Ratio"),
              figure("SELECT DLYPERAT FROM LATESTEQC WHERE CO_CODE = 6"));
    EXPECT_NE(column(grid, "Absolute Return(3M)"), "");

    // Every figure can be typed over, also in the first column; the same template comes forward as it is.
    window->ProfGrid1->setCurrentCell(0, 1);
    EXPECT_TRUE(window->ProfGrid1->isEditable());
    EXPECT_EQ(openTemplate("COMMON TEMPLATES", "General", "Snapshot"), window);
    EXPECT_NE(openTemplate("COMMON TEMPLATES", "General", "Snapshot", 11), window);
}

TEST_F(Templates, SavedAgainShowTheirNewFields)
{
    ScreenerStore store(database(), "ANALYST");
    const auto save = [&store](const char* source, const char* name = "Again") {
        const SavedItem result{StoreOwner::User, "Results", source};
        store.saveTemplate({{StoreOwner::User, "General", name}},
                           *store.savedSheet(StoreKind::Screen, result), false);
    };
    save("Daily Prices, as Found");
    TfrmTemplate* window = openTemplate("USER TEMPLATES", "General", "Again");
    ASSERT_TRUE(window);
    EXPECT_EQ(column(window->document(), "Net Sales(Latest)"), "no Net Sales(Latest)");
    save("Two Years, as Found");
    EXPECT_EQ(openTemplate("USER TEMPLATES", "General", "Again"), window);
    const QString shown = column(window->document(), "Net Sales(Latest)");
    EXPECT_NE(shown, "no Net Sales(Latest)");
    window->document().setColWidth(0, 333);
    save("Daily Prices, as Found", "Another");
    EXPECT_EQ(openTemplate("USER TEMPLATES", "General", "Again"), window);
    EXPECT_EQ(window->document().colWidth(0), 333) << "only another one was saved";
    save("Daily Prices, as Found");
    for (const char* name : {"Another", "Again"})
        store.remove(StoreKind::Template, {StoreOwner::User, "General", name});
    EXPECT_EQ(openTemplate("USER TEMPLATES", "General", "Again"), window);
    EXPECT_EQ(column(window->document(), "Net Sales(Latest)"), shown);
}

// Other programs keep the numbers of the fields where others have the headings, or headings alone.
TEST_F(Templates, ShowTheirFieldsWhereverTheseAreKept)
{
    const std::tuple<int, const char*, const char*, int> cases[] = {
        {6, "1|2|3|4|", "Co_Code|Co_Name|Industry|Net Sales|", 3},
        {11, "Co_Code|Co_Name|Industry|Net Sales|", "1|2|3|4|", 3},
        {17, "Co_Code|Co_Name|", "Co_Code|Co_Name|", 7}};
    for (const auto& [company, actual, shown, columns] : cases) {
        database().execute(
            "UPDATE COMMONTEMPLATES SET ACTUALFLD = ?, SHORTFLD = ? WHERE TMPLNAME = 'Snapshot'",
            {actual, shown});
        TfrmTemplate* window = openTemplate("COMMON TEMPLATES", "General", "Snapshot", company);
        ASSERT_TRUE(window) << actual;
        EXPECT_EQ(window->document().colCount(), columns) << actual;
    }
}

TEST_F(Templates, OfOneNameInTwoFoldersHaveTheirOwnWindows)
{
    database().execute("INSERT INTO TEMPLATES (USERID, TMPLNAME, FOLDERNAME, ROWCOL, ACTUALFLD, SHORTFLD, "
                       "QRYDETAIL) SELECT USERID, 'Five Years', 'General', ROWCOL, ACTUALFLD, SHORTFLD, "
                       "QRYDETAIL FROM TEMPLATES WHERE TMPLNAME = 'Step by Step'");
    TfrmTemplate* years = openTemplate("USER TEMPLATES", "Over the Years", "Five Years");
    TfrmTemplate* steps = openTemplate("USER TEMPLATES", "General", "Five Years");
    ASSERT_TRUE(years && steps && years != steps);
    EXPECT_EQ(steps->document().dump(),
              openTemplate("USER TEMPLATES", "General", "Step by Step")->document().dump());
}

TEST_F(Templates, FollowTheCurrencyAndSayWhenTheyAreDamaged)
{
    g_Session.settings.currCode = "S1";
    g_Session.settings.valuesIn = "Mn.";
    const TfrmTemplate* window = openTemplate("USER TEMPLATES", "General", "Step by Step", 17);
    ASSERT_TRUE(window);
    const double dollars =
        database()
            .selectValue(
                "SELECT (A.STO - A.EXD) * 10 / R.CURR_RATE FROM AG A JOIN CURRENCYRATES R ON R.CURR_CODE = "
                "'S1' "
                "AND EXTRACT(YEAR FROM R.CURR_DATE) = 2025 AND EXTRACT(MONTH FROM R.CURR_DATE) = 3 WHERE "
                "A.CO_CODE = 17 AND A.YRC = 202503")
            .toDouble();
    const GridDocument& grid = const_cast<TfrmTemplate*>(window)->document();
    int year = 1;
    while (year < grid.colCount() && grid.text(year, 0) != "202503")
        ++year;
    EXPECT_NEAR(grid.number(year, grid.findRow(u"Net Sales", 0)).value_or(0), dollars, 0.005);

    database().execute(
        "INSERT INTO TEMPLATES (USERID, TMPLNAME, FOLDERNAME, QRYDETAIL) SELECT USERID, 'Damaged', "
        "FOLDERNAME, '<Main><GrdPreview>' FROM TEMPLATES WHERE TMPLNAME = 'Step by Step'");
    EXPECT_FALSE(openTemplate("USER TEMPLATES", "General", "Damaged", 6));
    EXPECT_EQ(messages.texts().last(), "The saved document is damaged and can't be opened.");
}

} // namespace
