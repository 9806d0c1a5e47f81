#include "platform/system/temp_folder.h"

#include "platform/system/log.h"
#include "platform/text/safe_name.h"

#include <QDir>
#include <QFileInfo>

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

QString TempFolder::file(const QString& name) const
{
    return m_path + safeFileName(name);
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
        else
            QFile::remove(entry.filePath());
    }
}
