#pragma once

#include <QCoreApplication>
#include <QTimer>

// Until something has happened, and as soon as it has. False when it never does: after a minute without work,
// which a busy computer makes longer. QTest::qWaitFor() takes a nap after each round of events, and a browser
// needs hundreds of them for a page.
template <typename Condition>
bool waitFor(const Condition& hasHappened)
{
    int pauses = 6000;
    QTimer pause; // also for what no event tells, such as a file
    pause.callOnTimeout([&pauses] { --pauses; });
    pause.start(10);
    while (!hasHappened()) {
        if (pauses <= 0)
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}
