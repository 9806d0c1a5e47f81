#include "workspace/books/book_dialogs.h"

#include "platform/controls/named.h"
#include "platform/controls/nav_tree.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "workspace/books/my_books_tree.h"

#include <QDialogButtonBox>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>
#include <QShortcut>

namespace {

constexpr int LongestName = 255; // that the database takes

QDialogButtonBox* makeButtons(QDialog* dialog, const char* saveName)
{
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Save | QDialogButtonBox::Cancel);
    buttons->button(QDialogButtonBox::Save)->setObjectName(saveName);
    QObject::connect(buttons, &QDialogButtonBox::rejected, dialog, &QDialog::reject);
    return buttons;
}

QLineEdit* makeNameEdit(const char* name, const QString& text)
{
    auto* edit = named(name, new QLineEdit(text.left(LongestName)));
    edit->setMaxLength(LongestName);
    edit->selectAll();
    return edit;
}

} // namespace

TFrmAddShelfBooks::TFrmAddShelfBooks(QWidget* owner, Kind kind, int shelf)
    : QDialog(owner), m_kind(kind), TxtName(makeNameEdit("TxtName", {})),
      CmbShelf(named("CmbShelf", new QComboBox(this)))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(kind == Shelf ? "Add Shelf" : "Add Book");
    auto* lines = new QFormLayout(this);
    lines->addRow("&Name", TxtName);
    if (kind == Book) {
        for (TRecordSet row = readShelves(); !row.Eof(); row.MoveNext())
            CmbShelf->addItem(row.FieldAsString(1), row.FieldAsInteger(0));
        CmbShelf->setCurrentIndex(std::max(CmbShelf->findData(shelf), 0));
        lines->addRow("&Shelf", CmbShelf);
    }
    CmbShelf->setVisible(kind == Book);
    QDialogButtonBox* buttons = makeButtons(this, "BtnSave");
    connectGuarded(buttons, &QDialogButtonBox::accepted, this, &TFrmAddShelfBooks::save);
    lines->addRow(buttons);
    setMinimumWidth(360);
    TxtName->setFocus();
}

void TFrmAddShelfBooks::save()
{
    if (m_kind == Book)
        addBook(TxtName->text(), CmbShelf->currentData().toInt());
    else
        addShelf(TxtName->text());
    accept();
}

TFrmMyBooks::TFrmMyBooks(QWidget* owner, const QString& name, const BookPlace& selected, Save save)
    : QDialog(owner), SaveAs(makeNameEdit("SaveAs", name)), TvwMyBook(named("TvwMyBook", new NavTree))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle("Add To MyBooks");
    MyBooksTree(*TvwMyBook);
    TvwMyBook->expandAll(TvwMyBook->topLevelItem(0));
    TvwMyBook->setCurrentItem(
        TvwMyBook->at(TvwMyBook->find(0, [&](const auto* node) { return placeOf(node) == selected; })));

    QDialogButtonBox* buttons = makeButtons(this, "btnSavePage");
    connectGuarded(buttons, &QDialogButtonBox::accepted, this, [this, save = std::move(save)] {
        save(SaveAs->text(), placeOf(TvwMyBook->currentItem()));
        accept();
    });
    for (const int key : {Qt::Key_Return, Qt::Key_Enter}) { // by itself the tree would open a folder
        auto* enter = new QShortcut(QKeySequence(key), TvwMyBook, nullptr, nullptr, Qt::WidgetShortcut);
        connect(enter, &QShortcut::activated, buttons->button(QDialogButtonBox::Save), &QPushButton::click);
    }
    auto* line = new QFormLayout;
    line->addRow("Save &as", SaveAs);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(line);
    lines->addWidget(TvwMyBook, 1);
    lines->addWidget(buttons);
    resize(420, 420);
    SaveAs->setFocus();
}
