#include "workspace/books/book_store.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "workspace/books/saved_screen.h"

#include <QHostInfo>

namespace {

QString user()
{
    return g_UserId.toUpper();
}

// One statement is a transaction of its own. Nothing changed: somebody has deleted it meanwhile.
void change(const QString& sql, const QList<Value>& values)
{
    if (g_Connection->execute(sql, values) == 0)
        throw std::runtime_error("It is no longer in My Books.");
}

int insert(const QString& table, const QString& key, const QStringList& columns, const QList<Value>& values)
{
    const QString marks = QStringList(columns.size(), "?").join(", ");
    const Value id = g_Connection->selectValue("INSERT INTO " + table + " (" + columns.join(", ") +
                                                   ") VALUES (" + marks + ") RETURNING " + key,
                                               values);
    if (id.isNull())
        throw std::runtime_error("The database gives it no number. Nothing was saved.");
    return int(id.toInteger());
}

bool numbersItsRows(const QString& table)
{
    constexpr const char* sql =
        "SELECT FIRST 1 1 FROM RDB$RELATION_FIELDS F LEFT JOIN RDB$TRIGGERS T ON T.RDB$RELATION_NAME = "
        "F.RDB$RELATION_NAME AND T.RDB$TRIGGER_TYPE IN (1, 17, 25, 113) AND T.RDB$TRIGGER_INACTIVE = 0 AND "
        "T.RDB$SYSTEM_FLAG = 0 " // before an insert, be it alone or among others
        "WHERE F.RDB$RELATION_NAME = ? AND (F.RDB$IDENTITY_TYPE IS NOT NULL OR T.RDB$TRIGGER_NAME IS NOT "
        "NULL)";
    return !g_Connection->selectValue(sql, {table}).isNull();
}

// Shelves and books: not every database numbers them.
int insertNumbered(const QString& table, const QString& key, QStringList columns, QList<Value> values)
{
    const bool isNumbered = numbersItsRows(table);
    Transaction save(*g_Connection, isNumbered ? QString() : table); // two new ones would get the same number
    if (!isNumbered) {
        columns << key;
        values << g_Connection->selectValue("SELECT MAX(" + key + ") FROM " + table).toInteger() + 1;
    }
    const int id = insert(table, key, columns, values);
    save.commit();
    return id;
}

QString storedName(const QString& name)
{
    if (name.trimmed().isEmpty())
        throw std::runtime_error("Please enter a name.");
    return name.trimmed().toUpper();
}

// The pages that the condition names, with the reports saved in them. Within a transaction.
void deletePages(const QString& condition, const QList<Value>& values)
{
    for (TRecordSet pages = g_Connection->select("SELECT PAGEPATH FROM BOOKPAGES WHERE " + condition, values);
         !pages.Eof(); pages.MoveNext()) {
        bool isReport = false;
        const int report = pages.FieldAsString(0).trimmed().toInt(&isReport);
        if (isReport)
            g_Connection->execute("DELETE FROM SCREENDATA_MYBOOKS WHERE SRNO = ? AND UPPER(USERID) = ?",
                                  {report, user()});
    }
    g_Connection->execute("DELETE FROM BOOKPAGES WHERE " + condition, values);
}

void insertPage(const BookPage& page, const BookPlace& place)
{
    const QString name = storedName(page.name);
    if (const auto before = readRemark(page.path))
        throw std::runtime_error(("My Books has this page already: " + before->name).toStdString());
    g_Connection->execute("INSERT INTO BOOKPAGES (SHELFID, BOOKID, USERID, PAGENAME, FORMAT, COMPUTERNAME, "
                          "PAGEPATH, CDATE) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                          {place.shelf, place.book, g_UserId, name, page.format,
                           QHostInfo::localHostName().toUpper().left(100), page.path, today()});
}

QString infoOf(const BookPlace& place)
{
    return place.shelf == BookPlace::Root ? "MY BOOKS"
           : place.book > 0               ? "BOOK-" + QString::number(place.book)
                                          : "SHELF-" + QString::number(place.shelf);
}

const QString OwnShelves = "SHELFID IN (SELECT SHELFID FROM BOOKSHELFMAS WHERE UPPER(USERID) = ?)";

} // namespace

TRecordSet readShelves()
{
    return g_Connection->select(
        "SELECT SHELFID, SHELFNAME FROM BOOKSHELFMAS WHERE UPPER(USERID) = ? ORDER BY SHELFNAME", {user()});
}

TRecordSet readBooks()
{
    return g_Connection->select("SELECT BOOKID, BOOKNAME, SHELFID FROM BOOKSMAS WHERE " + OwnShelves +
                                    " ORDER BY BOOKNAME",
                                {user()});
}

TRecordSet readPages()
{
    return g_Connection->select("SELECT PAGENAME, PAGEPATH, FORMAT, SHELFID, BOOKID FROM BOOKPAGES WHERE "
                                "UPPER(USERID) = ? ORDER BY PAGENAME",
                                {user()});
}

