#include "platform/windows/application.h"

#include "platform/system/desktop.h"
#include "platform/system/end_signals.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"

Application::Application(int& argc, char** argv) : QApplication(argc, argv)
{
    quitOnEndSignals();
    setLateProblemReceiver([](const QString& problem) { Messages::show(problem, {}, Messages::Warning); });
}

bool Application::notify(QObject* receiver, QEvent* event)
{
    bool handled = false;
    return runGuarded([&] { handled = QApplication::notify(receiver, event); }) && handled;
}
