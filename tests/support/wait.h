#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

// Until something has happened: also on a busy computer, and as soon as it has. QTest::qWaitFor() takes a nap
// after each round of events, and a browser needs hundreds of them for a page.
template <typename Condition>
bool waitFor(const Condition& hasHappened)
{
    constexpr std::chrono::seconds patience(60);
    constexpr std::chrono::milliseconds pause(10);
    const QDeadlineTimer end(patience);
    QTimer wakeUp; // for what no event tells, such as a file
    wakeUp.start(pause);
    while (!hasHappened()) {
        if (end.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}
