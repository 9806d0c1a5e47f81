#pragma once

#include <QLineEdit>

// Takes a key, not its letter: Ctrl+A shows "Ctrl+A". Keys that one types with, alone or with Shift, can't be
// shortcuts; Tab, Enter and Esc do what they do everywhere, and Backspace empties it.
class ShortcutEdit : public QLineEdit
{
    Q_OBJECT

public:
    explicit ShortcutEdit(QWidget* parent = nullptr);

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
};
