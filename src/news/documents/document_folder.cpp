#include "news/documents/document_folder.h"

#include "core/session/session.h"

#include <QDir>

QString researchFolder()
{
    return QDir(g_DataPath).filePath("Research");
}

QString sectorReportFolder()
{
    return QDir(g_DataPath).filePath("PDF");
}

QString fileInFolder(const QString& folder, QString name)
{
    const QString root = QDir::cleanPath(folder) + '/';
    const QString path = QDir::cleanPath(root + name.replace('\\', '/'));
    return path.startsWith(root) ? path : QString();
}
