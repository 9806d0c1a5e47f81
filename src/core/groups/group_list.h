#pragma once

#include <QList>
#include <QStringList>

// What the company selector offers for one kind of entity: all its names with their codes, read once and then
// searched while the user types.
//
//   const GroupList houses("HOUSE");
//   houses.find("indra").names; // 4-Indravanta Group, ...
class GroupList
{
public:
    static constexpr const char* AllOfKind = "1-999999"; // code of "Fact Sheet - All Houses"

    struct Found
    {
        QStringList names;
        QStringList codes;
    };

    GroupList() = default;
    // The kind is a text of the module list in capitals. With a sub-module, the commodities that have it.
    explicit GroupList(const QString& kind, const QString& subModule = {});

    // Companies, houses and industries whose names begin with the text, or hold it anywhere when asked so or
    // when none begins with it; other kinds always by any part, those that begin with it first. A company is
    // also found by its other and former names. Without a text: all, led by the fact sheet of the kind.
    Found find(const QString& text, bool anywhere = false) const;

    static QString prompt(const QString& kind);    // "Enter House Name"
    static QString allOfKind(const QString& kind); // "Fact Sheet - All Houses"
    static bool isCompany(const QString& kind);    // COMPANY, COMPANY-LISTED, ACTIVE SET

private:
    struct Entry
    {
        QString name;
        QString code;
        QString searched;
        QString oldName;
    };

    QList<Entry> matches(const QString& text) const;

    QList<Entry> m_entries;
    QString m_factSheet;
};
