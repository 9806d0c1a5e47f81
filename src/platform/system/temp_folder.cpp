#include "platform/system/temp_folder.h"

#include "platform/system/log.h"
#include "platform/text/safe_name.h"

#include <QDir>
#include <QFileInfo>

#ifdef Q_OS_UNIX
#include <csignal>
#include <unistd.h>
#endif

namespace {

// Someone else could put links to our files into a folder of his own while it is emptied.
bool isLeft(const QFileInfo& folder, qint64 process)
{
#ifdef Q_OS_UNIX
    return folder.ownerId() == ::geteuid() && ::kill(pid_t(process), 0) != 0 && errno == ESRCH;
#else
    return true; // there, the folder of a running program can't be removed
#endif
}

} // namespace

TempFolder TempFolder::make(const QString& base, const QString& userId)
{
    QString parent = base.trimmed().replace(u'\\', u'/');
    if (parent.isEmpty())
        parent = QDir::tempPath();
    const QFileInfo folder(QDir(parent), QStringLiteral("quorindale-") + safeFileName(userId));
    const QString path = folder.absoluteFilePath();
    constexpr auto ownerOnly = QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner;

    TempFolder result;
    QDir().mkpath(parent);
    const bool made = QDir().mkdir(path, ownerOnly);
    // In a folder that all may write to, someone else may have put the name there first.
    if (made || (folder.isDir() && !folder.isSymLink() && QFile::setPermissions(path, ownerOnly)))
        result.m_path = path + u'/';
    else
        qCWarning(systemLog) << "no temporary folder at" << path;
    return result;
}

void TempFolder::clear() const
{
    if (!isValid())
        return;
    const auto entries =
        QDir(m_path).entryInfoList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
    for (const QFileInfo& entry : entries) {
        if (entry.isDir() && !entry.isSymLink())
            QDir(entry.filePath()).removeRecursively();
        else if (!QFile::remove(entry.filePath())) { // on Windows, files that may only be read
            QFile::setPermissions(entry.filePath(), QFile::ReadOwner | QFile::WriteOwner);
            QFile::remove(entry.filePath());
        }
    }
}

void removeLeftFolders(const QString& parent, const QString& name)
{
    // The temporary folder is open to all, and a link in it may lead to anybody's files.
    for (const QFileInfo& left :
         QDir(parent).entryInfoList({name + "-*-*"}, QDir::Dirs | QDir::Hidden | QDir::NoSymLinks)) {
        const qint64 process = left.fileName().mid(name.size() + 1).section('-', 0, 0).toInt();
        if (process > 0 && isLeft(left, process))
            QDir(left.filePath()).removeRecursively();
    }
}
