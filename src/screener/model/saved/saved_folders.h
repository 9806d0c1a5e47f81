#pragma once

#include "screener/model/saved/saved_kinds.h"

#include <QList>

class TFIBXConnection;

// Items name their folder by its id, which stays when the folder gets another name.
struct SavedFolder
{
    QString id;
    QString name;
    bool isOwn = false; // made by the user, who may rename and remove it
};

// The folders of saved items. Those of user kinds are seen by their maker alone, those of common kinds by
// everybody, and every kind has "General". Each change is one transaction; it throws what the database says.
class SavedFolders
{
public:
    SavedFolders(TFIBXConnection& database, const QString& user) : m_database(database), m_user(user) {}

    QList<SavedFolder> of(const SavedKind& kind) const; // "General" first
    QString idOf(const SavedKind& kind, const QString& name) const;

    // As the name or id of another folder that the user or, of common kinds, anybody has. Two folders with
    // one id would share their items.
    bool isTaken(const SavedKind& kind, const QString& name) const;
    bool isTakenAnywhere(const QString& name) const; // by any user, for any kind
    void add(const QList<const SavedKind*>& kinds, const QString& name);
    void rename(const SavedKind& kind, const QString& id, const QString& name);

    // Its items go to "General". When that has one of the same name, nothing changes, and the name comes
    // back.
    QString remove(const SavedKind& kind, const QString& id);

    // False when it may not go there: common items are moved by their author alone, and only into folders of
    // his own. Also when the folder has one of that name.
    bool move(const SavedKind& kind, const SavedItem& item, const QString& folder);

private:
    TFIBXConnection& m_database;
    const QString m_user;
};

bool isGeneral(const QString& folder);

// "General" has also what lies in a folder that is gone: a condition on the kind's table.
QString isInGeneral(const SavedKind& kind, SqlValues& values, const QString& user);
