#include "platform/windows/application.h"

#include "platform/system/end_signals.h"
#include "platform/windows/guard.h"

Application::Application(int& argc, char** argv) : QApplication(argc, argv)
{
    quitOnEndSignals();
}

bool Application::notify(QObject* receiver, QEvent* event)
{
    bool handled = false;
    return runGuarded([&] { handled = QApplication::notify(receiver, event); }) && handled;
}
