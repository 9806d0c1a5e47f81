/*
 * Turns the rows of REPORTSTATUS into one text of marked rows, and separately packs given bytes
 * under a file name into a ZIP archive.
 */
#include "workspace/usage_files.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/system/zip_package.h"
#include "platform/text/date_format.h"
#include "platform/text/windows1252.h"

std::optional<UsageFile> readUsage()
{
    TRecordSet rows = g_Connection->select(
        "SELECT CURRDATE, PUBNAME, HITCOUNT, PACKAGEID FROM REPORTSTATUS ORDER BY CURRDATE DESC");
    if (rows.Eof())
        return {};
    // The sort puts the latest day first, so the name has to be taken before the loop moves on.
    UsageFile file{rows.FieldAsString(3) + '_' + formatDate(rows.FieldAsDate(0), u"ddMMyy"), {}};
    const auto orNull = [](const QString& value) { return value.isEmpty() ? "Null" : value; };
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString day = formatDate(rows.FieldAsDate(0), u"dd/MM/yyyy");
        // With publication X read 3 times on 26 December 2006, the row holds #26/12/2006#|X|3; an
        // empty value becomes Null, without # signs.
        const QStringList values = {day.isEmpty() ? "Null" : '#' + day + '#', orNull(rows.FieldAsString(1)),
                                    orNull(rows.FieldAsString(2))};
        file.text += toWindows1252("<<row>>" + values.join('|') + "<</row>>\r\n");
    }
    return file;
}

QByteArray zipped(const QString& fileName, const QByteArray& content)
{
    ZipPackage archive;
    archive.write(fileName, content);
    QByteArray bytes;
    if (const QString failure = archive.finish(bytes); !failure.isEmpty())
        throw std::runtime_error("The archive could not be made: " + failure.toStdString());
    return bytes;
}
