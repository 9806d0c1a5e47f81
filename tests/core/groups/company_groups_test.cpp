#include "core/groups/company_groups.h"

#include "core/groups/domains.h"
#include "support/database/test_session.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

namespace {

class CompanyGroupsTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { session = std::make_unique<TestSession>(); }
    static void TearDownTestSuite() { session.reset(); }
    static inline std::unique_ptr<TestSession> session;

    // What screens find in the work table.
    static QStringList filled(const CompanyCodes& companies)
    {
        EXPECT_TRUE(FillTmpCompanyTable(companies));
        return codes("SELECT CO_CODE FROM " + tmpCompanyTable() + " ORDER BY CO_CODE");
    }
    static QStringList codes(const QString& sql)
    {
        QStringList list;
        for (TRecordSet set = (*session)->select(sql); !set.Eof(); set.MoveNext())
            list << set.FieldAsString(0);
        return list;
    }
};

} // namespace

TEST_F(CompanyGroupsTest, GroupsAreTheirCompanies)
{
    const struct
    {
        const char* kind;
        const char* key;
        const char* companies; // found another way
    } cases[] = {
        {"COMPANY", "17", "SELECT 17 FROM RDB$DATABASE"},
        {"HOUSE", "4-INDAA", "SELECT CO_CODE FROM MASTER WHERE HSE_S_NAME = 'Indravanta Group' ORDER BY 1"},
        {"HOUSE", "4-31", "SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'PSUC' ORDER BY 1"},
        {"HOUSE", "2-3", "SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'PSUC' ORDER BY 1"},
        {"INDUSTRY", "6-00000141", "SELECT CO_CODE FROM MASTER WHERE OIND_CODE = '00000141' ORDER BY 1"},
        {"INDUSTRY", "00000141", "SELECT CO_CODE FROM MASTER WHERE OIND_CODE = '00000141' ORDER BY 1"},
        {"INDUSTRY", "3-2-1",
         "SELECT CO_CODE FROM MASTER WHERE OIND_CODE IN ('00000102', '00000103') ORDER BY 1"},
        {"Peerset", "capital goods",
         "SELECT CO_CODE FROM MASTER WHERE CO_CODE IN (6, 71, 77, 89, 1022) ORDER BY CO_CODE"},
        {"LOCATION", "4-0102",
         "SELECT DISTINCT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND CITY = 'Pune' ORDER BY 1"},
        {"LOCATION", "3-MH",
         "SELECT DISTINCT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND CITY IN ('Mumbai', 'Pune', 'Nagpur') "
         "ORDER BY 1"},
        {"LOCATION", "2-2",
         "SELECT DISTINCT CO_CODE FROM COMAD WHERE \"TYPE\" = 'RGO' AND CITY IN ('Kolkata', 'Durgapur', "
         "'Jamshedpur', 'Bhubaneswar') ORDER BY 1"},
        {"INDICES", "BSE - B2 Group",
         "SELECT CO_CODE FROM MASTER WHERE SC_GROUP STARTING 'B' AND SC_GROUP <> 'B1' ORDER BY 1"},
        {"INDICES", "bse_sensex", "SELECT CO_CODE FROM MASTER WHERE BSE_SENSEX = 'Y' ORDER BY 1"},
    };
    for (const auto& group : cases) {
        SCOPED_TRACE(group.kind + std::string(" ") + group.key);
        const QStringList expected = codes(group.companies);
        EXPECT_FALSE(expected.isEmpty());
        EXPECT_EQ(filled(GetCoCodeList(group.kind, group.key)), expected);
    }
    for (const char* kind : {"BANKER", "COUNTRY", "STOCK EXCHANGE", "AUDITORS", "DIRECTORS", "RATING",
                             "REGISTRAR", "LOCATION", "COMMON PEERSET", "QX PEERSET", "HOUSE"}) {
        SCOPED_TRACE(kind);
        EXPECT_TRUE(filled(GetCoCodeList(kind, "3-99")).isEmpty());
    }
}

TEST_F(CompanyGroupsTest, PeersetsMayHaveRowsWithoutACompany)
{
    for (const char* code : {"17", "", "Total"})
        (*session)->execute(
            "INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE, PS_TYPE) VALUES ('ANALYST', 'Sheet', ?, 'COM')",
            {code});
    EXPECT_EQ(filled(GetCoCodeList("PEERSET", "Sheet")), QStringList("17"));
    EXPECT_EQ(companiesOf(session->connection(), "PEE-COMSheet", "ANALYST").size(), 1);
}

TEST_F(CompanyGroupsTest, NamesOfPeersetsAreNoSql)
{
    for (const char* name : {"Chemicals #1", "D'Silva", "100%", "[old] peers", "x' OR 'a' = 'a"}) {
        SCOPED_TRACE(name);
        (*session)->execute(
            "INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE, PS_TYPE) VALUES ('ANALYST', ?, '17', "
            "'COM')",
            {name});
        EXPECT_EQ(filled(GetCoCodeList("PEERSET", name)), QStringList("17"));
    }
    // Keys that are numbers elsewhere or name a column.
    for (const char* kind : {"COMPANY", "STOCK EXCHANGE", "RATING", "INDICES"})
        EXPECT_TRUE(GetCoCodeList(kind, "1 OR 1 = 1").isEmpty()) << kind;
    EXPECT_TRUE(GetCoCodeList("INDICES", "CO_NAME").isEmpty());
}

TEST_F(CompanyGroupsTest, FailedFillTellsAndKeepsWhatWasThere)
{
    const QStringList house = filled(GetCoCodeList("HOUSE", "4-INDAA"));
    const ExpectedLog refused("NO_SUCH_TABLE");
    EXPECT_FALSE(FillTmpCompanyTable({"SELECT CO_CODE FROM NO_SUCH_TABLE", {}}));
    EXPECT_EQ(codes("SELECT CO_CODE FROM " + tmpCompanyTable() + " ORDER BY CO_CODE"), house);
    EXPECT_TRUE(filled({}).isEmpty());
}

TEST_F(CompanyGroupsTest, IndustriesOfBothCodings)
{
    const QString both = GetIndustryCoCodes("00000141,00000231", false);
    EXPECT_TRUE(both.startsWith("6,11")) << both.toStdString();
    EXPECT_EQ(GetIndustryCoCodes("141,231", true), both);
    EXPECT_EQ(GetIndustryCoCodes("x'", false), "-1");
}
