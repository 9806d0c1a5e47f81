#pragma once

#include "workspace/books/book_store.h"

class Desk;
class NavTree;
class QTreeWidgetItem;

// Fills a tree with the user's shelves, books and pages.
void MyBooksTree(NavTree& tree);
BookPlace placeOf(const QTreeWidgetItem* node); // where a new page goes that is added at a node

// The tree of the MyBooks tab: a click opens a page; books and pages are dragged to other places, renamed and
// deleted. It changes when the database has taken the change.
class BooksTree : public QObject
{
    Q_OBJECT

public:
    BooksTree(Desk& desk, NavTree& tree);

    void load();
    NavTree& tree() const { return m_tree; }
    Desk& desk() const { return m_desk; }

    void deleteSelected();
    void renameSelected();
    void showRemark(); // of the selected page
    void openPage(const QString& path);
    void drop(QTreeWidgetItem* dragged, QTreeWidgetItem* target);

private:
    bool rename(QTreeWidgetItem* node, const QString& name);
    void addNode(const QString& parent, const QString& info, const QString& name, const QString& format);

    Desk& m_desk;
    NavTree& m_tree;
};
