#pragma once

#include "core/database/record_set.h"

#include <QObject>

struct SavedScreen;

// Where a page or a book stands. Pages may lie on a shelf without a book, or at the root.
struct BookPlace
{
    static constexpr int Root = -1, NoBook = 0;

    int shelf = Root;
    int book = Root;

    bool operator==(const BookPlace&) const = default;
};

// A page is a document, a web page or a saved report: its path is its key and tells which.
struct BookPage
{
    QString name;
    QString path;   // "\\COMPUTER\C$\...", "https://...", or the number of the saved report
    QString format; // "WEBSITE", "VORDA" for a report, else the document's ending
};

// The user's shelves, books and pages. Each change is stored whole or not at all; then it throws. Names are
// stored in capitals.
TRecordSet readShelves();                  // SHELFID, SHELFNAME
TRecordSet readBooks();                    // BOOKID, BOOKNAME, SHELFID
TRecordSet readPages();                    // PAGENAME, PAGEPATH, FORMAT, SHELFID, BOOKID
TRecordSet findPages(const QString& text); // in names and remarks: PAGENAME, PAGEPATH, NOTES
int addShelf(const QString& name);         // their ids
int addBook(const QString& name, int shelf);
void addPage(const BookPage& page, const BookPlace& place);
void addPage(const QString& name, const SavedScreen& screen, const BookPlace& place);

void moveBook(int book, int shelf); // with its pages
void movePage(const QString& path, const BookPlace& place);
void renameShelf(int shelf, const QString& name);
void renameBook(int book, const QString& name);
void renamePage(const QString& path, const QString& name);
void deleteShelf(int shelf); // with everything on it
void deleteBook(int book);
void deletePage(const QString& path);

struct PageRemark
{
    QString name;
    QString text;
};
std::optional<PageRemark> readRemark(const QString& path);
void saveRemark(const QString& path, const QString& text);

class BookChanges : public QObject
{
    Q_OBJECT

signals:
    // "SHELF-3", "BOOK-8" or a page's path, below such a node or the root; the name as it was typed.
    void added(const QString& parent, const QString& info, const QString& name, const QString& format);
};
BookChanges& bookChanges();
