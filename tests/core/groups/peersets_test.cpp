#include "core/groups/active_set.h"
#include "core/groups/company_groups.h"
#include "core/groups/peersets.h"

#include "support/database/test_session.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

namespace {

QStringList companiesOf(const QString& peerset)
{
    QStringList codes;
    const CompanyCodes companies = GetCoCodeList("PEERSET", peerset);
    for (TRecordSet set = g_Connection->select(companies.sql + " ORDER BY 1", companies.values); !set.Eof();
         set.MoveNext())
        codes << set.FieldAsString(0);
    return codes;
}

} // namespace

TEST(Peersets, AreOverwrittenOrExtended)
{
    const TestSession session;
    ActiveSet companies;
    companies.add("Indravanta Electricals Ltd", "6");
    companies.add("D'Silva & Marlowe Chemicals Ltd", "17");
    companies.add("Indravanta Switchgear Ltd", "6");        // its former name
    companies.add("D'Silva & Marlowe Chemicals Ltd", "18"); // merged into the other
    ASSERT_EQ(companies.codes(), (QStringList{"6", "17", "18"}));
    companies.removeAt(2);
    EXPECT_TRUE(companies.isModified());

    EXPECT_FALSE(peersetExists("Bob's #1"));
    savePeerset("Bob's #1", {companies.names(), companies.codes()}, false);
    EXPECT_TRUE(peersetExists("BOB'S #1"));
    savePeerset("bob's #1", {{"D'Silva", "Neeladhvani Bank Ltd"}, {"17", "11"}}, true);
    EXPECT_EQ(companiesOf("Bob's #1"), (QStringList{"6", "11", "17"}));
    savePeerset("Bob's #1", {{"Neeladhvani Bank Ltd"}, {"11"}}, false);
    EXPECT_EQ(companiesOf("Bob's #1"), QStringList("11"));
}

TEST(Peersets, AreForOneOrForEverybody)
{
    const TestSession session;
    savePeerset("Steel", {{"Rohita", "Group"}, {"COM-6", "IND-1"}}, false,
                {PeersetOwner::User, PeersetOwner::Common}, true);
    EXPECT_TRUE(peersetExists("steel", PeersetOwner::Common));
    savePeerset("Steel", {{"Indravanta"}, {"6"}}, false, {PeersetOwner::Common});
    EXPECT_EQ(companiesOfPeerset("Steel", PeersetOwner::Common).codes, QStringList("6"));
    EXPECT_EQ(companiesOfPeerset("Steel", PeersetOwner::Common).names, // whatever it was called then
              QStringList("Indravanta Electricals Ltd"));
    EXPECT_TRUE(companiesOfPeerset("Steel").codes.isEmpty()); // the user's own still holds groups
    EXPECT_TRUE(peersetExists("Steel"));
}

TEST(Peersets, HaveEachCompanyOnce)
{
    const TestSession session;
    // Another program has saved one of them twice.
    EXPECT_EQ(companiesOfPeerset("Dealer's Choice").codes, (QStringList{"77", "71"}));
}

TEST(Peersets, ANewOneReplacesNoneThatSomebodyElseHasJustSaved)
{
    const TestSession session;
    const QList common{PeersetOwner::Common};
    savePeerset("Steel", {{"Indravanta"}, {"6"}}, false, common, false, true);
    EXPECT_THROW(savePeerset("Steel", {{"Bank"}, {"11"}}, false, common, false, true), DatabaseError);
    EXPECT_EQ(companiesOfPeerset("Steel", PeersetOwner::Common).codes, QStringList("6"));
}

TEST(Peersets, StayWholeWhenSavingFails)
{
    const TestSession session;
    const QStringList before = companiesOf("Watch List");
    ASSERT_FALSE(before.isEmpty());
    const QString tooLong(400, 'x');
    const ExpectedLog refused("string truncation");
    EXPECT_ANY_THROW(savePeerset("Watch List", {{"a", tooLong}, {"1", "2"}}, false));
    EXPECT_EQ(companiesOf("Watch List"), before);
}
