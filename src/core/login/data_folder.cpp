#include "core/login/data_folder.h"

#include "core/database/connection.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/data_paths.h"
#include "platform/system/single_instance.h"
#include "platform/windows/messages.h"

#include <QFileInfo>

#include <utility>

namespace {

const QString standardFile = QStringLiteral("QJDATANEW.gdb");

bool isOnServer(const QString& database)
{
    return database.indexOf(u':') > 1; // at 1 it ends a drive letter
}

} // namespace

DataFolder::DataFolder(const QString& typed) : m_path(DataPaths::realFolder(typed))
{
    if (m_path.isEmpty())
        return;
    m_database = GetIniDataPath(m_path);
    if (isOnServer(m_database) || (!m_database.isEmpty() && QFileInfo(m_database).isFile()))
        return;
    // A path of another machine: the file of that name in this folder is meant.
    const QString name = QString(m_database).replace(u'\\', u'/').section(u'/', -1);
    m_database = DataPaths(m_path).resolve(name.isEmpty() ? standardFile : name);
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

bool claimFolder(SingleInstance& program, const QString& path)
{
    const QString folder = QFileInfo(path).canonicalFilePath(); // links lead to the same one
    if (program.claim(folder.isEmpty() ? path : folder))
        return true;
    if (!program.callFirst())
        Messages::error("The program is running already, but it does not answer.");
    return false;
}

void openDatabase(const DataFolder& folder)
{
    closeDatabase();
    const QString user = GetRegistryValue("DatabaseUser");
    g_Connection = new TFIBXConnection(folder.path(), folder.database(), user.isEmpty() ? "SYSDBA" : user,
                                       GetRegistryValue("DatabasePassword"));
    g_Connection->Connect();
    g_DataPath = folder.path();
}

void closeDatabase()
{
    delete std::exchange(g_Connection, nullptr);
}
