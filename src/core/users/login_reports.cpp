#include "core/users/login_reports.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/date_format.h"

namespace {

GridDocument table(const QStringList& headings, std::initializer_list<int> atRight = {})
{
    GridDocument grid(int(headings.size()), 1);
    grid.setFixedRows(1);
    grid.setRowTexts(0, headings);
    for (const int column : atRight)
        grid.setColumnFormat(column, {.align = Qt::AlignRight});
    grid.setRowFormat(0, {.align = Qt::AlignHCenter});
    return grid;
}

QString day(const QDateTime& moment)
{
    return formatDate(moment.date(), u"dd-MMM-yy");
}

QString time(const QDateTime& moment)
{
    return formatDateTime(moment, u"hh:mm:ss");
}

} // namespace

GridDocument usersLoggedIn()
{
    GridDocument grid = table({"UserId", "Login Time", "IP Addr"});
    TRecordSet rows = g_Connection->select(
        "SELECT USERID, LOGIN, IP_ADDR FROM USERMAS WHERE IP_ADDR <> '-1' ORDER BY USERID");
    for (; !rows.Eof(); rows.MoveNext())
        grid.appendRow({rows.FieldAsString(0).trimmed(),
                        formatDateTime(rows.FieldAsDateTime(1), u"hh:mm:ss AP"),
                        rows.FieldAsString(2).trimmed()});
    return grid;
}

GridDocument loginsByUser()
{
    GridDocument grid = table({"User ID", "User Name", "Login Date", "Count"}, {2, 3});
    TRecordSet rows = g_Connection->select(
        "SELECT U.USERID, U.USERNAME, MAX(L.LOGIN), COUNT(*) FROM USERMAS U "
        "JOIN USERLOG L ON L.USERID = U.USERID "
        "GROUP BY U.USERID, U.USERNAME ORDER BY 4 DESC, CAST(MAX(L.LOGIN) AS DATE) DESC, U.USERNAME");
    for (; !rows.Eof(); rows.MoveNext())
        grid.appendRow({rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed(),
                        day(rows.FieldAsDateTime(2)), rows.FieldAsString(3)});
    return grid;
}

GridDocument logins(LoginOrder order)
{
    GridDocument grid = table(
        {"User ID", "User Name", "Login Date", "Login Time", "Logout Date", "Logout Time", "IP Address"},
        {2, 3, 4, 5});
    TRecordSet rows = g_Connection->select(
        QString("SELECT U.USERID, U.USERNAME, L.LOGIN, L.LOGOUT, L.IP_ADDR FROM USERLOG L "
                "JOIN USERMAS U ON U.USERID = L.USERID ORDER BY %1")
            .arg(order == LoginOrder::ByUser ? "U.USERID, U.USERNAME, L.LOGIN DESC"
                                             : "L.LOGIN DESC, U.USERNAME"));
    for (; !rows.Eof(); rows.MoveNext()) {
        const QDateTime login = rows.FieldAsDateTime(2), logout = rows.FieldAsDateTime(3);
        if (time(logout) != "00:00:00")
            grid.appendRow({rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed(), day(login),
                            time(login), day(logout), time(logout), rows.FieldAsString(4).trimmed()});
    }
    return grid;
}
