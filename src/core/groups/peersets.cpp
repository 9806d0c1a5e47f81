#include "core/groups/peersets.h"

#include "core/database/connection.h"
#include "core/session/session.h"

namespace {

QSet<QString> companiesOf(const QString& name)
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
    return !companiesOf(name).isEmpty();
}

void savePeerset(const QString& name, const QStringList& companyNames, const QStringList& companyCodes,
                 bool keepOthers)
{
    Transaction save(*g_Connection);
    if (!keepOthers)
        g_Connection->execute("DELETE FROM PEERSET WHERE UPPER(USERID) = ? AND UPPER(PS_NAME) = UPPER(?)",
                              {g_UserId.toUpper(), name.trimmed()});
    QSet<QString> there = companiesOf(name);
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
}
