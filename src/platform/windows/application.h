#pragma once

#include <QApplication>

// Whatever the language of the desktop. It needs a QApplication, which has chosen that one.
void keepNumbersPlain();

// The last net: an exception out of an event handler that is no slot (a key press, a paint) is shown instead
// of ending the program.
class Application : public QApplication
{
public:
    Application(int& argc, char** argv); // ends in order on Ctrl+C and at the end of the session

    bool notify(QObject* receiver, QEvent* event) override;

    // Not Qt's display name, which would be added to the title of every window.
    static QString productName() { return "Quorindale Neo"; }
};
