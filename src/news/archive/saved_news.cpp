#include "news/archive/saved_news.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/archive/data_packet.h"

namespace {

const QString Output = QStringLiteral("<OutputBreakup>");
const QString OutputEnd = QStringLiteral("</OutputBreakup>");
const QString Shown = QStringLiteral("<ActiveRow>");
const QString ShownEnd = QStringLiteral("</ActiveRow>");
const QString NoOutput = QStringLiteral("<>");

// Notes have pages of news in the same table.
const QString OfUser = QStringLiteral(" WHERE USERID = ? AND MODULEID = ? AND FORMYNOTES = 'F'");
const QString OfNote = QStringLiteral(" WHERE USERID = ? AND MODULEID = ? AND FORMYNOTES = 'T'");

// The table holds single bytes. What they cannot tell is written by its number, so that nothing is lost.
QString storable(const QString& xml)
{
    QString text;
    for (const char32_t character : xml.toUcs4())
        text +=
            character < 0x80 ? QString(QChar(char16_t(character))) : "&#" + QString::number(character) + ";";
    return text;
}

SavedNews load(const QString& condition, const QString& package, const QString& name)
{
    const TRecordSet row = g_Connection->select(
        "SELECT QRYDETAILS, OUTPUTDETAILS, SELECTEDNEWS FROM SAVEDNEWS" + condition + " AND NEWSNAME = ?",
        {g_UserId, package, name});
    if (row.Eof())
        return {};
    const QString output = row.FieldAsString(1);
    const QString items = output.section(Output, 1).section(OutputEnd, 0, 0);
    return {name, newsFiltersFrom(row.FieldAsString(0)),
            newsFromDataPacket(items).value_or(QList<NewsItem>()), row.FieldAsString(2) == "T",
            output.section(Shown, 1).section(ShownEnd, 0, 0).toInt()};
}

void save(const SavedNews& news, const QString& package, const char* forNotes)
{
    QString output = news.items.isEmpty() ? NoOutput : Output + toDataPacket(news.items) + OutputEnd;
    if (news.shown > 0)
        output += Shown + QString::number(news.shown) + ShownEnd;
    g_Connection->execute("INSERT INTO SAVEDNEWS (USERID, MODULEID, NEWSNAME, QRYDETAILS, OUTPUTDETAILS, "
                          "SELECTEDNEWS, ONLYFILTER, FORMYNOTES) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                          {g_UserId, package, news.name, storable(toXml(news.filters)), storable(output),
                           news.isSelected ? "T" : "F", news.items.isEmpty() ? "T" : "F", forNotes});
}

} // namespace

SavedNewsChanges& savedNewsChanges()
{
    static SavedNewsChanges changes;
    return changes;
}

QStringList savedNewsNames(const QString& package)
{
    QStringList names;
    for (TRecordSet rows = g_Connection->select(
             "SELECT TRIM(NEWSNAME) FROM SAVEDNEWS" + OfUser + " ORDER BY NEWSNAME", {g_UserId, package});
         !rows.Eof(); rows.MoveNext())
        names << rows.FieldAsString(0);
    return names;
}

bool hasSavedNews(const QString& name, const QString& package)
{
    return savedNewsNames(package).contains(name, Qt::CaseInsensitive);
}

SavedNews loadSavedNews(const QString& name, const QString& package)
{
    return load(OfUser, package, name);
}

void saveNews(const SavedNews& news, const QString& package)
{
    save(news, package, "F");
    emit savedNewsChanges().changed();
}

void deleteSavedNews(const QString& name, const QString& package)
{
    g_Connection->execute("DELETE FROM SAVEDNEWS" + OfUser + " AND NEWSNAME = ?", {g_UserId, package, name});
    emit savedNewsChanges().changed();
}

SavedNews loadNewsOfNote(const QString& name, const QString& package)
{
    return load(OfNote, package, name);
}

void saveNewsOfNote(const SavedNews& news, const QString& package)
{
    if (!loadNewsOfNote(news.name, package).name.isEmpty())
        throw std::runtime_error(("News \"" + news.name + "\" already exist").toStdString());
    save(news, package, "T");
}
