#include "screener/model/saved/saved_folders.h"

#include "core/database/connection.h"
#include "screener/model/saved/saved_changes.h"

namespace {

const QString General = "General";

} // namespace

bool isGeneral(const QString& folder)
{
    return folder.trimmed().compare(General, Qt::CaseInsensitive) == 0;
}

QString isInGeneral(const SavedKind& kind, SqlValues& values, const QString& user)
{
    values.add(QString(kind.caption));
    return "NOT EXISTS (SELECT 1 FROM SCREENERFOLDERS F WHERE UPPER(F.FOLDERID) = UPPER(" +
           QString(kind.table) +
           ".FOLDERNAME) AND UPPER(F.FOLDERID) <> 'GENERAL' AND UPPER(F.NODEPARENT) = UPPER(?)" +
           ownOnly(kind, values, user, "F.USERID") + ")";
}

QList<SavedFolder> SavedFolders::of(const SavedKind& kind) const
{
    QList<SavedFolder> folders = {{General, General}};
    QString sql =
        "SELECT FOLDERID, FOLDERNAME, USERID FROM SCREENERFOLDERS WHERE UPPER(NODEPARENT) = UPPER(?)";
    SqlValues values{QString(kind.caption)};
    if (kind.owner == StoreOwner::Supplied) {
        sql = "SELECT FOLDERID, FOLDERNAME, NULL FROM QXFOLDERS WHERE UPPER(PARENT) = UPPER(?) "
              "ORDER BY DISPLAYORDER";
        values = {QString(kind.caption).section(' ', 1)};
    } else {
        sql += ownOnly(kind, values, m_user) + " ORDER BY FOLDERNAME";
    }
    for (TRecordSet rows = m_database.select(sql, values); !rows.Eof(); rows.MoveNext()) {
        const SavedFolder folder{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed(),
                                 rows.FieldAsString(2) == m_user};
        if (!isGeneral(folder.id))
            folders << folder;
    }
    return folders;
}

QString SavedFolders::idOf(const SavedKind& kind, const QString& name) const
{
    for (const SavedFolder& folder : of(kind)) {
        if (folder.name.compare(name.trimmed(), Qt::CaseInsensitive) == 0)
            return folder.id;
    }
    return General; // also when somebody has just removed it
}

bool SavedFolders::isTaken(const SavedKind& kind, const QString& name) const
{
    for (const SavedFolder& folder : of(kind)) {
        if (folder.name.compare(name.trimmed(), Qt::CaseInsensitive) == 0 ||
            folder.id.compare(name.trimmed(), Qt::CaseInsensitive) == 0)
            return true;
    }
    return false;
}

bool SavedFolders::isTakenAnywhere(const QString& name) const
{
    return isGeneral(name) ||
           m_database
                   .selectValue("SELECT COUNT(*) FROM SCREENERFOLDERS WHERE UPPER(FOLDERNAME) = UPPER(?) OR "
                                "UPPER(FOLDERID) = UPPER(?)",
                                {name.trimmed(), name.trimmed()})
                   .toInteger() > 0;
}

void SavedFolders::add(const QList<const SavedKind*>& kinds, const QString& name)
{
    Transaction transaction(m_database);
    for (const SavedKind* kind : kinds)
        m_database.execute(
            "INSERT INTO SCREENERFOLDERS (USERID, FOLDERID, FOLDERNAME, NODEPARENT) VALUES (?, ?, ?, ?)",
            {m_user, name.trimmed(), name.trimmed(), QString(kind->caption)});
    transaction.commit();
    for (const SavedKind* kind : kinds)
        emit savedChanges().changed(kind->kind);
}

void SavedFolders::rename(const SavedKind& kind, const QString& id, const QString& name)
{
    m_database.execute("UPDATE SCREENERFOLDERS SET FOLDERNAME = ? WHERE FOLDERID = ? AND UPPER(NODEPARENT) = "
                       "UPPER(?) AND USERID = ?",
                       {name.trimmed(), id, QString(kind.caption), m_user});
    emit savedChanges().changed(kind.kind);
}

QString SavedFolders::remove(const SavedKind& kind, const QString& id)
{
    const QString table = kind.table, name = kind.name;
    SqlValues values{id};
    QString twice = "SELECT FIRST 1 A." + name + " FROM " + table + " A JOIN " + table + " B ON UPPER(B." +
                    name + ") = UPPER(A." + name +
                    ") WHERE UPPER(A.FOLDERNAME) = UPPER(?) AND UPPER(B.FOLDERNAME) = "
                    "'GENERAL'";
    twice += ownOnly(kind, values, m_user, "A.USERID") + ownOnly(kind, values, m_user, "B.USERID");
    Transaction transaction(m_database);
    if (const Value clash = m_database.selectValue(twice, values); !clash.isNull())
        return clash.toString().trimmed();
    values = {id};
    const QString inFolder = " WHERE UPPER(FOLDERNAME) = UPPER(?)" + ownOnly(kind, values, m_user);
    QStringList moved;
    for (TRecordSet rows = m_database.select("SELECT " + name + " FROM " + table + inFolder, values);
         !rows.Eof(); rows.MoveNext())
        moved << rows.FieldAsString(0).trimmed();
    m_database.execute(
        "DELETE FROM SCREENERFOLDERS WHERE FOLDERID = ? AND UPPER(NODEPARENT) = UPPER(?) AND USERID = ?",
        {id, QString(kind.caption), m_user});
    values = {General, id};
    ownOnly(kind, values, m_user);
    m_database.execute("UPDATE " + table + " SET FOLDERNAME = ?" + inFolder, values);
    transaction.commit();
    for (const QString& item : std::as_const(moved))
        emit savedChanges().moved(kind.kind, {kind.owner, id, item}, General);
    emit savedChanges().changed(kind.kind);
    return {};
}

bool SavedFolders::move(const SavedKind& kind, const SavedItem& item, const QString& folder)
{
    const QList<SavedFolder> folders = of(kind);
    const auto target = std::ranges::find(folders, folder, &SavedFolder::id);
    if (kind.owner == StoreOwner::Supplied || target == folders.end() || (!kind.isOfUser() && !target->isOwn))
        return false;
    const QString named =
        QString(" WHERE UPPER(%1) = UPPER(?) AND UPPER(COALESCE(FOLDERNAME, '')) = UPPER(?)").arg(kind.name);
    SqlValues there{item.name, folder};
    Transaction transaction(m_database);
    if (m_database
            .selectValue("SELECT COUNT(*) FROM " + QString(kind.table) + named + ownOnly(kind, there, m_user),
                         there)
            .toInteger() > 0)
        return false;
    const int moved = m_database.execute("UPDATE " + QString(kind.table) + " SET FOLDERNAME = ?" + named +
                                             " AND USERID = ?",
                                         {folder, item.name, item.folder, m_user});
    transaction.commit();
    if (moved == 0)
        return false;
    emit savedChanges().moved(kind.kind, item, folder);
    emit savedChanges().changed(kind.kind);
    return true;
}

SavedChanges& savedChanges()
{
    static SavedChanges changes;
    return changes;
}
