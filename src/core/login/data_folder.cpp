#include "core/login/data_folder.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/system/data_paths.h"
#include "platform/system/settings.h"

#include <QFile>
#include <QFileInfo>

#include <utility>

namespace {

const QString standardFile = QStringLiteral("QJDATANEW.gdb");

// "ActPath" of the section [DataPath] says where the database really is.
QString redirection(const DataPaths& folder)
{
    QFile file(folder.existing(QStringLiteral("tavekINI.INI")));
    if (file.fileName().isEmpty() || !file.open(QIODevice::ReadOnly))
        return {};
    bool inSection = false;
    for (const QString& text : QString::fromLatin1(file.readAll()).split(u'\n')) {
        const QString line = text.trimmed();
        if (line.startsWith(u'['))
            inSection = line.compare(QLatin1String("[DataPath]"), Qt::CaseInsensitive) == 0;
        else if (inSection &&
                 line.section(u'=', 0, 0).trimmed().compare(QLatin1String("ActPath"), Qt::CaseInsensitive) ==
                     0)
            return line.section(u'=', 1).trimmed();
    }
    return {};
}

bool isOnServer(const QString& database)
{
    return database.indexOf(u':') > 1; // at 1 it ends a drive letter
}

} // namespace

DataFolder::DataFolder(const QString& typed) : m_path(DataPaths::realFolder(typed))
{
    if (m_path.isEmpty())
        return;
    const DataPaths files(m_path);
    m_database = redirection(files);
    if (isOnServer(m_database) || (!m_database.isEmpty() && QFileInfo(m_database).isFile()))
        return;
    // A path of another machine: the file of that name in this folder is meant.
    const QString name = QString(m_database).replace(u'\\', u'/').section(u'/', -1);
    m_database = files.resolve(name.isEmpty() ? standardFile : name);
}

QString DataFolder::problem() const
{
    if (m_path.isEmpty())
        return QStringLiteral("Please choose the folder with the database.");
    if (!QFileInfo(m_path).isDir())
        return QStringLiteral("There is no folder %1").arg(m_path);
    if (!isOnServer(m_database) && !QFileInfo(m_database).isFile())
        return QStringLiteral("There is no database in %1").arg(m_path);
    return {};
}

void openDatabase(const DataFolder& folder)
{
    closeDatabase();
    const Settings settings;
    g_Connection =
        new TFIBXConnection(folder.path(), folder.database(),
                            settings.value(QStringLiteral("DatabaseUser"), QStringLiteral("SYSDBA")),
                            settings.value(QStringLiteral("DatabasePassword")));
    g_Connection->Connect();
    g_DataPath = folder.path();
}

void closeDatabase()
{
    delete std::exchange(g_Connection, nullptr);
}
