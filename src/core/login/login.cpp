#include "core/login/login.h"

#include "core/database/connection.h"
#include "core/general.h"
#include "core/login/password.h"
#include "core/login/temp_files.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "core/users/users.h"
#include "platform/system/log.h"
#include "platform/windows/application.h"
#include "platform/windows/messages.h"

#include <QNetworkInterface>

namespace {

QString machineAddress()
{
    for (const QNetworkInterface& card : QNetworkInterface::allInterfaces()) {
        const auto flags = card.flags();
        if (!(flags & QNetworkInterface::IsRunning) || (flags & QNetworkInterface::IsLoopBack))
            continue;
        for (const QNetworkAddressEntry& entry : card.addressEntries()) {
            if (entry.ip().protocol() == QAbstractSocket::IPv4Protocol)
                return entry.ip().toString();
        }
    }
    return QStringLiteral("127.0.0.1");
}

// Whoever may only read the database can still work with it.
void record(const std::function<void()>& statements)
{
    try {
        statements();
    } catch (const DatabaseError& error) {
        qCInfo(sqlLog) << "not recorded:" << error.message();
    }
}

} // namespace

bool logIn(const QString& userId, const QString& password)
{
    const QString id = userId.trimmed();
    TRecordSet user = g_Connection->select("SELECT * FROM USERMAS WHERE USERID = :ID", {{"ID", id}});
    // The server compares without letter case; user ids must match exactly.
    while (!user.Eof() && user.FieldByNameAsString("USERID").trimmed() != id)
        user.MoveNext();
    if (id.isEmpty() || user.Eof())
        return false;
    const QString stored = user.FieldByNameAsString("PWD");
    if (!verifyPassword(password, stored))
        return false;

    g_UserName = user.FieldByNameAsString("USERNAME").trimmed();
    g_UserRights = user.FieldByNameAsString("RIGHTS").trimmed();
    g_PackageId = CompanyPackage;
    g_Session.settings = readUserSettings(user);
    g_Session.setFinanceYears(g_FinanceYears);
    g_UseCurrentRate = true;
    g_UseNewSebiTables = true;
    g_MachineIpAddress = machineAddress();
    const QDateTime now =
        g_Connection->selectValue("SELECT CURRENT_TIMESTAMP FROM RDB$DATABASE").toDateTime();
    g_ServerDate = now.date();
    g_UserId = id;
    g_MsgCaption = Application::productName();
    g_Connectivity = GetRegistryValue("Connectivity");
    g_AnnualReportLink = ReadAnnualReportLink();
    if (const QString problem = useTempFolder(); !problem.isEmpty())
        Messages::error(problem);

    if (!isHashedPassword(stored))
        record([&] { changePassword(id, password); });
    record([&] {
        g_Connection->execute("UPDATE USERMAS SET IP_ADDR = :IP, LOGIN = :NOW WHERE USERID = :ID",
                              {{"IP", g_MachineIpAddress}, {"NOW", now}, {"ID", id}});
        g_Connection->execute(
            "INSERT INTO USERLOG (USERID, LOGIN, LOGOUT, IP_ADDR) VALUES (:ID, :NOW, NULL, :IP)",
            {{"ID", id}, {"NOW", now}, {"IP", g_MachineIpAddress}});
    });
    return true;
}

void ResetUser()
{
    if (g_UserId.isEmpty())
        return;
    record([] {
        g_Connection->execute(
            "UPDATE USERMAS SET IP_ADDR = '-1', LOGOUT = CURRENT_TIMESTAMP(0) WHERE USERID = :ID",
            {{"ID", g_UserId}});
        g_Connection->execute(
            "UPDATE USERLOG SET LOGOUT = CURRENT_TIMESTAMP(0) WHERE USERID = :ID AND LOGOUT IS NULL",
            {{"ID", g_UserId}});
    });
    g_UserId.clear();
}
