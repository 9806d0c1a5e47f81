#include "core/users/users.h"

#include "core/database/connection.h"
#include "core/database/result_table.h"
#include "core/login/password.h"
#include "core/session/session.h"

namespace {

// Shortcuts of a new user.
const QString standardKeys =
    "HelpAbout1=F1,Market=Ctrl+Alt+M,CG=Ctrl+Alt+G,Quorindale=Ctrl+Alt+C,Screener=Ctrl+Alt+S,"
    "History=Ctrl+Alt+H,MyNotes=Ctrl+Alt+N,MyBook=Ctrl+Alt+B,PortFolio=Shift+Ctrl+P,Industry=Shift+Ctrl+I,"
    "Company=Shift+Ctrl+C,House=Shift+Ctrl+H,ActiveSet1=Shift+Ctrl+A,Directors=Shift+Ctrl+D,"
    "Scheme=Shift+Ctrl+S,Fund=Shift+Ctrl+F,TreeView=Ctrl+Alt+T,Print=Ctrl+P,CloseAll=Ctrl+Alt+A,"
    "MinimizeAll=Shift+Ctrl+M,Quit=Ctrl+Q,";

QString stored(const QString& text)
{
    return text.trimmed().toUpper();
}

Value storedComponents(const User& user)
{
    return user.components.isEmpty() ? Value() : Value(user.components.toUpper());
}

// Where passwords were kept as they were typed, their column may be too short for a hash.
QString storedPassword(const QString& password)
{
    const QString hash = hashPassword(password);
    if (g_Connection->select("SELECT FIRST 0 PWD FROM USERMAS").table().info(0).length < hash.size())
        g_Connection->execute("ALTER TABLE USERMAS ALTER PWD TYPE VARCHAR(255)");
    return hash;
}

} // namespace

QStringList userIds()
{
    QStringList ids;
    for (TRecordSet rows = g_Connection->select("SELECT USERID FROM USERMAS ORDER BY USERID"); !rows.Eof();
         rows.MoveNext())
        ids << rows.FieldAsString(0).trimmed();
    return ids;
}

std::optional<User> findUser(const QString& id)
{
    const TRecordSet row =
        g_Connection->select("SELECT USERID, USERNAME, SETTINGS FROM USERMAS WHERE USERID = ?", {stored(id)});
    if (row.Eof())
        return {};
    return User{row.FieldAsString(0).trimmed(), row.FieldAsString(1).trimmed(),
                row.FieldAsString(2).trimmed()};
}

bool addUser(const User& user, const QString& password)
{
    if (findUser(user.id))
        return false;
    constexpr int writer = 1;
    g_Connection->execute(
        "INSERT INTO USERMAS (USERID, USERNAME, PWD, SETTINGS, HOTKEY, RIGHTS, IP_ADDR, HISTORY_DAYS, "
        "COLOR_INDEX, MULTICOLS, PROMPT_CONNECTION, CHECK_FOR_LATEST_UPDATES) "
        "VALUES (?, ?, ?, ?, ?, ?, '-1', '-1', '1', 'F', 'F', 'F')",
        {stored(user.id), stored(user.name), storedPassword(password), storedComponents(user),
         standardKeys.toUpper(), writer});
    return true;
}

void changeUser(const User& user, const QString& password)
{
    g_Connection->execute(
        "UPDATE USERMAS SET USERNAME = ?, PWD = ?, SETTINGS = ? WHERE USERID = ?",
        {stored(user.name), storedPassword(password), storedComponents(user), stored(user.id)});
}

void deleteUser(const QString& id)
{
    g_Connection->execute("DELETE FROM USERMAS WHERE USERID = ?", {stored(id)});
}

void giveToAll(const QString& component)
{
    const QString entry = component + ',';
    g_Connection->execute("UPDATE USERMAS SET SETTINGS = SETTINGS || ? "
                          "WHERE SETTINGS <> '' AND ',' || SETTINGS NOT CONTAINING ?",
                          {entry, ',' + entry});
}

bool isPasswordOf(const QString& id, const QString& password)
{
    const Value kept = g_Connection->selectValue("SELECT PWD FROM USERMAS WHERE USERID = ?", {stored(id)});
    return verifyPassword(password, kept.toString());
}

void changePassword(const QString& id, const QString& password)
{
    g_Connection->execute("UPDATE USERMAS SET PWD = ? WHERE USERID = ?",
                          {storedPassword(password), stored(id)});
}

QList<Component> userComponents()
{
    QList<Component> components;
    TRecordSet rows = g_Connection->select(
        "SELECT KIND, ID, NAME, ISDEF FROM ("
        "SELECT 'TPCMAS' AS KIND, TRIM(TCID) AS ID, TPCNAME AS NAME, ISDEF FROM TPCMAS WHERE ACTIVE = 'T' "
        "UNION ALL "
        "SELECT COMPONENT, TRIM(SCID), ACTUALNAME, ISDEF FROM SCCONFIG WHERE ACTIVE = 'T') "
        "ORDER BY KIND, CAST(SUBSTRING(ID FROM 2) AS SMALLINT)");
    for (; !rows.Eof(); rows.MoveNext())
        components << Component{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1),
                                rows.FieldAsString(2).trimmed(), rows.FieldAsString(3) == "T"};
    return components;
}

std::optional<QStringList> givenComponents()
{
    const Value given =
        g_Connection->selectValue("SELECT TRIM(SETTINGS) FROM USERMAS WHERE USERID = ?", {g_UserId});
    return given.toString().isEmpty() ? std::nullopt : std::optional(given.toString().split(','));
}

bool IsTpcProgramEnabled(const QString& program)
{
    const TRecordSet row = g_Connection->select(
        "SELECT TRIM(TCID), ISDEF FROM TPCMAS WHERE TPCEXE = ? AND ACTIVE = 'T'", {program});
    if (row.Eof())
        return false;
    const std::optional<QStringList> given = givenComponents();
    return given ? given->contains(row.FieldAsString(0)) : row.FieldAsString(1) == "T";
}
