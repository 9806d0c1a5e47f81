#pragma once

#include "core/groups/company_groups.h"

#include <QList>

class TFIBXConnection;

// The companies that somebody works on, chosen by kind: houses, industries, bankers, peer sets, ... The table
// MODULES says which kinds there are and where their groups stand.

struct DomainItem
{
    QString name;
    QString code;

    bool operator==(const DomainItem&) const = default;
};

struct DomainKind
{
    QString name;      // "Industry"
    QString shortName; // "IND", with which the codes of its groups begin: "IND-00000141"
    QString nameField;
    QString codeField;
    QString table;
    QString linkField; // of the table that groups must have a row in, where there is one
    QString linkTable;
    QString linkWith;
};

QList<DomainKind> domainKinds(TFIBXConnection& database); // also activities, materials and products
// The groups of a kind by name. Peer sets are the user's own; with groups in them, only where they are
// wanted.
QList<DomainItem> groupsOf(TFIBXConnection& database, const DomainKind& kind, const QString& user,
                           bool withGroupSets = false);

// The companies behind a code: "IND-00000141" a group, "PEE-COMWatch List" a peer set, "6" or "COM-6" one
// company,
// "-1" all and "-2" the listed ones. Nothing for a code that cannot be one. Its values stand in the text,
// because others embed it.
CompanyCodes BuildDomainCodeSql(TFIBXConnection& database, const QString& code, const QString& user);
QList<DomainItem> companiesOf(TFIBXConnection& database, const QString& code, const QString& user); // by name
// Those with a name, of today or former, that begins with the text or holds it anywhere; by name.
QList<DomainItem> companiesNamed(TFIBXConnection& database, const QString& text, bool anywhere,
                                 bool areListed);
