#pragma once

#include "core/database/connection.h"

#include <QThread>

#include <atomic>
#include <functional>

// Reads the database on a thread and with connections of its own. Answers come back on the thread of the
// owner, none after the reader is gone.
class BackgroundReader
{
public:
    BackgroundReader(TFIBXConnection& database, QObject& owner);
    ~BackgroundReader(); // ends what is running

    // The work is done on the reader's thread; what fails there comes back as words.
    void read(std::function<void()> work, std::function<void()> done,
              std::function<void(const QString& message)> failed);
    void cancel(); // the work that is running
    bool isEnding() const { return m_isEnding; }

    // All that follows is for the work.
    TFIBXConnection& snapshot() { return *m_snapshot; } // for everything that screens and people write
    // The table of MakeTmpTable, as the snapshot sees it from now on, whoever fills it again.
    QString makeTable(const QStringList& companies, const QString& user, const QString& suffix = {});

private:
    QObject& m_owner;
    std::unique_ptr<TFIBXConnection> m_work;     // makes the table of companies; connects when it is needed
    std::unique_ptr<TFIBXConnection> m_snapshot; // can change nothing
    QThread m_thread;
    QObject* m_worker; // lives there
    std::atomic_bool m_isEnding = false;
};
