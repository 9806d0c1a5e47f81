#pragma once

#include "export/quiet_desk.h"
#include "platform/windows/busy_scope.h"

#include <QObject>
#include <QTimer>

// Opens screens one after the other, unseen, for files or a printer. The program goes on between them, and
// while one of them reads.
class ReportRun : public QObject
{
    Q_OBJECT

public:
    using Open = std::function<ScreenResult(Desk&)>;
    using Next = std::function<Open()>;                    // nothing to call: all is done
    using Take = std::function<void(const ScreenResult&)>; // its window closes afterwards
    ReportRun(const Desk& user, Next next, Take take, QObject* parent);

    void start();
    void pause();
    void resume();
    void cancel(); // at once, or after the screen that is being opened

signals:
    void finished(bool isCancelled);

private:
    void step();
    void openNext();
    void take(const ScreenResult& result);
    void end(bool isCancelled);

    QuietDesk m_desk;
    Next m_next;
    Take m_take;
    QTimer m_timer;
    std::optional<BusyScope> m_busy;
    std::optional<ScreenResult> m_opened; // that wasn't ready at once
    bool m_isRunning = false;
};
