#include "workspace/usage_files.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/date_format.h"
#include "platform/text/windows1252.h"

#include <zip.h>

std::optional<UsageFile> readUsage()
{
    TRecordSet rows = g_Connection->select(
        "SELECT CURRDATE, PUBNAME, HITCOUNT, PACKAGEID FROM REPORTSTATUS ORDER BY CURRDATE DESC");
    if (rows.Eof())
        return {};
    UsageFile file{rows.FieldAsString(3) + '_' + formatDate(rows.FieldAsDate(0), u"ddMMyy"), {}};
    const auto orNull = [](const QString& value) { return value.isEmpty() ? "Null" : value; };
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString day = formatDate(rows.FieldAsDate(0), u"dd/MM/yyyy");
        const QStringList values = {day.isEmpty() ? "Null" : '#' + day + '#', orNull(rows.FieldAsString(1)),
                                    orNull(rows.FieldAsString(2))};
        file.text += toWindows1252("<<row>>" + values.join('|') + "<</row>>\r\n");
    }
    return file;
}

QByteArray zipped(const QString& fileName, const QByteArray& content)
{
    const auto check = [](bool isDone) {
        if (!isDone)
            throw std::runtime_error("The archive could not be made.");
    };
    const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> archive(
        zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    check(archive != nullptr);
    zip_source_keep(archive.get()); // the archive lets go of it when it is closed
    zip_t* zip = zip_open_from_source(archive.get(), ZIP_TRUNCATE, nullptr);
    check(zip);
    zip_source_t* file = zip_source_buffer(zip, content.constData(), zip_uint64_t(content.size()), 0);
    check(zip_file_add(zip, fileName.toUtf8().constData(), file, ZIP_FL_ENC_UTF_8) >= 0 &&
          zip_close(zip) == 0);

    zip_stat_t about;
    check(zip_source_stat(archive.get(), &about) == 0 && zip_source_open(archive.get()) == 0);
    QByteArray bytes(qsizetype(about.size), Qt::Uninitialized);
    check(zip_source_read(archive.get(), bytes.data(), about.size) == bytes.size());
    zip_source_close(archive.get());
    return bytes;
}
