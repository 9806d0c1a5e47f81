/*
 * Tests notes and books, the two places where a user keeps something about a screen and later
 * returns to it from there. Both tests build the form themselves, open a balance sheet, save
 * something on it, change what is in front and then come back through a cell or a node. Screens
 * are compared by title and, for books, by the whole text of the grid. The steps depend on each
 * other, as the notes listed are those of the company selected at that moment, until all notes are
 * asked for.
 */
#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/screen_registry.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/trees/tree_panel.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/print_text.h"
#include "support/shown_window.h"
#include "workspace/books/book_dialogs.h"
#include "workspace/notes/note_windows.h"

#include <gtest/gtest.h>

#include <QLabel>
#include <QLineEdit>
#include <QtTest>

// Looked up afresh on each call and null when no note is open, so it serves both to reach the
// window and to check that it was closed.
static TFrmMyNotes* openNote()
{
    return shownWindow<TFrmMyNotes>();
}

// A user writes a note on a balance sheet, and later comes back to that balance sheet from it.
TEST(WorkspaceTabs, LeadsBackToTheScreenOfANote)
{
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm form(screens);
    const Commands& commands = form.commands();
    TProfGrid& notes = *form.trees().ProfGrid_Mynotes;
    const auto buttonShown = [&] {
        // The button is brought up to date with a delay. Without letting events run, its former
        // state would be read.
        QTest::qWait(20);
        return commands.action("BtnMyNotes")->isVisible();
    };

    form.chooseCompany({"COMPANY", "23", "Oberhaus Rasayan Foods Limited"});
    form.selectTreeNode("COMPANY", "FINANCE", "BALANCE SHEET");
    // Kept as text, because the window is closed before the title is compared.
    const QString title = form.activeWindow()->identity().title();
    // Row 0 is there even without notes, so a count of 1 means none, and the first note is in row
    // 1.
    EXPECT_EQ(notes.document().rowCount(), 1);
    EXPECT_FALSE(buttonShown());
    commands.action("TlBtnMynotes")->trigger();
    ASSERT_TRUE(openNote());
    openNote()->findChild<QLineEdit*>("subject")->setText("Debts have doubled since the merger");
    openNote()->findChild<QPushButton*>("BtnSave")->click();
    EXPECT_FALSE(openNote());
    EXPECT_TRUE(buttonShown());

    commands.action("Close1")->trigger();
    form.chooseCompany({"COMPANY", "6", "Indravanta Electricals Limited"});
    // Three notes of the other company; the new one must not be among them.
    EXPECT_EQ(notes.document().rowCount(), 4);
    EXPECT_EQ(form.trees().LblMynotes->text(), "Indravanta Electricals Limited");
    form.chooseCompany({"COMPANY", "23", "Oberhaus Rasayan Foods Limited"});
    // Another sheet of the company than the one with the note, so that opening the note really has
    // to change the screen.
    form.selectTreeNode("COMPANY", "FINANCE", "PROFIT AND LOSS");
    ASSERT_EQ(notes.document().rowCount(), 2);
    // The list shows the first 20 characters of the subject, followed by dots.
    EXPECT_EQ(notes.document().text(4, 1), "Debts have doubled s...");
    emit notes.cellActivated(4, 1);
    ASSERT_TRUE(openNote());
    EXPECT_EQ(form.activeWindow()->identity().title(), title);
    EXPECT_EQ(form.trees().TreeView1->currentItem()->text(0), "Balance Sheet");

    commands.action("TlBtnAllNotes")->trigger();
    const int all = notes.document().rowCount();
    emit notes.cellActivated(4, notes.document().findRow(u"Deposits...", 4));
    EXPECT_EQ(form.selection().name, "Neeladhvani Bank Limited");
    // Opening this note selects another company, but the list of all notes stays and isn't
    // narrowed to that company.
    EXPECT_EQ(notes.document().rowCount(), all);
    form.chooseCompany({"COMPANY", "23", "Oberhaus Rasayan Foods Limited"});

    const FakeMessages user({QMessageBox::Yes});
    // The recorder would answer Yes, so a note would be lost here if the command took one that
    // nobody selected.
    commands.action("TlBtnDel")->trigger(); // none is selected yet
    EXPECT_EQ(notes.document().rowCount(), 2);
    notes.setCurrentCell(4, 1);
    commands.action("TlBtnDel")->trigger();
    EXPECT_EQ(notes.document().rowCount(), 1);
    EXPECT_FALSE(openNote());
    // The last note of this screen is gone, and the button that told of it goes too.
    EXPECT_FALSE(buttonShown());
}

