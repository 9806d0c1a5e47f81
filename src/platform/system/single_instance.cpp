#include "platform/system/single_instance.h"

#include "platform/system/log.h"

#include <QCryptographicHash>
#include <QDir>
#include <QLocalSocket>

namespace {

constexpr int waitMilliseconds = 2000;

QString serverName(const QString& purpose)
{
    const QString text = QDir::homePath() + u'\n' + purpose;
    const QByteArray hash = QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256);
    return QStringLiteral("quorindale-") + QString::fromLatin1(hash.toHex().first(16));
}

} // namespace

SingleInstance::SingleInstance(const QString& purpose)
    : m_name(serverName(purpose)), m_lock(QDir::temp().filePath(m_name + QStringLiteral(".lock")))
{
    m_lock.setStaleLockTime(0); // only the end of the program frees it
    m_first = m_lock.tryLock();
    if (!m_first && m_lock.error() != QLockFile::LockFailedError) {
        qCWarning(systemLog) << "no lock file for" << m_name;
        m_first = true; // nobody is kept from working by a folder that can't be written
    }
    if (!m_first)
        return;
    QLocalServer::removeServer(m_name); // left behind by a crash
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    connect(&m_server, &QLocalServer::newConnection, this, [this] {
        while (QLocalSocket* caller = m_server.nextPendingConnection())
            caller->deleteLater();
        emit called();
    });
    if (!m_server.listen(m_name))
        qCWarning(systemLog) << "later starts can't call this program:" << m_server.errorString();
}

bool SingleInstance::callFirst() const
{
    QLocalSocket socket;
    socket.connectToServer(m_name);
    return socket.waitForConnected(waitMilliseconds);
}
