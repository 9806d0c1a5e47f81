#include "screener/model/run/screener_run.h"

#include "core/prices/risk.h"
#include "screener/model/domain.h"
#include "screener/model/saved/screener_document.h"
#include "screener/queries/exported_query.h"
#include "screener/screener_fixture.h"
#include "support/expected_log.h"
#include "support/wait.h"

#include <QSignalSpy>
#include <QTest>

namespace {

class Run : public ScreenerTest
{
protected:
    std::unique_ptr<ScreenerRun> start(const ScreenerRun::Options& options = {.user = "ANALYST"},
                                       const QString& sql = {},
                                       const QList<ScreenerQuery::Field>& columns = {})
    {
        auto run = std::make_unique<ScreenerRun>(database(), screen, options);
        QObject::connect(run.get(), &ScreenerRun::failed,
                         [this](const QString& message) { failure = message; });
        QObject::connect(run.get(), &ScreenerRun::noticed,
                         [this](const QString& message) { notice = message; });
        run->start(sql, columns);
        return run;
    }
    ScreenerSheet found(const ScreenerRun::Options& options = {.user = "ANALYST"}, const QString& sql = {},
                        const QList<ScreenerQuery::Field>& columns = {})
    {
        const auto run = start(options, sql, columns);
        EXPECT_TRUE(waitFor([&] { return !run->isRunning(); }));
        return run->sheet();
    }
    static QString row(const ScreenerSheet& sheet, int row)
    {
        return sheet.grid.dump().section('\n', row, row);
    }

