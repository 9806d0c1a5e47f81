#include "screener/model/run/background_reader.h"

#include "screener/model/run/company_table.h"

#include <mutex>

BackgroundReader::BackgroundReader(TFIBXConnection& database, QObject& owner)
    : m_owner(owner), m_work(database.another()),
      m_snapshot(database.another(TFIBXConnection::Access::Snapshot)), m_worker(new QObject)
{
    m_worker->moveToThread(&m_thread);
    QObject::connect(&m_thread, &QThread::finished, m_worker, &QObject::deleteLater);
    m_thread.start();
}

void BackgroundReader::cancel()
{
    m_isEnding = true;
    m_snapshot->Cancel();
}

BackgroundReader::~BackgroundReader()
{
    m_isEnding = true;
    m_thread.quit();
    const QDeadlineTimer patience(1000); // ms
    do {
        m_snapshot->Cancel();
        if (patience.hasExpired()) {
            m_work->giveUp();
            m_snapshot->giveUp();
        }
    } while (!m_thread.wait(10));
}

void BackgroundReader::read(std::function<void()> work, std::function<void()> done,
                            std::function<void(const QString&)> failed)
{
    QMetaObject::invokeMethod(m_worker, [this, work, done, failed] {
        if (m_isEnding)
            return;
        std::function<void()> answer = done;
        try {
            work();
        } catch (const std::exception& error) {
            answer = [failed, message = QString::fromUtf8(error.what())] { failed(message); };
        }
        QMetaObject::invokeMethod(&m_owner, answer, Qt::QueuedConnection);
    });
}

QString BackgroundReader::makeTable(const QStringList& companies, const QString& user, const QString& suffix)
{
    static std::timed_mutex filling;
    std::unique_lock lock(filling, std::defer_lock);
    while (!lock.try_lock_for(std::chrono::milliseconds(50))) { // another one may wait long for its server
        if (m_isEnding)
            return {};
    }
    const QString table = MakeTmpTable(*m_snapshot, *m_work, companies, user, suffix);
    m_snapshot->selectValue("SELECT 1 FROM RDB$DATABASE");
    return table;
}
