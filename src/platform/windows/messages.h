#pragma once

#include <QMessageBox>
#include <QString>

#include <functional>

// Every message box of the program goes through here, so that tests can answer it (tests/support/fakes.h).
class Messages
{
public:
    enum Kind { Plain, Information, Question, Warning, Error };
    using Button = QMessageBox::StandardButton;
    using Buttons = QMessageBox::StandardButtons;

    struct Message
    {
        QString text;
        QString caption;
        Kind kind = Information;
        Buttons buttons = QMessageBox::Ok;
        Button preset = QMessageBox::NoButton; // chosen by Enter; the first one when not set
    };

    virtual ~Messages() = default;

    // An empty caption stands for the program's name.
    static Button show(const QString& text, const QString& caption = {}, Kind kind = Information,
                       Buttons buttons = QMessageBox::Ok, Button preset = QMessageBox::NoButton);
    static void error(const QString& text, const QString& caption = {}) { show(text, caption, Error); }
    // Yes or No; Enter means No, which changes nothing.
    static bool confirm(const QString& text, const QString& caption = {});
    // Stays until what it tells of has ended, or the user gives up.
    static void wait(const QString& text, const QString& giveUp, const std::function<bool()>& hasEnded);

protected:
    virtual Button ask(const Message& message) = 0;
    static Messages* replace(Messages* service); // null brings the real boxes back; returns the one before
};