TEST(WorkspaceTabs, KeepAReportAsItWas)
{
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm form(screens);
    form.show();
    const Commands& commands = form.commands();
    NavTree& books = *form.trees().TvwMyBooks;
    // The whole grid as one text, so that a single changed figure shows up in the comparisons.
    const auto text = [&] { // a line break in a cell becomes a blank
        return form.activeWindow()->mainGrid()->document().dump().replace("|", " ").toStdString();
    };

    form.chooseCompany({"COMPANY", "23", "Oberhaus Rasayan Foods Limited"});
    form.selectTreeNode("COMPANY", "FINANCE", "BALANCE SHEET");
    const std::string before = text();
    commands.action("MyBook")->trigger();
    EXPECT_EQ(form.trees().currentPage(), "MyBooksSheet");
    // The page has to be filed on this shelf, which its parent shows below.
    books.setCurrentItem(books.at(1)); // a shelf
    commands.action("BtnNewPage")->trigger();
    const auto* dialog = shownWindow<TFrmMyBooks>();
    ASSERT_TRUE(dialog);
    dialog->findChild<QLineEdit*>("SaveAs")->setText("Sheet of today");
    auto* shelves = dialog->findChild<NavTree*>("TvwMyBook");
    // The key press needs an active window and the focus on the shelves, not on the line edit.
    QApplication::setActiveWindow(shelves->window());
    shelves->setFocus();
    QTest::keyClick(shelves, Qt::Key_Return); // saves from there, too
    const int page =
        books.find(0, [](const QTreeWidgetItem* node) { return node->text(0) == "Sheet of today"; });
    ASSERT_GE(page, 0);
    EXPECT_EQ(books.at(page)->parent(), books.at(1));

    // Changes one figure behind the saved page. The page must still show the old one, while a
    // newly opened balance sheet differs.
    session->execute("UPDATE AG SET SHARECAP = SHARECAP + 1 WHERE CO_CODE = 23");
    commands.action("Close1")->trigger();
    QTest::qWait(20);
    books.select(books.at(page));
    EXPECT_EQ(text(), before);
    const QString saved = form.activeWindow()->identity().title();
    commands.action("TlBtnMynotes")->trigger();
    openNote()->findChild<QLineEdit*>("subject")->setText("Before the audit");
    openNote()->findChild<QPushButton*>("BtnSave")->click();
    form.selectTreeNode("COMPANY", "FINANCE", "BALANCE SHEET");
    // Proves that the change in the database can be seen at all; otherwise the equal texts above
    // would mean nothing.
    EXPECT_NE(text(), before);

    emit form.trees().ProfGrid_Mynotes->cellActivated(4, 1);
    // The note was written on the page from the book, so it leads back to that page and its old
    // figures, not to the current balance sheet.
    EXPECT_EQ(form.activeWindow()->identity().title(), saved);
    EXPECT_EQ(text(), before);

    const int document = books.find(
        0, [](const QTreeWidgetItem* node) { return node->text(0) == "VISIT TO THE NASHIK PLANT"; });
    books.select(books.at(document));
    // The document's window gets a moment of event handling before its title is read.
    QTest::qWait(20);
    // The title has the name of the file, not the caption of the node.
    EXPECT_EQ(form.activeWindow()->windowTitle(), "My Book - NASHIK VISIT.DOC");
}
