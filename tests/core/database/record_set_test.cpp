#include "core/database/result_table.h"
#include "support/database/test_database.h"

#include <gtest/gtest.h>

namespace {

QString values(TRecordSet& set)
{
    QStringList texts;
    for (set.MoveFirst(); !set.Eof(); set.MoveNext())
        texts << set.FieldByNameAsString("SALES");
    return texts.join(' ');
}

class RecordSet : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        database = std::make_unique<TestDatabase>(QStringList{
            "CREATE TABLE HY (YRC INTEGER, NOM SMALLINT, RTYPE CHAR(3), ENDS DATE, SALES DOUBLE PRECISION)",
            "INSERT INTO HY VALUES (200803, 3, 'Q', '2008-03-31', 1)",
            "INSERT INTO HY VALUES (200903, 3, 'q', '2009-03-31', 2)",
            "INSERT INTO HY VALUES (200903, 12, 'Y', '2009-03-31', 3)",
            "INSERT INTO HY VALUES (NULL, 3, 'Q''s', NULL, 4)",
            "INSERT INTO HY VALUES (200903, 3, 'Q', '2009-03-31', 5.5)"});
    }
    static void TearDownTestSuite() { database.reset(); }
    static inline std::unique_ptr<TestDatabase> database;

    TRecordSet set = database->connection().select("SELECT * FROM HY ORDER BY SALES");
};

} // namespace

TEST_F(RecordSet, MovesBothWaysAndKeepsTheLastRowAtTheEnd)
{
    EXPECT_EQ(set.RowNo, 1);
    EXPECT_EQ(set.MoveBy(3), 3);
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "4");
    set.MoveLast();
    EXPECT_EQ(set.RowNo, 5);
    EXPECT_FALSE(set.Eof());
    set.MoveNext();
    set.MoveNext();
    EXPECT_TRUE(set.Eof());
    EXPECT_EQ(set.RowNo, 7);
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "5.5");
    set.MovePrevious();
    EXPECT_FALSE(set.Eof());
    EXPECT_EQ(set.MoveBy(-10), -5);
    EXPECT_TRUE(set.Bof());
}

TEST_F(RecordSet, HasNothingBeyondItsRows)
{
    for (const int row : {-1, 5, 100000}) {
        EXPECT_TRUE(set.table().value(row, 0).isNull()) << row;
        EXPECT_EQ(set.table().text(row, 2) + set.table().date(row, 3).toString(), "") << row;
        EXPECT_EQ(set.table().number(row, 4), 0) << row;
    }
}

TEST_F(RecordSet, FiltersByTextOfComparisons)
{
    const struct
    {
        const char* filter;
        const char* rows;
    } cases[] = {{"YRC =200903 and nom=3", "2 5.5"},
                 {"RTYPE= 'Q'", "1 2 5.5"},
                 {"\"Rtype\" = 'q''S'", "4"},
                 {"YRC = 200903 AND SALES > 2.5", "3 5.5"},
                 {"YRC <> 200903", "1"},
                 {"YRC =", ""},
                 {"YRC = Mar 2009", nullptr},
                 {"ENDS >= 31/03/2009 AND NOM = 12", "3"},
                 {"", "1 2 3 4 5.5"},
                 {"YRC 200903", nullptr},
                 {"YRC = 200903 OR NOM = 3", nullptr}};
    for (const auto& c : cases) {
        if (!c.rows) {
            EXPECT_THROW(set.SetFilter(c.filter), DatabaseError) << c.filter;
            continue;
        }
        set.SetFilter(c.filter);
        EXPECT_EQ(values(set), QString(c.rows)) << c.filter;
        EXPECT_EQ(set.FilteredCount(), set.RecordCount());
    }
}

TEST_F(RecordSet, FilterKeepsTheCurrentRowWhenItPasses)
{
    set.MoveBy(4);
    set.SetFilter("YRC = 200903");
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "5.5");
    set.SetFilter("YRC = 200803");
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "1");
    set.SetFiltered(false);
    set.MoveNext();
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "2");
    set.SetFilter("YRC = 190003");
    EXPECT_TRUE(set.Eof());
    EXPECT_TRUE(set.FieldByNameAsVariant("SALES").isNull());
}

TEST_F(RecordSet, FindsRowsByKey)
{
    EXPECT_TRUE(set.MoveTo({{"YRC", 200903}, {"RTYPE", "y"}}));
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "3");
    EXPECT_FALSE(set.MoveTo({{"YRC", 201003}, {"RTYPE", "Y"}}));
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "3");
    set.FilterBy({{"ENDS", QDate(2009, 3, 31)}, {"NOM", "3"}});
    EXPECT_EQ(values(set), "2 5.5");
    set.FilterBy({{"YRC", Value()}});
    EXPECT_EQ(values(set), "4");
}

TEST_F(RecordSet, SortsByColumnsThatItKeepsApart)
{
    set.SortBy({"ENDS DESC", "RTYPE", "SALES DESC"});
    EXPECT_EQ(values(set), "5.5 2 3 1 4"); // "q" is "Q", and a missing date comes last
    EXPECT_TRUE(set.MoveTo({{"SALES", 1}}));
    set.MoveNext();
    EXPECT_EQ(set.FieldByNameAsString("SALES"), "4");
    set.SetFilter("YRC = 200903");
    EXPECT_EQ(values(set), "2 3 5.5");
    set.SortBy({"SALES DESC"});
    EXPECT_EQ(values(set), "5.5 3 2");
}

TEST(SampleDatabase, OpensAsACopyOfItsOwn)
{
    const auto database = sampleDatabaseCopy();
    TRecordSet set;
    ASSERT_TRUE(database->connection().OpenRecordSet(set, "SELECT USERNAME FROM [UserMas] WHERE USERID = :ID",
                                                     {{"ID", "analyst"}}));
    EXPECT_EQ(set.RecordCount(), 1);
}
