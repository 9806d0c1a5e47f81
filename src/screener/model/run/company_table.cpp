#include "screener/model/run/company_table.h"

#include "core/database/connection.h"
#include "platform/text/safe_name.h"

#include <QSet>

QStringList companyLists(const QStringList& codes)
{
    constexpr int most = 1500;
    QSet<int> companies;
    for (const QString& code : codes) {
        bool isNumber = false;
        if (const int company = code.trimmed().toInt(&isNumber); isNumber)
            companies << company;
    }
    QStringList lists, list;
    for (const int company : std::as_const(companies)) {
        list << QString::number(company);
        if (list.size() == most)
            lists << std::exchange(list, {}).join(',');
    }
    if (!list.isEmpty())
        lists << list.join(',');
    return lists;
}

QString companyTableName(const QString& user, const QString& suffix)
{
    // "$" tells it from the table that statements of groups use, and no user id brings one.
    return "TMP$" + safeTableName(user) + (suffix.isEmpty() ? QString() : "$" + suffix);
}

QString MakeTmpTable(TFIBXConnection& reader, TFIBXConnection& writer, const QStringList& codes,
                     const QString& user, const QString& suffix)
{
    const QString table = companyTableName(user, suffix);
    const QString columns = "CO_CODE INTEGER NOT NULL PRIMARY KEY, CO_NAME VARCHAR(255) CHARACTER SET "
                            "ISO8859_1 COLLATE PT_BR";
    const bool hasOwnRows = writer.makeWorkTable(table, columns);
    reader.Commit(); // from now on it sees the table
    TFIBXConnection& database = hasOwnRows ? reader : writer;
    database.makeWorkTable(table, columns);
    Transaction fill(database);
    database.execute("DELETE FROM " + table);
    for (const QString& list : companyLists(codes))
        database.execute("INSERT INTO " + table +
                         " SELECT CO_CODE, CAST(CO_NAME AS VARCHAR(255) CHARACTER SET NONE) FROM MASTER "
                         "WHERE CO_CODE IN (" +
                         list + ")");
    fill.commit();
    reader.Commit();
    return table;
}
