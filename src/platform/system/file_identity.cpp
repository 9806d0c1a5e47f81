#include "platform/system/file_identity.h"

#include <QFile>

#ifdef Q_OS_UNIX
#include <sys/stat.h>
#endif

FileIdentity fileIdentity(const QString& path)
{
#ifdef Q_OS_UNIX
    struct stat file;
    if (::stat(QFile::encodeName(path).constData(), &file) != 0)
        return {};
    return std::pair<quint64, quint64>(file.st_dev, file.st_ino);
#else
    if (!QFile::exists(path))
        return {};
    return std::pair<quint64, quint64>(); // an open file can't be replaced there
#endif
}
