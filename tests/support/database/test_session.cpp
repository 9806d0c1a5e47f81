#include "support/database/test_session.h"

#include "core/groups/active_set.h"
#include "core/login/temp_files.h"

#include <stdexcept>

void beginSession(const QString& userId)
{
    const TRecordSet user =
        g_Connection->select("SELECT * FROM USERMAS WHERE USERID = :ID", {{"ID", userId}});
    if (user.Eof())
        throw std::runtime_error("There is no user " + userId.toStdString());
    g_UserId = userId;
    g_UserName = user.FieldByNameAsString("USERNAME");
    g_PackageId = "1";
    g_MsgCaption = "Quorindale Neo";
    g_ActiveSet = {};
    g_Session.settings = readUserSettings(user);
    g_Session.setFinanceYears(g_FinanceYears);
}

TestSession::TestSession(const QString& userId, Sample sample) : m_database(sampleDatabaseCopy(sample))
{
    g_Connection = &connection();
    beginSession(userId);
    g_DataPath = m_database->folder() + "/";
    g_TempDir = m_database->folder() + "/temp/";
    QDir().mkpath(g_TempDir);
}

TestSession::~TestSession()
{
    clearTempFiles(); // of whoever has logged in
    g_Session = m_before;
    g_Connection = m_connectionBefore;
}
