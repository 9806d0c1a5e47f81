#include "shell/settings/shortcuts/shortcut_edit.h"

#include "shell/commands/shortcut_text.h"

#include <QKeyEvent>

namespace {

// What a key is called where keyboards have two of it, or a name of its own with Shift.
int plainKey(int key)
{
    return key == Qt::Key_Enter ? Qt::Key_Return : key == Qt::Key_Backtab ? Qt::Key_Tab : key;
}

// Stored shortcuts are separated by ",".
bool canBeStored(const QKeySequence& keys)
{
    const QString text = ShortCutToText(keys);
    return !text.contains(',') && TextToShortCut(text) == keys;
}

} // namespace

ShortcutEdit::ShortcutEdit(QWidget* parent) : QLineEdit(parent)
{
    setContextMenuPolicy(Qt::NoContextMenu);
    setAttribute(Qt::WA_InputMethodEnabled, false);
}

bool ShortcutEdit::event(QEvent* event)
{
    if (event->type() == QEvent::ShortcutOverride) {
        event->accept(); // else the key would run what it is the shortcut of
        return true;
    }
    return QLineEdit::event(event);
}

void ShortcutEdit::keyPressEvent(QKeyEvent* event)
{
    static const QList<int> held = {Qt::Key_Shift,   Qt::Key_Control,    Qt::Key_Alt,     Qt::Key_AltGr,
                                    Qt::Key_Meta,    Qt::Key_CapsLock,   Qt::Key_NumLock, Qt::Key_Super_L,
                                    Qt::Key_Super_R, Qt::Key_ScrollLock, Qt::Key_unknown};
    const int key = plainKey(event->key());
    const Qt::KeyboardModifiers modifiers = event->modifiers() & ~Qt::KeypadModifier;
    const bool isAlone = !(modifiers & ~Qt::ShiftModifier);
    if (isAlone && (key == Qt::Key_Return || key == Qt::Key_Escape)) {
        event->ignore();
        return;
    }
    if (isAlone && key == Qt::Key_Backspace) {
        clear();
        return;
    }
    const bool isTyped = isAlone && !event->text().isEmpty() && event->text().at(0).isPrint();
    if (isTyped || held.contains(key) || modifiers & Qt::MetaModifier)
        return;
    if (const QKeySequence keys(QKeyCombination(modifiers, Qt::Key(key))); canBeStored(keys))
        setText(ShortCutToText(keys));
}
