#include "export/save/workbook/closed_workbook.h"

#include "platform/system/zip_package.h"

#include <QFileInfo>

#include <xlsxwriter.h>

QString writeFailure(int error)
{
    return QString("The workbook could not be written: ") + lxw_strerror(lxw_error(error));
}

QString closeWorkbook(lxw_workbook* book, const QString& path, QByteArray& content)
{
    const QString noRoom = "There is no room for the workbook in " + QFileInfo(path).path() + ".";
    if (const lxw_error error = workbook_close(book); error != LXW_NO_ERROR)
        return error == LXW_ERROR_ZIP_FILE_OPERATION ? noRoom : writeFailure(error);
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return file.errorString();
    content = file.readAll();
    // The library doesn't see that the disk was full for one of its parts.
    return ZipPackage(content).isWhole() ? QString() : noRoom;
}
