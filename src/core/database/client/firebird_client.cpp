#include "core/database/client/firebird_client.h"

#include "platform/system/temp_folder.h"

#include <QCoreApplication>
#include <QDir>
#include <QLibrary>
#include <QMutex>
#include <QTemporaryDir>

#include <map>

namespace {

QStringList librariesIn(const QString& folder)
{
#ifdef Q_OS_WIN
    const QStringList names = {"Server/bin/fbClient.dll", "fbclient.dll"};
#else
    const QStringList names = {"Server/bin/libfbclient.so.2", "libfbclient.so.2"};
#endif
    QStringList found;
    for (const QString& name : names) {
        const QString path = QDir(folder).filePath(name);
        if (!folder.isEmpty() && QFileInfo::exists(path))
            found << path;
    }
    return found;
}

#ifdef Q_OS_WIN
const QString systemLibrary = "fbclient";
#else
const QString systemLibrary = "libfbclient.so.2";
#endif

// The engine in this process shares its lock tables with all others through one folder. What a killed process
// leaves there can keep every later one waiting for ever, so each has a folder of its own; the database file
// is locked anyway.
void useOwnLockFolder()
{
    if (qEnvironmentVariableIsSet("FIREBIRD_LOCK"))
        return;
    const QString name = "quorindale-locks";
    removeLeftFolders(QDir::tempPath(), name);
    static const QTemporaryDir folder(
        QDir::temp().filePath(QString("%1-%2-XXXXXX").arg(name).arg(QCoreApplication::applicationPid())));
    if (folder.isValid())
        qputenv("FIREBIRD_LOCK", QFile::encodeName(folder.path()));
}

} // namespace

FirebirdClient& FirebirdClient::forFolder(const QString& folder)
{
    // Never unloaded: the engine in this process keeps threads of its own.
    static QMutex mutex;
    static std::map<QString, FirebirdClient*> clients;

    const QString library = (librariesIn(folder) << systemLibrary).constFirst();
    const QMutexLocker lock(&mutex);
    FirebirdClient*& client = clients[library];
    if (!client) {
        useOwnLockFolder();
        client = new FirebirdClient(library);
    }
    return *client;
}

FirebirdClient::FirebirdClient(const QString& library)
{
    QLibrary file(library);
    file.setLoadHints(QLibrary::PreventUnloadHint);
    using GetMaster = fb::IMaster*(ISC_EXPORT*)();
    const auto getMaster = reinterpret_cast<GetMaster>(file.resolve("fb_get_master_interface"));
    if (!getMaster)
        throw DatabaseError(DatabaseError::Kind::ServerAway,
                            QString("The database client library %1 cannot be loaded: %2")
                                .arg(QDir::toNativeSeparators(library), file.errorString()));
    m_master = getMaster();
    m_util = m_master->getUtilInterface();
    m_provider = m_master->getDispatcher();
}

QString FirebirdClient::words(const fb::FbException& error) const
{
    char buffer[2048];
    const unsigned length = m_util->formatStatus(buffer, sizeof buffer, error.getStatus());
    QStringList lines;
    for (QString line : QString::fromLatin1(buffer, length).split('\n')) {
        if (line.startsWith('-'))
            line.remove(0, 1);
        if (!line.trimmed().isEmpty())
            lines << line.trimmed();
    }
    return lines.join('\n');
}

bool hasCode(const fb::FbException& error, std::initializer_list<ISC_STATUS> codes)
{
    // Pairs of kind and value; only a counted text takes three places.
    for (const intptr_t* status = error.getStatus()->getErrors(); *status != isc_arg_end; status += 2) {
        if (*status == isc_arg_cstring)
            ++status;
        else if (*status == isc_arg_gds && std::find(codes.begin(), codes.end(), status[1]) != codes.end())
            return true;
    }
    return false;
}
