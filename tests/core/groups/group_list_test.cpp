#include "core/groups/group_list.h"

#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

class GroupListTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { session = std::make_unique<TestSession>(); }
    static void TearDownTestSuite() { session.reset(); }
    static inline std::unique_ptr<TestSession> session;
};

} // namespace

TEST_F(GroupListTest, FindsWhatIsTyped)
{
    const struct
    {
        const char* kind;
        const char* typed;
        bool like;
        QStringList names;
    } cases[] = {
        {"COMPANY", "INDRAVANTA E", false, {"Indravanta Electricals Ltd"}},
        {"COMPANY", "d's", false, {"D'Silva & Marlowe Chemicals Ltd"}},
        // Begins with the word, or holds it.
        {"COMPANY", "chem", true, {"D'Silva & Marlowe Chemicals Ltd", "Jayasamudra Chemicals Ltd"}},
        {"COMPANY", "marlowe", false, {"D'Silva & Marlowe Chemicals Ltd"}},
        // By its former name, which its new one does not hold.
        {"COMPANY", "Indravanta Sw", false, {"Indravanta Switchgear Ltd"}},
        {"COMPANY-LISTED", "Indravanta Comp", false, {}},
        {"HOUSE", "indra", false, {"4-Indravanta Group", "4-Indravalaya Group", "4-Indravihari Group"}},
        {"INDUSTRY", "electrical e", false, {"6-Electrical Equipment"}},
        {"INDUSTRY", "6-elec", false, {"6-Electrical Equipment"}}, // as it is shown
        {"LOCATION", "delhi", false, {"3-Delhi", "4-New Delhi"}},
        {"PEERSET", "list", false, {"Watch List"}},
        {"BANKER", "bank o", false, {"Bank of Saurashtra Coast", "National Bank of Konkan"}},
        {"COMPANY", "no such company", true, {}},
    };
    for (const auto& search : cases) {
        SCOPED_TRACE(search.kind + std::string(" ") + search.typed);
        const GroupList::Found found = GroupList(search.kind).find(search.typed, search.like);
        QStringList expected = search.names;
        expected.sort();
        QStringList names = found.names;
        names.sort();
        EXPECT_EQ(names, expected);
        EXPECT_EQ(found.codes.size(), names.size());
    }
    EXPECT_EQ(GroupList("BANKER").find("ma").names.first(), "Malwa Union Bank"); // not that of Himavat
    const GroupList::Found houses = GroupList("HOUSE").find({});
    EXPECT_EQ(houses.names.first(), "Fact Sheet - All Houses");
    EXPECT_EQ(houses.codes.first(), GroupList::AllOfKind);
    EXPECT_EQ(houses.codes.value(houses.names.indexOf("4-Indravanta Group")), "4-INDAA");
}

TEST_F(GroupListTest, EveryKindCanBeRead)
{
    for (const char* kind :
         {"ACTIVE SET", "R & D EXPENDITURE", "MARKET CAP (LARGE)", "REGISTRAR", "BANKER", "RATING", "COUNTRY",
          "INDICES", "STOCK EXCHANGE", "AUDITORS", "DIRECTORS", "COMMON PEERSET", "QX PEERSET", "SECTOR"})
        EXPECT_GT(GroupList(kind).find({}).names.size(), 1) << kind;
    for (const char* kind : {"POWER & FUEL", "PRODUCT", "MUTUAL FUND", "BULLETIN", "COMMODITY"})
        EXPECT_EQ(GroupList(kind).find("no such thing").names.size(), 0) << kind;
    EXPECT_EQ(GroupList("COMMODITY", "PRICE").find("x").names.size(), 0);
    const QStringList volume = GroupList("VOLUME").find({}).names;
    EXPECT_TRUE(volume.contains("BSE_SENSEX"));
    EXPECT_FALSE(volume.contains("BSE_200"));
}

TEST_F(GroupListTest, SignsAreNoPatterns)
{
    (*session)->execute("INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE, PS_TYPE) "
                        "VALUES ('ANALYST', 'C# 50% [old] _ peers', '6', 'COM')");
    const GroupList peersets("PEERSET");
    for (const char* typed : {"#", "50%", "[", "]", "_"})
        EXPECT_EQ(peersets.find(typed).names, QStringList("C# 50% [old] _ peers")) << typed;
}
