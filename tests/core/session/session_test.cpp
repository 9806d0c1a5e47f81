#include "core/session/session.h"

#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

class SessionTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        database = std::make_unique<TestDatabase>(QStringList{
            "CREATE TABLE USERMAS (USERID VARCHAR(60), NOOFREPORTS VARCHAR(10), FINANCE_YEARS VARCHAR(10), "
            "HISTORY_DAYS VARCHAR(10), CURR_CODE VARCHAR(20), VALUESIN VARCHAR(10), COLOR_INDEX VARCHAR(10), "
            "CHECK_FOR_LATEST_UPDATES CHAR(1), PROMPT_CONNECTION CHAR(1), SPREADEXP VARCHAR(5), DOCEXP "
            "VARCHAR(5), "
            "YEAREND VARCHAR(5), FINSORTORDER VARCHAR(10), SPLITSCREENS CHAR(1), HOTKEY VARCHAR(99), "
            "DEFAULTTAB VARCHAR(99))",
            "INSERT INTO USERMAS (USERID) VALUES ('NEW')",
            "INSERT INTO USERMAS VALUES ('FULL', ' 3 ', '10', '30', 's17 ', 'Mn.', '4', 'T', 'F', '2', '3', "
            "'F', "
            "'Asc', 'T', 'Print=Ctrl+P,', 'TabNews')",
            "INSERT INTO USERMAS (USERID, NOOFREPORTS, FINANCE_YEARS, SPLITSCREENS, FINSORTORDER) VALUES "
            "('BAD', 'x', 'ten', 't', 'Newest')",
            "INSERT INTO USERMAS (USERID, FINANCE_YEARS) VALUES ('MANY', '500')"});
    }
    static void TearDownTestSuite() { database.reset(); }
    static inline std::unique_ptr<TestDatabase> database;

    static UserSettings settingsOf(const char* user)
    {
        return readUserSettings(
            database->connection().select("SELECT * FROM USERMAS WHERE USERID = :ID", {{"ID", user}}));
    }
};

} // namespace

TEST_F(SessionTest, NullGivesTheDefaults)
{
    const UserSettings settings = settingsOf("NEW");
    EXPECT_EQ(settings.currCode, "S17");
    EXPECT_EQ(settings.valuesIn, "Cr.");
    EXPECT_EQ(settings.financeYears, 5);
    EXPECT_EQ(settings.historyDays, -1);
    EXPECT_EQ(settings.yearEnd, "C");
    EXPECT_TRUE(settings.newestYearFirst());
    EXPECT_FALSE(settings.splitScreens);
    EXPECT_TRUE(settings.multiCols);
}

TEST_F(SessionTest, AnOlderDatabaseMayLackColumns)
{
    const UserSettings settings =
        readUserSettings(database->connection().select("SELECT VALUESIN FROM USERMAS WHERE USERID = 'FULL'"));
    EXPECT_EQ(settings.valuesIn, "Mn.");
    EXPECT_EQ(settings.currCode, "S17");
    EXPECT_EQ(settings.noOfReports, 1);
    EXPECT_FALSE(settings.splitScreens);
}

TEST_F(SessionTest, EveryColumnIsRead)
{
    const UserSettings settings = settingsOf("FULL");
    EXPECT_EQ(settings.noOfReports, 3);
    EXPECT_EQ(settings.financeYears, 10);
    EXPECT_EQ(settings.historyDays, 30);
    EXPECT_EQ(settings.currCode, "S17");
    EXPECT_EQ(settings.valuesIn, "Mn.");
    EXPECT_EQ(settings.colorIndex, "4");
    EXPECT_TRUE(settings.checkForLatestUpdates);
    EXPECT_FALSE(settings.promptConnection);
    EXPECT_EQ(settings.spreadExp + settings.docExp + settings.yearEnd, "23F");
    EXPECT_FALSE(settings.newestYearFirst());
    EXPECT_TRUE(settings.splitScreens);
    EXPECT_EQ(settings.hotKey, "Print=Ctrl+P,");
    EXPECT_EQ(settings.defaultTab, "TabNews");
}

TEST_F(SessionTest, UnreadableNumbersLockNobodyOut)
{
    EXPECT_EQ(settingsOf("BAD").noOfReports, 1);
    EXPECT_EQ(settingsOf("BAD").financeYears, 5);
    EXPECT_FALSE(settingsOf("BAD").splitScreens);
    EXPECT_TRUE(settingsOf("BAD").newestYearFirst());
    EXPECT_EQ(settingsOf("MANY").financeYears, 5);
}

TEST(Session, UserOfTheSampleDatabaseIsLoggedIn)
{
    {
        TestSession session;
        EXPECT_EQ(g_UserId, "ANALYST");
        EXPECT_FALSE(g_CurrCode.isEmpty());
        TRecordSet set;
        ASSERT_TRUE(g_Connection->OpenRecordSet(
            set,
            "select first :n yrc, \"Year\" from ag where co_code = (select first 1 co_code from ag) "
            "order by yrc desc",
            {{"N", g_FinanceYears}}));
        EXPECT_EQ(set.RecordCount(), g_FinanceYears);
    }
    EXPECT_EQ(g_UserId, "");
}

TEST(Session, FirstYearFollowsTheNumberOfYears)
{
    const Session before = g_Session;
    g_Session.setFinanceYears(5, QDate(2010, 12, 31));
    EXPECT_EQ(g_FinanceYears, 5);
    EXPECT_EQ(g_FirstFinYear, 2006);
    g_Session = before;
}
