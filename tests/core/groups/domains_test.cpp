#include "core/groups/domains.h"

#include "core/groups/peersets.h"
#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

QStringList codesOf(TestSession& session, const QString& code)
{
    QStringList codes;
    for (const DomainItem& company : companiesOf(session.connection(), code, "ANALYST"))
        codes << company.code;
    return codes;
}

TEST(Domains, EveryKindHasGroupsWithTheirCompanies)
{
    TestSession session;
    const QList<DomainKind> kinds = domainKinds(session.connection());
    EXPECT_GT(kinds.size(), 8);
    for (const DomainKind& kind : kinds) {
        int companies = 0;
        for (const DomainItem& group : groupsOf(session.connection(), kind, "ANALYST"))
            companies += int(codesOf(session, group.code).size());
        EXPECT_TRUE(companies > 0 || kind.shortName == "QXP") << kind.name.toStdString();
    }
}

TEST(Domains, KnowACompanyASetAndAnIndexByTheirCodes)
{
    TestSession session;
    savePeerset("Bob's", {{"A", "B"}, {"11", "6"}}, false, {PeersetOwner::User});
    EXPECT_EQ(codesOf(session, "6"), QStringList("6"));
    EXPECT_EQ(codesOf(session, "COM-6"), QStringList("6"));
    EXPECT_EQ(codesOf(session, "PEE-COMBob's"), QStringList({"6", "11"}));
    EXPECT_GT(codesOf(session, "IDX-BSE_SENSEX").size(), 1);
    EXPECT_LT(codesOf(session, "-2").size(), codesOf(session, "-1").size());
    // What comes from shared screens is never more than a text.
    for (const char* code : {"IDX-1 = 1 OR 'Y'", "IND-x' OR '1' = '1", "PEE-COMx' OR '1' = '1", "XYZ-6", ""})
        EXPECT_TRUE(codesOf(session, code).isEmpty()) << code;
}

TEST(Domains, FindCompaniesByAnyOfTheirNames)
{
    TestSession session;
    const auto names = [&](const QString& text, bool anywhere, bool areListed) {
        QStringList names;
        for (const DomainItem& company : companiesNamed(session.connection(), text, anywhere, areListed))
            names << company.name;
        return names;
    };
    EXPECT_EQ(names("indravanta switch", false, false),
              QStringList("Indravanta Electricals Ltd")); // a former one
    EXPECT_EQ(names("d'silva", false, false), QStringList("D'Silva & Marlowe Chemicals Ltd"));
    EXPECT_EQ(names("components", false, false), QStringList());
    EXPECT_EQ(names("vanta components", true, false), QStringList("Indravanta Components Ltd"));
    EXPECT_EQ(names("vanta components", true, true), QStringList()); // it is not listed
}

} // namespace
