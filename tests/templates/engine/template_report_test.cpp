#include "templates/engine/template_report.h"

#include "platform/text/format_number.h"
#include "support/expected_log.h"
#include "support/screen_test.h"

namespace {

constexpr int WithGaps = 53; // no accounts for 2020 and 2023, no results for the year to March 2026

// Templates of a few rows in the tables of a supplied one.
class TemplateReportTest : public ScreenTest
{
protected:
    TemplateReportTest()
    {
        run("DELETE FROM SCHEDULEFMTSTAND");
        run("DELETE FROM SCHEDULEDETSTAND");
    }

    void section(int id, int row, int periods = 0, const QString& condition = {})
    {
        database().execute(
            "INSERT INTO SCHEDULEFMTSTAND (SCHID, ROWNO, COLNO, COLMERGE, FORMAT, PERIODTYPE, PERIOD, QUERY) "
            "VALUES (?, ?, 0, 6, 'GRID', ?, ?, ?)",
            {id, row, periods ? Value("YRC") : Value(), periods ? Value(periods) : Value(), condition});
    }
    // Values stand from column 1 on, below the row of their section.
    void figures(int id, int row, const QString& field, const QString& table, bool growth = false)
    {
        database().execute("INSERT INTO SCHEDULEDETSTAND (SCHID, ROWNO, COLNO, FIELDNAME, FIELDFROM, "
                           "GROWTHFLD) VALUES (?, ?, 1, ?, ?, ?)",
                           {id, row, field, table, growth ? "T" : "F"});
    }
    void expression(int id, int row, int column, const QString& text, const QString& rule = {})
    {
        database().execute("INSERT INTO SCHEDULEDETSTAND (SCHID, ROWNO, COLNO, GRIDEXPR, CRITERIAQUERY, "
                           "EXPR) VALUES (?, ?, ?, ?, ?, 1)",
                           {id, row, column, text, rule});
    }
    static GridDocument fill(int company, const TemplateOptions& options = {})
    {
        const TemplateLayout layout =
            readTemplate(database(), {"SCHEDULEFMTSTAND", "SCHEDULEDETSTAND"}, options);
        return fillTemplate(database(), layout, company).grid;
    }
    static void run(const char* sql) { database().execute(sql); }
    static QString sql(const QString& text) { return database().selectValue(text, {WithGaps}).toString(); }
};

TEST_F(TemplateReportTest, FiguresStandBelowTheirOwnPeriod)
{
    section(1, 0, 4);
    figures(1, 1, "YRC", "AG");
    figures(1, 2, "STO - EXD", "AG");
    figures(1, 3, "STO - EXD", "AG", true);
    section(2, 4, 4); // a section of its own, with results alone
    figures(2, 1, "STOHYL", "HY3");
    section(3, 6, 3); // quarters are no years
    figures(3, 1, "STOHYL", "QUARTERLY");

    const GridDocument grid = fill(WithGaps);
    const QStringList years = {"202603", "202503", "202403", "202203"};
    for (int column = 1; column <= 4; ++column) {
        const QString year = years.at(column - 1);
        SCOPED_TRACE(year.toStdString());
        EXPECT_EQ(grid.text(column, 1), year);
        EXPECT_EQ(grid.colData(column).period, year.toInt());
        const auto rounded = [](const QString& figure) {
            return figure.isEmpty() ? figure : formatNumber(figure.toDouble(), u"0.00");
        };
        EXPECT_EQ(grid.text(column, 2),
                  rounded(sql("SELECT STO - EXD FROM AG WHERE CO_CODE = ? AND YRC = " + year)));
        const QString change = rounded(sql("SELECT ((A.STO - A.EXD) / (B.STO - B.EXD) - 1) * 100 FROM AG A "
                                           "JOIN AG B ON B.CO_CODE = A.CO_CODE "
                                           "AND B.YRC = A.YRC - 100 WHERE A.CO_CODE = ? AND A.YRC = " +
                                           year));
        EXPECT_EQ(grid.text(column, 3), change.isEmpty() ? "NA" : change);
        EXPECT_EQ(grid.text(column, 5),
                  rounded(sql("SELECT STOHYL FROM HY3 WHERE CO_CODE = ? AND YRC = " + year)));
    }
    EXPECT_TRUE(grid.isEmpty(1, 5));
    EXPECT_EQ(grid.number(1, 7),
              sql("SELECT FIRST 1 STOHYL FROM QUARTERLY WHERE CO_CODE = ? ORDER BY YRC DESC").toDouble());

    TemplateOptions oldestFirst;
    oldestFirst.oldestFirst = true;
    EXPECT_EQ(fill(WithGaps, oldestFirst).text(3, 5), grid.text(2, 5));
    EXPECT_EQ(fill(WithGaps, oldestFirst).text(1, 2), grid.text(4, 2));
}

TEST_F(TemplateReportTest, ExpressionsFollowTheFiguresTheyRead)
{
    section(1, 0);
    for (const auto& [row, figure] : {std::pair(0, "12"), {1, "200"}, {2, "100"}, {3, "'no figure'"}})
        figures(1, row, figure, "MASTER");
    section(2, 4);
    const struct
    {
        const char* rule;
        const char* expression;
        const char* shown;
    } cases[] = {
        {"", "(1,1-1,2)/1,2*100", "100.00"},
        {"CAGR", "[1,1],[1,2]", "7.18"},
        {"CAGR", "[1,1],[1,3]", "0.00"},
        {"INCREASE", "[1,1],[1,2]", "100.00"},
        {"DECREASE", "[1,1],[1,2]", "0.00"},
        {"CONCAT", "(1|1)|(1|2)", "200-100"},
        {"CONCAT", "(1|2)|(1|1)", ""},
        {"", "1,1+sales", ""}, // only its own cell
        {"", "1", ""},
        {"", "(1,1)", "200.00"},
    };
    for (int i = 0; i < int(std::size(cases)); ++i)
        expression(2, i, 2, cases[i].expression, cases[i].rule);
    const GridDocument grid = fill(6);
    for (int i = 0; i < int(std::size(cases)); ++i)
        EXPECT_EQ(grid.text(2, 4 + i).toStdString(), cases[i].shown) << cases[i].rule << cases[i].expression;
    EXPECT_EQ(grid.formula(2, 4), "(B2-B3)/B3*100");
}

// "+COCODE+" is the company; what the server refuses leaves its own cells empty.
TEST_F(TemplateReportTest, ConditionsAndRefusedStatements)
{
    section(1, -1, 2, "YRC < (SELECT MAX(X.YRC) FROM AG X WHERE X.CO_CODE = +CoCode+)");
    figures(1, 1, "YRC", "AG~1");
    figures(1, 2, "TURNOVER", "AG~2");
    figures(1, 3, "NP", "AG~3");
    figures(1, 4, "NP", "NO_SUCH_TABLE");
    section(2, 5, 0, "~SELECT CO_NAME FROM MASTER WHERE CO_CODE = +COCODE+");
    figures(2, 0, "CO_NAME", "ANY");
    section(3, 6, 0, "~DELETE FROM MASTER");
    figures(3, 0, "CO_NAME", "OTHER");
    const ExpectedLog refused("TURNOVER|NO_SUCH_TABLE|DELETE");
    const GridDocument grid = fill(6);
    EXPECT_EQ(grid.text(1, 0), "202503");
    EXPECT_TRUE(grid.isEmpty(1, 1));
    EXPECT_TRUE(grid.isNumber(1, 2));
    EXPECT_EQ(grid.text(1, 5), "Indravanta Electricals Ltd");
    EXPECT_TRUE(grid.isEmpty(1, 6));
    EXPECT_GT(database().selectValue("SELECT COUNT(*) FROM MASTER").toInteger(), 0);
}

} // namespace
