#include "screener/model/domain.h"

#include "core/groups/peerset_file.h"
#include "screener/screener_fixture.h"

#include <QTemporaryDir>

namespace {

using Domain = ScreenerTest;

QStringList codesOf(const QList<DomainEntry>& items)
{
    QStringList codes;
    for (const DomainEntry& item : items)
        codes << item.code;
    return codes;
}

TEST_F(Domain, EachIsThereOnceAndAllCompaniesStandAlone)
{
    DomainSelection chosen;
    chosen.add(AllCompanies);
    for (const char* code : {"6", "11", "6", "17"})
        chosen.add({"Company", code});
    chosen.setTicked(0, false);
    EXPECT_EQ(codesOf(chosen.ticked()), (QStringList{"11", "17"}));
    EXPECT_EQ(chosen.entries().size(), 3);
    chosen.add({"Company", "6"}); // ticks it again
    chosen.remove({"11"});
    EXPECT_EQ(codesOf(chosen.ticked()), (QStringList{"6", "17"}));
    EXPECT_FALSE(chosen.isTicked("11"));
    chosen.add(ListedCompanies);
    EXPECT_EQ(codesOf(chosen.ticked()), QStringList("-2"));
}

TEST_F(Domain, CompaniesAreFoundByAnyOfTheirNames)
{
    const auto count = [&](const char* text, bool anywhere) {
        return findCompanies(database(), text, anywhere).size();
    };
    EXPECT_EQ(findCompanies(database(), "indravanta sw", false).value(0).code, "6"); // its former name
    EXPECT_EQ(count("switchgear", false), 0);
    EXPECT_GT(count("switchgear", true), 0);
    const auto called = [](const char* name) {
        QStringList codes;
        for (const DomainItem& company : companiesCalled(database(), name))
            codes << company.code;
        codes.sort();
        return codes.join(' ');
    };
    EXPECT_EQ(called(" D'Silva & Marlowe Chemicals Limited"), "17");
    EXPECT_EQ(called("Indravanta"), ""); // begins several
    database().execute("UPDATE MASTER SET CO_NAME = 'Navakrama Digital Ltd', ALIASMEMO = '+NAVAKRAMA DIGITAL "
                       "LTD+' WHERE CO_CODE = 89");
    EXPECT_EQ(called("Navakrama Digital Ltd"), "41 89");
}

TEST_F(Domain, AFileCarriesCompaniesToOthers)
{
    QTemporaryDir folder;
    const QString path = folder.filePath("Mine.qps");
    EXPECT_EQ(savePeersetFile(
                  path, {{"D'Silva & Marlowe Chemicals Ltd", "17"}, {QString::fromUtf8("Société"), "23"}}),
              "");
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    EXPECT_EQ(file.readAll(),
              "QuorindalePlus Peerset\r\nD'Silva & Marlowe Chemicals Ltd|17\r\nSoci\xe9t\xe9|23\r\n");
    file.write("no bar \r\nAll | 6 \r\n");
    file.close();
    const auto read = readPeersetFile(path);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->value(1), (DomainItem{QString::fromUtf8("Société"), "23"}));
    EXPECT_EQ(read->value(2), (DomainItem{"", "no bar"}));
    EXPECT_EQ(read->value(3), (DomainItem{"All ", "6"}));
    EXPECT_FALSE(readPeersetFile(folder.path()));
}

} // namespace
