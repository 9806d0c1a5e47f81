#pragma once

#include "core/groups/domains.h"
#include "screener/model/screener_definition.h"

// The companies or groups that somebody gathers for a screen, each once. What is unticked stays in the list
// and doesn't count. All companies, or all listed ones, stand alone.
class DomainSelection
{
public:
    struct Entry
    {
        DomainEntry item;
        bool isTicked = true;
    };

    const QList<Entry>& entries() const { return m_entries; }
    QList<DomainEntry> ticked() const;
    bool isTicked(const QString& code) const;
    bool isWhole() const; // all or all listed companies

    void add(const DomainEntry& item);
    void remove(const QStringList& codes);
    void setTicked(int index, bool on);
    void setAllTicked(bool on);
    void clear();
    void set(const QList<DomainEntry>& items);

private:
    QList<Entry> m_entries;
    QHash<QString, int> m_places; // by code
};

inline const DomainEntry AllCompanies{"All Companies", "-1"};
inline const DomainEntry ListedCompanies{"Listed Companies", "-2"};
bool isWholeDomain(const QString& code); // of one of these

QString codeAmongGroups(const QString& code); // a company stands there as "COM-6"

// How many companies have a name, of all and of the listed ones.
struct CompanyCounts
{
    int all = 0;
    int listed = 0;
};
CompanyCounts countCompanies(TFIBXConnection& database);

// Companies of a sheet may lack their names: users delete columns, and edited statements leave them out.
QList<DomainEntry> withNames(TFIBXConnection& database, QList<DomainEntry> companies);

// By any of their names that begins with the text, or holds it.
QList<DomainItem> findCompanies(TFIBXConnection& database, const QString& text, bool anywhere);
// Those that are called so, or the only one that was. Some have the same name, such as a delisted one.
QList<DomainItem> companiesCalled(TFIBXConnection& database, const QString& text);
