#pragma once

#include "workspace/books/book_store.h"

#include <QDialog>

class NavTree;
class QComboBox;
class QLineEdit;

// A name, and where the new page, book or shelf goes. It stays open when it cannot be saved.
class TFrmAddShelfBooks : public QDialog
{
    Q_OBJECT

public:
    enum Kind { Shelf, Book };
    TFrmAddShelfBooks(QWidget* owner, Kind kind, int shelf = BookPlace::Root); // preselected for a book

private:
    void save();

    const Kind m_kind;
    QLineEdit* const TxtName;
    QComboBox* const CmbShelf; // for books
};

// "Add To MyBooks": the name of a new page, and the place for it in the user's own tree.
class TFrmMyBooks : public QDialog
{
    Q_OBJECT

public:
    using Save = std::function<void(const QString& name, const BookPlace& place)>;
    TFrmMyBooks(QWidget* owner, const QString& name, const BookPlace& selected, Save save);

    QLineEdit* const SaveAs;
    NavTree* const TvwMyBook;
};
