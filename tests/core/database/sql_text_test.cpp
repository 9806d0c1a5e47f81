#include "core/database/sql_text.h"

#include <gtest/gtest.h>

constexpr SqlRules all =
    SqlRule::UpperCase | SqlRule::StripBrackets | SqlRule::HashLiterals | SqlRule::ShortAdminTable;

TEST(SqlText, RewritesAllButLiterals)
{
    const struct
    {
        SqlRules rules;
        const char* sql;
        const char* expected;
    } cases[] = {
        {all, "select * from [Master] where co_name = #Rohita [India]#",
         "SELECT * FROM MASTER WHERE CO_NAME = 'Rohita [India]'"},
        {all, "select \"Close\" from x where a = 'it''s #1 [b]'",
         "SELECT \"CLOSE\" FROM X WHERE A = 'it''s #1 [b]'"},
        {all, "where house = #O'Neill#", "WHERE HOUSE = 'O''Neill'"},
        {all, "select * from tTmpAdministrator where n = 'TTMPADMINISTRATOR'",
         "SELECT * FROM TTMPADMIN WHERE N = 'TTMPADMINISTRATOR'"},
        {SqlRule::StripBrackets, "select #a# from [Master]", "select #a# from Master"},
        {SqlRules(), "select [a]", "select [a]"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(rewriteSql(c.sql, c.rules), QString(c.expected));
}

TEST(SqlText, LeavesCommentsOutAndQuotesAlone)
{
    const std::pair<const char*, const char*> cases[] = {
        {"SELECT 1 -- one\nFROM T", "SELECT 1  \nFROM T"},
        {"SELECT 1/* one\n -- */FROM T --", "SELECT 1 FROM T  "},
        {"SELECT '--', \"/*\", 'it''s -- 5' - -1 FROM T", "SELECT '--', \"/*\", 'it''s -- 5' - -1 FROM T"},
    };
    for (const auto& [sql, expected] : cases)
        EXPECT_EQ(withoutComments(sql), expected);
}

TEST(SqlText, FindsParametersOutsideLiteralsAndComments)
{
    const BoundSql sql =
        findParameters("SELECT ':A', \"B:C\" /* :D */ FROM T WHERE X = :code AND Y=:Code -- :E", true);
    EXPECT_EQ(sql.text, "SELECT ':A', \"B:C\" /* :D */ FROM T WHERE X = ? AND Y=? -- :E");
    EXPECT_EQ(sql.names, std::vector<QString>({"CODE", "CODE"}));

    const QString procedure = "CREATE PROCEDURE P AS DECLARE X INT; BEGIN SELECT 1 FROM T INTO :X; END";
    EXPECT_EQ(findParameters(procedure, false).text, procedure);
}
