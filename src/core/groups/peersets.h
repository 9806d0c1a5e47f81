#pragma once

#include <QObject>
#include <QStringList>

// The user's own peer sets: companies kept under a name. Upper and lower case make no difference in it.

bool peersetExists(const QString& name);

struct PeersetCompanies
{
    QStringList names;
    QStringList codes;
};
PeersetCompanies companiesOfPeerset(const QString& name); // by name; without the groups that a set may hold
// Puts these companies into the set, made when it is new; without `keepOthers` nothing else stays in it. All
// of it is stored or, when the database refuses, nothing: then it throws.
void savePeerset(const QString& name, const QStringList& companyNames, const QStringList& companyCodes,
                 bool keepOthers);

class PeersetChanges : public QObject
{
    Q_OBJECT

signals:
    void changed(); // a set was saved
};
PeersetChanges& peersetChanges();