TRecordSet findPages(const QString& text)
{
    return g_Connection->select("SELECT PAGENAME, PAGEPATH, NOTES FROM BOOKPAGES WHERE UPPER(USERID) = ? AND "
                                "(PAGENAME CONTAINING ? OR NOTES CONTAINING ?) ORDER BY PAGENAME",
                                {user(), text, text});
}

int addShelf(const QString& name)
{
    const int id = insertNumbered("BOOKSHELFMAS", "SHELFID", {"SHELFNAME", "USERID", "SHELFDATE"},
                                  {storedName(name), g_UserId, today()});
    emit bookChanges().added("MY BOOKS", "SHELF-" + QString::number(id), name, {});
    return id;
}

int addBook(const QString& name, int shelf)
{
    const int id = insertNumbered("BOOKSMAS", "BOOKID", {"BOOKNAME", "SHELFID", "BOOKDATE"},
                                  {storedName(name), shelf, today()});
    emit bookChanges().added(infoOf({shelf, 0}), "BOOK-" + QString::number(id), name, {});
    return id;
}

void addPage(const BookPage& page, const BookPlace& place)
{
    insertPage(page, place);
    emit bookChanges().added(infoOf(place), page.path, page.name, page.format);
}

void addPage(const QString& name, const SavedScreen& screen, const BookPlace& place)
{
    Transaction save(*g_Connection);
    const int id = insert("SCREENDATA_MYBOOKS", "SRNO", {"USERID", "GRIDDETAILS", "GRIDDATA"},
                          {g_UserId, screen.details, screen.data});
    const BookPage page{name, QString::number(id), "VORDA"};
    insertPage(page, place);
    save.commit();
    emit bookChanges().added(infoOf(place), page.path, page.name, page.format);
}

void moveBook(int book, int shelf)
{
    Transaction save(*g_Connection);
    g_Connection->execute("UPDATE BOOKPAGES SET SHELFID = ? WHERE BOOKID = ? AND UPPER(USERID) = ?",
                          {shelf, book, user()});
    change("UPDATE BOOKSMAS SET SHELFID = ? WHERE BOOKID = ? AND " + OwnShelves, {shelf, book, user()});
    save.commit();
}

void movePage(const QString& path, const BookPlace& place)
{
    change("UPDATE BOOKPAGES SET SHELFID = ?, BOOKID = ? WHERE PAGEPATH = ? AND UPPER(USERID) = ?",
           {place.shelf, place.book, path, user()});
}

void renameShelf(int shelf, const QString& name)
{
    change("UPDATE BOOKSHELFMAS SET SHELFNAME = ? WHERE SHELFID = ? AND UPPER(USERID) = ?",
           {storedName(name), shelf, user()});
}

void renameBook(int book, const QString& name)
{
    change("UPDATE BOOKSMAS SET BOOKNAME = ? WHERE BOOKID = ? AND " + OwnShelves,
           {storedName(name), book, user()});
}

void renamePage(const QString& path, const QString& name)
{
    change("UPDATE BOOKPAGES SET PAGENAME = ? WHERE PAGEPATH = ? AND UPPER(USERID) = ?",
           {storedName(name), path, user()});
}

void deleteShelf(int shelf)
{
    Transaction save(*g_Connection);
    deletePages("SHELFID = ? AND UPPER(USERID) = ?", {shelf, user()});
    g_Connection->execute("DELETE FROM BOOKSMAS WHERE SHELFID = ? AND " + OwnShelves, {shelf, user()});
    g_Connection->execute("DELETE FROM BOOKSHELFMAS WHERE SHELFID = ? AND UPPER(USERID) = ?",
                          {shelf, user()});
    save.commit();
}

void deleteBook(int book)
{
    Transaction save(*g_Connection);
    deletePages("BOOKID = ? AND UPPER(USERID) = ?", {book, user()});
    g_Connection->execute("DELETE FROM BOOKSMAS WHERE BOOKID = ? AND " + OwnShelves, {book, user()});
    save.commit();
}

void deletePage(const QString& path)
{
    Transaction save(*g_Connection);
    deletePages("PAGEPATH = ? AND UPPER(USERID) = ?", {path, user()});
    save.commit();
}

std::optional<PageRemark> readRemark(const QString& path)
{
    const TRecordSet page = g_Connection->select(
        "SELECT PAGENAME, NOTES FROM BOOKPAGES WHERE PAGEPATH = ? AND UPPER(USERID) = ?", {path, user()});
    if (page.Eof())
        return std::nullopt;
    return PageRemark{page.FieldAsString(0), page.FieldAsString(1)};
}

void saveRemark(const QString& path, const QString& text)
{
    const QString lines = QString(text).replace('\n', "\r\n"); // as other programs end them
    Transaction save(*g_Connection); // one that is written elsewhere meanwhile isn't replaced unseen
    change("UPDATE BOOKPAGES SET NOTES = ? WHERE PAGEPATH = ? AND UPPER(USERID) = ?", {lines, path, user()});
    save.commit();
}

BookChanges& bookChanges()
{
    static BookChanges changes;
    return changes;
}
