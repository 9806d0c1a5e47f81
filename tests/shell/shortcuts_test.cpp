/*
 * Checks the way of a shortcut from stored text to key sequence to command and back.
 * TextToShortCut and ShortCutToText convert single shortcuts, ShortcutEdit turns a key press into
 * the same notation, and Commands reads and writes a whole map of name=shortcut pairs. The first
 * two tests run through tables, and a failure there prints the case it belongs to.
 */
#include "shell/commands/commands.h"
#include "shell/commands/shortcut_text.h"
#include "shell/settings/shortcuts/shortcut_edit.h"

#include <gtest/gtest.h>

#include <QMainWindow>
#include <QtTest>

TEST(Shortcuts, AreStoredInOneNotationBothWays)
{
    // On the left the stored notation, with Shift before Ctrl and short key names, on the right
    // Qt's. The left text must be exactly what is written back, not merely something that can be
    // read.
    const std::pair<const char*, const char*> texts[] = {{"Shift+Ctrl+P", "Ctrl+Shift+P"},
                                                         {"Ctrl+BkSp", "Ctrl+Backspace"},
                                                         {"PgDn", "PgDown"},
                                                         {"Shift+Ctrl+Alt+Del", "Ctrl+Alt+Shift+Del"},
                                                         {"Ctrl+Enter", "Ctrl+Return"},
                                                         {"Alt++", "Alt++"},
                                                         {"F12", "F12"},
                                                         {"", ""}};
    for (const auto& [stored, keys] : texts) {
        EXPECT_EQ(TextToShortCut(stored), QKeySequence(keys)) << stored;
        // Reading ignores case, while writing gives the mixed case of the table.
        EXPECT_EQ(TextToShortCut(QString(stored).toUpper()), QKeySequence(keys)) << stored;
        EXPECT_EQ(ShortCutToText(QKeySequence(keys)), stored);
    }
    // A missing key, an unknown key and a sequence of two strokes all give an empty shortcut, not
    // the part that could be read.
    for (const char* unreadable : {"Ctrl+", "Ctrl+Nonsense", "Ctrl+K, Ctrl+C"})
        EXPECT_TRUE(TextToShortCut(unreadable).isEmpty()) << unreadable;
}

TEST(Shortcuts, AreCapturedAsKeys)
{
    struct Press
    {
        int key;
        Qt::KeyboardModifiers held;
        const char* shown;
    };
    // An empty text means that the press is refused: a letter with Shift alone, a bare digit, a
    // modifier by itself or Return. Backtab is shown as Tab with Shift, and the keypad flag is
    // dropped.
    const Press presses[] = {{Qt::Key_A, Qt::ControlModifier, "Ctrl+A"},
                             {Qt::Key_F5, {}, "F5"},
                             {Qt::Key_Backtab, Qt::ControlModifier | Qt::ShiftModifier, "Shift+Ctrl+Tab"},
                             {Qt::Key_Delete, Qt::KeypadModifier, "Del"},
                             {Qt::Key_A, Qt::ShiftModifier, ""},
                             {Qt::Key_7, {}, ""},
                             {Qt::Key_Control, Qt::ControlModifier, ""},
                             {Qt::Key_Comma, Qt::ControlModifier, ""}, // separates stored shortcuts
                             {Qt::Key_Return, {}, ""}};
    for (const Press& press : presses) {
        ShortcutEdit edit;
        QTest::keyClick(&edit, Qt::Key(press.key), press.held);
        EXPECT_EQ(edit.text(), press.shown) << press.key;
        // Backspace by itself empties the field and isn't captured as a key.
        QTest::keyClick(&edit, Qt::Key_Backspace);
        EXPECT_EQ(edit.text(), "");
    }
}

TEST(Shortcuts, OneKeyRunsOneCommand)
{
    QMainWindow window;
    Commands commands(&window);
    // The later one has it; but the keys of buttons and menus stay theirs.
    commands.LoadKeyMap(
        "PRINT=SHIFT+CTRL+PGDN,TREEVIEW=CTRL+ALT+Z,CLOSEALL=CTRL+ALT+Z,QUIT=ALT+LEFT,FUND=ALT+F");
    // Ctrl+Alt+Z goes to TreeView and then to CloseAll, which leaves TreeView without a key.
    // Alt+Left belongs to TlBtnHist_Prev and Alt+F to File1, so Quit and Fund get nothing.
    const std::pair<const char*, const char*> keys[] = {{"Print", "Shift+Ctrl+PgDn"},
                                                        {"TreeView", ""},
                                                        {"CloseAll", "Ctrl+Alt+Z"},
                                                        {"Quit", ""},
                                                        {"Fund", ""},
                                                        {"TlBtnHist_Prev", "Alt+Left"}};
    for (const auto& [command, text] : keys)
        EXPECT_EQ(ShortCutToText(commands.action(command)->shortcut()), text) << command;
    EXPECT_EQ(commands.commandOf(QKeySequence("Alt+F")), commands.action("File1"));
    EXPECT_EQ(commands.commandOf(QKeySequence("Ctrl+Alt+X")), nullptr);

    const QString map = commands.keyMap();
    EXPECT_TRUE(map.contains(",Print=Shift+Ctrl+PgDn,CloseAll=Ctrl+Alt+Z,")) << map.toStdString();
    // A command that lost its key is written with nothing after the equals sign, and the map ends
    // in a comma.
    EXPECT_TRUE(map.endsWith("Quit=,"));
    QMainWindow next;
    Commands later(&next);
    // Loading the written map into new commands must give the same text again, or each save would
    // change it a little.
    later.LoadKeyMap(map);
    EXPECT_EQ(later.keyMap(), map);
}