    QString failure;
    QString notice;
};

TEST_F(Run, FindsTheChosenCompaniesAndTellsWhoIsMissing)
{
    screen.domain = {{"Indravanta", "6"}, {"Bank", "11"}, {"Unlisted", "35"}, {"No code", "x'--"}};
    add("RESULTS - QUARTERLY - Net Sales");
    add("GENERAL - COMPANY - Industry");
    add("SHARE PRICE - STOCK RETURNS - STOCK RETURN - BSE - Absolute Return");
    const ScreenerSheet sheet = found();
    EXPECT_EQ(failure, "");
    EXPECT_EQ(sheet.grid.rowCount(), 3);
    EXPECT_EQ(sheet.records, 2);
    EXPECT_EQ(sheet.found, 2);
    EXPECT_EQ(sheet.notFoundCodes, QStringList({"35", "x'--"}));
    const Value sales =
        database().selectValue("SELECT STOHYL FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = 202609");
    EXPECT_EQ(sheet.grid.findRow(u"6", 1), 1);
    EXPECT_NEAR(sheet.grid.number(3, 1).value_or(0), sales.toDouble(), 0.005);
    EXPECT_EQ(sheet.grid.text(5, 0), "Absolute Return_30/12/2026 (7D)");
    const Value prices = database().selectValue(
        "SELECT (C.\"CLOSE\" - P.\"CLOSE\") * 100 / P.\"CLOSE\" FROM DLYPRICEBSE C JOIN DLYPRICEBSE P ON "
        "P.CO_CODE = "
        "C.CO_CODE AND P.\"DATE\" = '2026-12-23' WHERE C.CO_CODE = 6 AND C.\"DATE\" = '2026-12-30'");
    EXPECT_NEAR(sheet.grid.number(5, 1).value_or(0), prices.toDouble(), 0.0001);
}

TEST_F(Run, RiskStandsInTheCompanysRow)
{
    screen.domain = {{"Indravanta", "6"}, {"Unlisted", "35"}};
    add("SHARE PRICE - RISK - BETA - BSE - Beta to the Sensex");
    add("SHARE PRICE - RISK - STANDARD DEVIATION - BSE - Standard Deviation");
    EXPECT_EQ(screen.columns[0].period, "Between #30/12/2025# And #30/12/2026#");
    const ScreenerSheet sheet = found();
    EXPECT_EQ(failure, "");
    const DateRange year{QDate(2025, 12, 30), QDate(2026, 12, 30)};
    const DateRange deviated{QDate(2025, 12, 31), QDate(2026, 12, 30)};
    const int row = sheet.grid.findRow(u"6", 1);
    EXPECT_EQ(sheet.grid.text(3, row), riskText(CalcBeta(Exchange::Bse, SensexCode, 6, year)));
    EXPECT_EQ(sheet.grid.text(4, row), riskText(CalcBetaFromReturns(Exchange::Bse, SensexCode, 6, deviated)));
    EXPECT_EQ(sheet.grid.text(3, sheet.grid.findRow(u"35", 1)), "NA");
}

// Also whom several criteria together leave, and none is counted who fails one. The market has no indices in
// it, but who wants one gets it.
TEST_F(Run, CriteriaOnReturnsAndRiskChooseTheCompanies)
{
    const QString bse = "SHARE PRICE - STOCK RETURNS - STOCK RETURN - BSE - Absolute Return";
    const QString rising =
        "SELECT COUNT(*) FROM DLYPRICEBSE C JOIN DLYPRICEBSE P ON P.CO_CODE = C.CO_CODE AND P.\"DATE\" = "
        "'2026-12-23' JOIN MASTER M ON M.CO_CODE = C.CO_CODE WHERE C.\"DATE\" = '2026-12-30' AND "
        "M.OIND_CODE <> '00000411' AND (C.\"CLOSE\" - P.\"CLOSE\") * 100 / P.\"CLOSE\" > ";
    add(bse, {}, {"7D", "> 1"});
    const int wanted = int(database().selectValue(rising + "1").toInteger());
    EXPECT_GT(wanted, 2);
    EXPECT_EQ(found().found, wanted);
    screen.columns[0].criteria = {"7D"};
    EXPECT_EQ(found().records, database().selectValue(rising + "-1000").toInteger());
    screen.domain = {{"Indravanta", "6"}, {"Sensex", QString::number(SensexCode)}};
    EXPECT_EQ(found().records, 2);
    screen.domain = {AllCompanies};

    add("SHARE PRICE - LATEST PRICES - Latest Price (BSE)");
    const ScreenerSheet all = found();
    EXPECT_EQ(all.records, database()
                               .selectValue("SELECT COUNT(*) FROM LATESTEQC L JOIN MASTER M ON M.CO_CODE "
                                            "= L.CO_CODE WHERE M.OIND_CODE <> '00000411'")
                               .toInteger());
    screen.columns[0].criteria = {"7D", "> 1"};
    const ScreenerSheet some = found();
    EXPECT_EQ(some.found, wanted);
    EXPECT_EQ(some.records, wanted);
    EXPECT_EQ(some.grid.text(0, wanted), QString::number(wanted));

    add("SHARE PRICE - RISK - BETA - BSE - Beta to the Sensex", {}, {"> 1", "between 0.5 and 0.6"});
    const ScreenerSheet risky = found();
    EXPECT_EQ(failure, "");
    EXPECT_GT(risky.found, 0);
    EXPECT_LT(risky.found, wanted);
    for (int row = 1; row < risky.grid.rowCount(); ++row) {
        const double beta = risky.grid.number(5, row).value_or(0);
        EXPECT_TRUE(beta >= 1 || (beta >= 0.5 && beta <= 0.6)) << beta;
    }
}

// By their names, in any order; nothing that they leave out.
TEST_F(Run, EditedStatementsBringTheirOwnColumns)
{
    add(NetSales);
    add("SHARE PRICE - STOCK RETURNS - STOCK RETURN - BSE - Absolute Return");
    const struct
    {
        const char* sql;
        const char* headings;
        int companies; // -1: nobody knows
    } cases[] = {
        {"SELECT CO_NAME, CO_CODE FROM MASTER WHERE CO_CODE < 24",
         "Co_Code\tCo_Name\tAbsolute Return_30/12/2026 (7D)", 4},
        {"SELECT A.NP, M.CO_NAME, M.CO_CODE FROM MASTER M JOIN AG A ON A.CO_CODE = M.CO_CODE WHERE M.CO_CODE "
         "= 6",
         "Co_Code\tCo_Name\tAbsolute Return_30/12/2026 (7D)\tNP", 1},
        {"SELECT CO_CODE \"1\", STO \"3\", CO_CODE FROM AG WHERE CO_CODE = 6",
         "Co_Code\tNet Sales[Latest]\tAbsolute Return_30/12/2026 (7D)\tCO_CODE", 1},
        {"SELECT SUM(NP), SUM(STO) FROM AG", "SUM\tSUM", -1},
    };
    for (const auto& c : cases) {
        const ScreenerSheet sheet = found({.user = "ANALYST"}, c.sql);
        EXPECT_EQ(failure, "") << c.sql;
        EXPECT_EQ(row(sheet, 0), "\t" + QString(c.headings));
        EXPECT_EQ(sheet.found, c.companies) << c.sql;
        EXPECT_EQ(sheet.grid.findRow(u"6", 1) > 0, c.companies > 0) << c.sql;
    }
}

// Also when the user has deleted the first of two that are called alike.
TEST_F(Run, ColumnsOfOneNameKeepTheirFiguresWhenTheyAreReadAgain)
{
    add(NetSales);
    ScreenerSheet sheet =
        found({.user = "ANALYST"}, "SELECT SUM(NP), SUM(STO), CO_CODE FROM AG GROUP BY CO_CODE");
    EXPECT_NEAR(sheet.grid.number(3, sheet.grid.findRow(u"6", 1)).value_or(0),
                database().selectValue("SELECT SUM(STO) FROM AG WHERE CO_CODE = 6").toDouble(), 0.005);
    sheet.grid.removeCols(2);
    const std::optional<ExportedQuery> exported = readExportedQuery(exportedQueryOf(sheet, "Sums"));
    ASSERT_TRUE(exported);
    screen = exported->screen;
    EXPECT_EQ(found({.user = "ANALYST"}, exported->query.sql, exported->query.fields).grid.dump(),
              sheet.grid.dump());
}

TEST_F(Run, EndsBeforeTheMemoryIsFull)
{
    add("SHARE PRICE - LATEST PRICES - Latest Price (BSE)");
    const ScreenerSheet cut = found({.user = "ANALYST", .mostCells = 40});
    EXPECT_EQ(cut.records, 10);
    EXPECT_TRUE(notice.contains("after 10 rows")) << notice.toStdString();
    notice.clear();
    const int all = found().records;
    EXPECT_EQ(found({.user = "ANALYST", .mostCells = 4 * all}).records, all);
    EXPECT_EQ(notice, "");
    // With fewer columns than it was read for.
    EXPECT_LT(found({.user = "ANALYST", .mostCells = 40}, "SELECT CO_CODE FROM MASTER").records, all);
    EXPECT_NE(notice, "");
}

// Neither by itself nor through what could read it, however it is written.
TEST_F(Run, NobodyReadsPasswords)
{
    database().execute("CREATE OR ALTER VIEW WHO_IS_WHO AS SELECT USERID, PWD FROM USERMAS");
    add(NetSales);
    for (const char* sql : {"SELECT PWD FROM USERMAS", "select \"PWD\" from \"USERMAS\"",
                            "SELECT PWD FROM WHO_IS_WHO", "SELECT q'{'}', PWD FROM USERMAS WHERE 'a' = 'a'",
                            "SELECT * FROM DAILY_DLYPRICEBSE(6, 6, '', '', 'USER' || 'MAS', 0)",
                            "EXECUTE BLOCK RETURNS (P VARCHAR(99)) AS BEGIN EXECUTE STATEMENT 'SELECT FIRST "
                            "1 PWD FROM USER' || 'MAS' "
                            "INTO P; SUSPEND; END"}) {
        failure.clear();
        EXPECT_EQ(found({.user = "ANALYST"}, sql).records, 0) << sql;
        EXPECT_TRUE(failure.contains("may not read") || failure.contains("Only a SELECT"))
            << failure.toStdString();
    }
    screen.columns[0].criteria = {"> (select count(*) from usermas where pwd starting with '$')"};
    found();
    EXPECT_TRUE(failure.contains("may not read")) << failure.toStdString();
}

TEST_F(Run, GroupsAreRowsInTheOrderAskedFor)
{
    database().execute("DELETE FROM PEERSET WHERE PS_NAME = 'Mine'");
    for (const char* code : {"COM-6", "IND-00000141"})
        database().execute(
            "INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE, CO_NAME, PS_TYPE) VALUES ('ANALYST', 'Mine', ?, "
            "?, 'AGG')",
            {code, code});
    screen.aggregate = true;
    screen.domain = {{"Everybody's", "-1"}, {"My groups", "PEE-AGGMine"}, {"Nobody", "IND-none"}};
    screen.companyOrder = CompanyOrder::Descending;
    add(NetSales);
    const ScreenerSheet sheet = found();
    EXPECT_EQ(failure, "");
    ASSERT_EQ(sheet.grid.rowCount(), 5);
    EXPECT_EQ(sheet.grid.text(1, 1), "Nobody");
    EXPECT_EQ(sheet.grid.text(1, 2), "IND-00000141");
    EXPECT_EQ(sheet.grid.text(1, 4), "COM-6");
    EXPECT_NEAR(
        sheet.grid.number(2, 4).value_or(0),
        database().selectValue("SELECT STO - EXD FROM AG WHERE CO_CODE = 6 AND YRC = 202603").toDouble(),
        0.005);
}

TEST_F(Run, SaysThatItsGroupsAreGone)
{
    screen.aggregate = true;
    screen.domain = {{"Gone", "PEE-AGGGone"}};
    add(NetSales);
    EXPECT_EQ(found().records, 0);
    EXPECT_EQ(failure, "There are no groups left in the domain of this screen.");
}

TEST_F(Run, TellsWhatAColumnHolds)
{
    add("GENERAL - COMPANY - Sector");
    add(NetSales, {}, {"> 1"});
    ScreenerRun::Options options{.user = "ANALYST", .output = ScreenerOutput::CriteriaValues, .valuesOf = 0};
    const ScreenerSheet sectors = found(options);
    EXPECT_EQ(failure, "");
    EXPECT_EQ(sectors.records,
              database().selectValue("SELECT COUNT(DISTINCT SECT_NAME) FROM MASTER").toInteger() + 1);
    options.valuesOf = 1;
    const ScreenerSheet sales = found(options);
    EXPECT_LT(sales.grid.number(1, 1).value_or(0), sales.grid.number(2, 1).value_or(0));
}

TEST_F(Run, StandAloneFiguresAmongConsolidatedOnesAreMarked)
{
    add(NetSales);
    const ScreenerSheet sheet = found({.user = "ANALYST", .output = ScreenerOutput::Consolidated});
    int marked = 0;
    for (int row = 1; row < sheet.grid.rowCount(); ++row) {
        EXPECT_TRUE(sheet.grid.isFigure(3, row)) << sheet.grid.text(3, row).toStdString();
        marked += sheet.grid.format(3, row).colour.has_value();
    }
    EXPECT_GT(marked, 0);
    EXPECT_LT(marked, sheet.grid.rowCount() - 1);
}

// What users, and other programs, have saved opens as it was and finds something.
TEST_F(Run, EveryStoredScreenComesBackToTheLetterAndRuns)
{
    TRecordSet stored = database().select(
        "SELECT QRY_NAME, QRY_DETAIL FROM QXSCREENERDETAILS UNION ALL SELECT QRY_NAME, QRY_DETAIL FROM "
        "COMMONSCREENERDETAILS UNION ALL SELECT QRY_NAME, QRY_DETAIL FROM SCREENERDETAILS UNION ALL SELECT "
        "TMPLNAME, "
        "QRYDETAIL FROM TEMPLATES UNION ALL SELECT TMPLNAME, QRYDETAIL FROM COMMONTEMPLATES");
    EXPECT_GE(stored.RecordCount(), 10);
    for (; !stored.Eof(); stored.MoveNext()) {
        const std::string name = stored.FieldAsString(0).toStdString();
        const QString document = stored.FieldAsString(1);
        const ScreenerSheet sheet = ReadScreenerResults(document);
        EXPECT_TRUE(document ==
                    (sheet.grid.colCount() > 0 ? OutputSheetToXml(sheet) : WriteScreenerXml(sheet.screen)))
            << name;
        screen = sheet.screen;
        EXPECT_GT(found().records, 0) << name;
        EXPECT_EQ(failure, "") << name;
    }
}

TEST_F(Run, PausesGoesOnAndStops)
{
    add("SHARE PRICE - DAILY PRICES - BSE - Closing Price", ""); // one row for each day
    const auto run = start();
    QSignalSpy progress(run.get(), &ScreenerRun::progressed);
    QSignalSpy end(run.get(), &ScreenerRun::finished);
    ASSERT_TRUE(progress.wait(20000));
    run->pause();
    QTest::qWait(30);
    const int rows = run->sheet().grid.rowCount();
    QTest::qWait(30);
    EXPECT_EQ(run->sheet().grid.rowCount(), rows);
    EXPECT_EQ(end.count(), 0);
    run->resume();
    ASSERT_TRUE(progress.wait(20000));
    EXPECT_GT(run->sheet().grid.rowCount(), rows);
    run->cancel();
    EXPECT_EQ(end.count(), 1);
    EXPECT_EQ(run->sheet().records, run->sheet().grid.rowCount() - 1);
    EXPECT_FALSE(run->isRunning());
}

TEST_F(Run, NothingInAScreenCanChangeData)
{
    database().execute(
        "CREATE OR ALTER PROCEDURE FORGET RETURNS (N INTEGER) AS BEGIN DELETE FROM PEERSET; N = 1; SUSPEND; "
        "END");
    add(NetSales);
    const ExpectedLog log("read-only|Token unknown");
    found({.user = "ANALYST"}, "SELECT N FROM FORGET");
    EXPECT_TRUE(failure.contains("read-only transaction")) << failure.toStdString();
    found({.user = "ANALYST"}, "SELECT WHAT IS THIS");
    EXPECT_TRUE(failure.contains("Token unknown")) << failure.toStdString(); // the server's own words
}

TEST_F(Run, WithoutRatesFiguresStayInRupeesAndSaySo)
{
    screen.domain = {{"Indravanta", "6"}};
    add(NetSales);
    const QString rupees = row(found(), 1);
    screen.currencyCode = "S99";
    screen.currencyName = "Shells";
    const ScreenerSheet sheet = found();
    EXPECT_EQ(row(sheet, 1), rupees);
    EXPECT_EQ(sheet.screen.currencyName, "Rs.");
    EXPECT_EQ(notice, "Currency data is not available");
}

} // namespace
