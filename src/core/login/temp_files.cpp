#include "core/login/temp_files.h"

#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/temp_folder.h"

#include <QCryptographicHash>
#include <QDir>

namespace {

TempFolder folder;

// Two programs of one user, each with its own database, must not clear each other's files.
QString folderName()
{
    const QByteArray database = QCryptographicHash::hash(g_DataPath.toUtf8(), QCryptographicHash::Md5);
    return g_UserId + '-' + QString::fromLatin1(database.toHex().first(6));
}

} // namespace

QString useTempFolder()
{
    const QString wanted = GetRegistryValue("TempDir");
    QString problem;
    folder = TempFolder::make(wanted, folderName());
    if (!folder.isValid()) {
        folder = TempFolder::make({}, folderName());
        problem = QString("The folder for temporary files, %1, can't be used. Until another one is chosen "
                          "(Tools, Change "
                          "Datapath), they lie in %2")
                      .arg(wanted, QDir::toNativeSeparators(folder.path()));
    }
    g_TempDir = folder.path();
    return problem;
}

QString tempFile(const QString& name)
{
    if (!QDir(g_TempDir).exists())
        (void)useTempFolder();
    return folder.file(name);
}

void clearTempFiles()
{
    folder.clear();
    if (folder.isValid())
        QDir().rmdir(folder.path());
}
