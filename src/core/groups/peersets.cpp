#include "core/groups/peersets.h"

#include "core/database/connection.h"
#include "core/session/session.h"

namespace {

QSet<QString> entriesOf(const QString& name)
{
    QSet<QString> codes;
    for (TRecordSet rows = g_Connection->select(
             "SELECT CO_CODE FROM PEERSET WHERE UPPER(USERID) = ? AND UPPER(PS_NAME) = UPPER(?)",
             {g_UserId.toUpper(), name.trimmed()});
         !rows.Eof(); rows.MoveNext())
        codes << rows.FieldAsString(0).trimmed();
    return codes;
}

} // namespace

bool peersetExists(const QString& name)
{
    return !entriesOf(name).isEmpty();
}

PeersetCompanies companiesOfPeerset(const QString& name)
{
    PeersetCompanies companies;
    for (TRecordSet rows = g_Connection->select(
             "SELECT CO_NAME, CO_CODE FROM PEERSET WHERE UPPER(USERID) = ? AND UPPER(PS_NAME) = UPPER(?) "
             "AND PS_TYPE <> 'AGG' ORDER BY CO_NAME",
             {g_UserId.toUpper(), name.trimmed()});
         !rows.Eof(); rows.MoveNext()) {
        companies.names << rows.FieldAsString(0);
        companies.codes << rows.FieldAsString(1).trimmed();
    }
    return companies;
}

void savePeerset(const QString& name, const QStringList& companyNames, const QStringList& companyCodes,
                 bool keepOthers)
{
    Transaction save(*g_Connection);
    if (!keepOthers)
        g_Connection->execute("DELETE FROM PEERSET WHERE UPPER(USERID) = ? AND UPPER(PS_NAME) = UPPER(?)",
                              {g_UserId.toUpper(), name.trimmed()});
    QSet<QString> there = entriesOf(name);
    for (int i = 0; i < companyCodes.size(); ++i) {
        const QString code = companyCodes[i].trimmed();
        if (there.contains(code))
            continue;
        there << code;
        g_Connection->execute(
            "INSERT INTO PEERSET (USERID, PS_NAME, CO_NAME, CO_CODE, PS_TYPE) VALUES (?, ?, ?, ?, 'COM')",
            {g_UserId.toUpper(), name.trimmed(), companyNames.value(i).trimmed(), code});
    }
    save.commit();
    emit peersetChanges().changed();
}

PeersetChanges& peersetChanges()
{
    static PeersetChanges changes;
    return changes;
}
