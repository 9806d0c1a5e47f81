#include "platform/windows/application.h"

#include "platform/windows/guard.h"

bool Application::notify(QObject* receiver, QEvent* event)
{
    bool handled = false;
    return runGuarded([&] { handled = QApplication::notify(receiver, event); }) && handled;
}
