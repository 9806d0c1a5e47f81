/*
 * Looks up the names of companies and of the industry or house that they belong to, and fits them
 * for captions. groupOfCompany() puts a level before code and name, which withoutLevel() takes off
 * again. The queries share g_Connection.
 */
#include "reports/navigation/company_group.h"

#include "core/database/connection.h"
#include "core/groups/group_list.h"
#include "core/session/session.h"

#include <QRegularExpression>

Selection groupOfCompany(const QString& kind, const QString& companyCode)
{
    const bool isHouse = kind == "HOUSE";
    // Any kind but "HOUSE" is looked up as an industry. Both queries give the name first and the
    // code second.
    const TRecordSet group = g_Connection->select(
        isHouse
            ? "SELECT HOUSE.HSE_NAME, HOUSE.HOUSE FROM HOUSE JOIN MASTER ON HOUSE.HOUSE = MASTER.HSE_CODE "
              "WHERE MASTER.CO_CODE = ?"
            : "SELECT INDUSTRY.LEVEL_4, INDUSTRY.OLD_CODE FROM INDUSTRY "
              "JOIN INDCDATA ON INDUSTRY.OLD_CODE = INDCDATA.NEW335 WHERE INDCDATA.CO_CODE = ?",
        {companyCode.trimmed()});
    if (group.Eof())
        return {kind, {}, {}};
    // Code 12 and name Cement of an industry become "6-12" and "6-Cement".
    const QString level = isHouse ? "4-" : "6-";
    return {kind, level + group.FieldAsString(1), level + group.FieldAsString(0)};
}

QString withoutLevel(QString groupName)
{
    // Just one digit and a hyphen at the very start: "6-Cement" becomes "Cement", while
    // "10-Cement" stays whole.
    static const QRegularExpression level("^\\d-");
    return groupName.remove(level);
}

QString shownName(const ScreenRequest& request)
{
    static const QStringList haveLevels = {"INDUSTRY", "HOUSE", "LOCATION"};
    return haveLevels.contains(request.module) || haveLevels.contains(request.entry.module)
               ? withoutLevel(request.coName)
               : request.coName;
}

QString getCompanyNewName(const QString& companyCode)
{
    return g_Connection
        ->selectValue("SELECT CO_LNAME FROM NEWCOMPDATA WHERE CO_CODE = ?", {companyCode.trimmed()})
        .toString();
}

void nameAsToday(ScreenRequest& kept)
{
    // toInt() gives 0 for a text that is no number, so such a code ends here too.
    if (!GroupList::isCompany(kept.module) || kept.code.toInt() <= 0)
        return;
    const TRecordSet today =
        g_Connection->select("SELECT TRIM(N.CO_LNAME), TRIM(M.LNAME), TRIM(M.CO_NAME) FROM NEWCOMPDATA N "
                             "JOIN MASTER M ON M.CO_CODE = N.CO_CODE WHERE N.CO_CODE = ?",
                             {kept.code.toInt()});
    QStringList names;
    // Without a row the list stays empty, and the stored name is kept.
    for (int i = 0; i < today.FieldCount() && !today.Eof(); ++i)
        names << today.FieldAsString(i);
    // A stored name that equals one of the three, in any letter case, still holds; otherwise the
    // long name replaces it.
    if (!names.value(0).isEmpty() && !names.contains(kept.coName.trimmed(), Qt::CaseInsensitive))
        kept.coName = names.first();
}

Selection firstCompany()
{
    const TRecordSet company =
        g_Connection->select("SELECT FIRST 1 CO_CODE, CO_LNAME FROM NEWCOMPDATA ORDER BY CO_CODE");
    return {"COMPANY", company.FieldAsString(0), company.FieldAsString(1)};
}
