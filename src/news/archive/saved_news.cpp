#include "news/archive/saved_news.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/archive/data_packet.h"

namespace {

const QString Output = QStringLiteral("<OutputBreakup>");
const QString OutputEnd = QStringLiteral("</OutputBreakup>");
const QString NoOutput = QStringLiteral("<>");

// Notes have pages of news in the same table.
const QString OfUser = QStringLiteral(" WHERE USERID = ? AND MODULEID = ? AND FORMYNOTES = 'F'");

QList<Value> user(const QString& name)
{
    return {g_UserId, g_PackageId, name};
}

// The table holds single bytes. What they cannot tell is written by its number, so that nothing is lost.
QString storable(const QString& xml)
{
    QString text;
    for (const char32_t character : xml.toUcs4())
        text +=
            character < 0x80 ? QString(QChar(char16_t(character))) : "&#" + QString::number(character) + ";";
    return text;
}

} // namespace

QStringList savedNewsNames()
{
    QStringList names;
    for (TRecordSet rows = g_Connection->select(
             "SELECT TRIM(NEWSNAME) FROM SAVEDNEWS" + OfUser + " ORDER BY NEWSNAME", {g_UserId, g_PackageId});
         !rows.Eof(); rows.MoveNext())
        names << rows.FieldAsString(0);
    return names;
}

bool hasSavedNews(const QString& name)
{
    return savedNewsNames().contains(name, Qt::CaseInsensitive);
}

SavedNews loadSavedNews(const QString& name)
{
    const TRecordSet row = g_Connection->select(
        "SELECT QRYDETAILS, OUTPUTDETAILS, SELECTEDNEWS FROM SAVEDNEWS" + OfUser + " AND NEWSNAME = ?",
        user(name));
    if (row.Eof())
        return {};
    const QString output = row.FieldAsString(1).section(Output, 1).section(OutputEnd, 0, 0);
    return {name, newsFiltersFrom(row.FieldAsString(0)),
            newsFromDataPacket(output).value_or(QList<NewsItem>()), row.FieldAsString(2) == "T"};
}

void saveNews(const SavedNews& news)
{
    const QString output = news.items.isEmpty() ? NoOutput : Output + toDataPacket(news.items) + OutputEnd;
    g_Connection->execute("INSERT INTO SAVEDNEWS (USERID, MODULEID, NEWSNAME, QRYDETAILS, OUTPUTDETAILS, "
                          "SELECTEDNEWS, ONLYFILTER, FORMYNOTES) VALUES (?, ?, ?, ?, ?, ?, ?, 'F')",
                          {g_UserId, g_PackageId, news.name, storable(toXml(news.filters)), storable(output),
                           news.isSelected ? "T" : "F", news.items.isEmpty() ? "T" : "F"});
}

void deleteSavedNews(const QString& name)
{
    g_Connection->execute("DELETE FROM SAVEDNEWS" + OfUser + " AND NEWSNAME = ?", user(name));
}
