#include "news/documents/document_folder.h"

#include "core/session/session.h"
#include "platform/text/date_format.h"

#include <QDir>

QString researchFolder()
{
    return QDir(g_DataPath).filePath("Research");
}

QString sectorReportFolder()
{
    return QDir(g_DataPath).filePath("PDF");
}

QString sectorReportName(const QDate& month)
{
    return "Sector-" + formatDate(month, u"MMMyy") + ".pdf";
}
