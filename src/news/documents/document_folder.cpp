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
