/*
 * Opens the screener's window for a test and offers the steps of a user: clicking trees and
 * buttons, filling the preview, starting a run and reading its sheet. Controls are looked up by
 * their object names at each call, so nothing is kept between steps but the window. A test usually
 * calls addFields, then type or choose, then run, after which result() reads the grid of the
 * current sheet. result() needs such a sheet, while sheet() gives null when there is none.
 */
#pragma once

#include "platform/controls/nav_tree.h"
#include "platform/controls/tab_pages.h"
#include "platform/controls/tick_box.h"
#include "screener/window/filters/preview_grid.h"
#include "screener/window/frm_screener.h"
#include "screener/window/output/output_page.h"
#include "screener/window/output/output_sheet.h"
#include "support/hand.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QLineEdit>
#include <QMenu>
#include <QRadioButton>
#include <QToolButton>
#include <QTreeWidget>

// The screener's window, used as a user does it.
class ScreenerWindowTest : public ScreenTest
{
protected:
    static constexpr int PeriodRow = 5; // of the preview
    static constexpr int CriteriaRow = 7;

    ScreenerWindowTest()
    {
        desk.present(desk.run("ProcCheckforScreenerAlreadyExist", {}));
        window = desk.firstWindow<TFrmScreener>();
        window->resize(1000, 700);
        window->show();
    }

    // A missing control is reported by name and null is returned, since ASSERT can't be used in a
    // function that returns a value.
    template <class Control>
    Control* find(const char* name) const
    {
        Control* control = window->findChild<Control*>(name);
        EXPECT_TRUE(control) << name;
        return control;
    }
    // Finds the whole caption at any depth of the tree. Of several equal captions the first
    // counts, and without one the failure is noted and null returned.
    static QTreeWidgetItem* node(const QTreeWidget* tree, const QString& caption)
    {
        const QList<QTreeWidgetItem*> found = tree->findItems(caption, Qt::MatchExactly | Qt::MatchRecursive);
        EXPECT_FALSE(found.isEmpty()) << caption.toStdString();
        return found.value(0);
    }
    void click(const char* tree, const QString& caption)
    {
        auto* found = find<NavTree>(tree);
        ::click(*found, node(found, caption));
    }
    // With the mouse, into the tick box.
    static void clickBox(QTreeWidget* tree, const QString& caption)
    {
        QTreeWidgetItem* found = node(tree, caption);
        // An item out of view has no place on the viewport that could be clicked.
        tree->scrollToItem(found);
        const QRect box = tickBoxOf(*tree, tree->indexFromItem(found));
        ASSERT_FALSE(box.isEmpty()) << caption.toStdString();
        clickAt(*tree->viewport(), box.center());
    }
    void press(const char* button) { find<QAbstractButton>(button)->click(); }

    void addFields(const QString& table, const QStringList& fields)
    {
        window->showPage(TFrmScreener::Filters);
        // The table has to be clicked first, as the fields are then looked up in the other tree.
        click("TvwTables", table);
        auto* tree = find<QTreeWidget>("TvwFields");
        for (const QString& field : fields)
            emit tree->itemDoubleClicked(node(tree, field), 0);
    }
    PreviewGrid& preview() const { return *find<PreviewGrid>("GrdPreview"); }
    // Leaves the editor open, as a click on a tool button does.
    void type(int column, int row, const QString& text)
    {
        preview().setCurrentCell(column, row);
        ASSERT_TRUE(preview().edit(column, row));
        auto* editor = preview().findChild<QLineEdit*>("cellEditor");
        ASSERT_TRUE(editor);
        editor->setText(text);
    }

    using ScreenTest::choose;
    // Unlike type, this closes the editor and takes the entry over.
    void choose(int column, int row, const QString& entry)
    {
        ASSERT_TRUE(preview().edit(column, row));
        auto* editor = preview().findChild<QComboBox*>("cellEditor");
        // A combo box that can't be edited ignores a text it doesn't have, so an unknown entry
        // would go unnoticed.
        ASSERT_TRUE(editor && editor->findText(entry) >= 0) << entry.toStdString();
        editor->setCurrentText(entry);
        EXPECT_TRUE(preview().takeEdit());
    }
    QString row(const GridDocument& grid, int row) const { return grid.dump().section('\n', row, row); }

    // Returns while the run may still be going on, which lets a test pause or cancel it.
    void startRun(const QString& place = "New Outputsheet")
    {
        press("BtnSqlExecute");
        auto* menu = window->findChild<QMenu*>("PopupTabs");
        // When the window refuses to run there is no menu, and its messages tell why.
        ASSERT_TRUE(menu) << messages.texts().join('|').toStdString();
        for (QAction* action : menu->actions()) {
            if (action->text() == place)
                action->trigger();
        }
        // Otherwise the next search by name could find this old menu.
        delete menu;
    }
    // A run that takes too long ends this method with a failure, but not the test that called it.
    void waitForRun()
    {
        const auto* output = window->findChild<OutputPage*>();
        ASSERT_TRUE(waitFor([&] { return !output->isRunning(); }));
    }
    void run(const QString& place = "New Outputsheet")
    {
        startRun(place);
        waitForRun();
    }
    OutputSheet* sheet() const { return window->findChild<OutputPage*>()->current(); }
    const GridDocument& result() const { return sheet()->Grid->document(); }

    TFrmScreener* window;
};
