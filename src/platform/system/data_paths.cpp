#include "platform/system/data_paths.h"

#include <QDir>
#include <QDirIterator>
#include <QFileInfo>

namespace {

QString realName(const QString& folder, const QString& name)
{
    if (QFileInfo::exists(folder + name))
        return name;
    QDirIterator entries(folder, QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
    while (entries.hasNext()) {
        entries.next();
        if (entries.fileName().compare(name, Qt::CaseInsensitive) == 0)
            return entries.fileName();
    }
    return name;
}

QString follow(QString path, const QString& rest)
{
    const QStringList names = rest.split(u'/', Qt::SkipEmptyParts);
    for (const QString& name : names)
        path += realName(path, name) + u'/';
    if (!names.isEmpty() && !rest.endsWith(u'/'))
        path.chop(1);
    return path;
}

} // namespace

DataPaths::DataPaths(const QString& folder) : m_folder(realFolder(folder)) {}

QString DataPaths::resolve(const QString& stored) const
{
    QString path = stored.trimmed();
    path.replace(u'\\', u'/');
    if (path.startsWith(m_folder, Qt::CaseInsensitive))
        path.remove(0, m_folder.size());
    const QStringList names = path.split(u'/');
    for (const QString& name : names) {
        if (name == QLatin1String("..") || name.contains(u':') || name.contains(QChar(u'\0')))
            return {};
    }
    return follow(m_folder, path);
}

QString DataPaths::existing(const QString& stored) const
{
    const QString path = resolve(stored);
    return QFileInfo::exists(path) ? path : QString();
}

QString DataPaths::realFolder(const QString& typed)
{
    QString path = typed.trimmed();
    if (path.isEmpty())
        return {};
    path.replace(u'\\', u'/');
    path = QDir::cleanPath(QFileInfo(path).absoluteFilePath());
    if (!QFileInfo::exists(path))
        path = follow(QStringLiteral("/"), path);
    return path.endsWith(u'/') ? path : path + u'/';
}
