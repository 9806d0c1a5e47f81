#include "core/groups/company_groups.h"

#include "core/database/connection.h"
#include "core/groups/peersets.h"
#include "core/session/session.h"
#include "platform/text/safe_name.h"

namespace {

bool isWholeNumber(const QString& text)
{
    bool isNumber = false;
    text.toLongLong(&isNumber);
    return isNumber;
}

CompanyCodes byText(const QString& sql, const QString& key)
{
    return {sql, {{"GROUPKEY", key}}};
}

CompanyCodes byNumber(const QString& sql, const QString& key)
{
    if (!isWholeNumber(key))
        return {};
    return {sql, {{"GROUPKEY", key.toLongLong()}}};
}

CompanyCodes HouseCoCode(const QString& key)
{
    const QString code = key.mid(2);
    const QString companies = "SELECT MASTER.CO_CODE FROM MASTER WHERE MASTER.HSE_CODE IN "
                              "(SELECT HOUSE.HOUSE FROM HOUSE WHERE HOUSE.%1 = :GROUPKEY)";
    if (key.startsWith('2'))
        return byNumber(companies.arg("GRPCODE"), code);
    return isWholeNumber(code) ? byNumber(companies.arg("GRPCODE1"), code)
                               : byText(companies.arg("HOUSE"), code);
}

CompanyCodes IndustryCoCode(const QString& key)
{
    const QString companies = "SELECT INDCDATA.CO_CODE FROM INDCDATA JOIN INDUSTRY "
                              "ON INDCDATA.NEW335 = INDUSTRY.OLD_CODE WHERE ";
    const QStringList parts = key.split('-');
    const QString level = parts.size() > 1 ? parts[0] : "6";
    const QString code = parts.size() > 1 ? parts[1] : key;
    if (level == "6")
        return byText(companies + "INDUSTRY.OLD_CODE = :GROUPKEY", code);
    if (level == "2")
        return byNumber(companies + "INDUSTRY.CODEL0 = :GROUPKEY", code);
    if (level == "5")
        return byNumber(companies + "INDUSTRY.CODEL3 = :GROUPKEY", code);

    // Numbers of these levels are unique only within the level above.
    const QString above = parts.value(2);
    if (!isWholeNumber(above) || (level != "3" && level != "4"))
        return {};
    CompanyCodes codes = byNumber(companies +
                                      (level == "3" ? "INDUSTRY.CODEL1 = :GROUPKEY AND INDUSTRY.CODEL0"
                                                    : "INDUSTRY.CODEL2 = :GROUPKEY AND INDUSTRY.CODEL1") +
                                      " = :GROUPABOVE",
                                  code);
    codes.values.add("GROUPABOVE", above.toLongLong());
    return codes;
}

CompanyCodes PeersetCocode(const QString& kind, const QString& name)
{
    const QString member = PeersetMember;
    const QString members = "SELECT " + member + " AS CO_CODE FROM %1 WHERE " + member +
                            " IS NOT NULL AND PS_TYPE = 'COM' AND UPPER(PS_NAME) = UPPER(:GROUPKEY)";
    if (kind == "COMMON PEERSET")
        return byText(members.arg("COMMONPEERSET"), name);
    if (kind == "QX PEERSET")
        return byText(members.arg("QXPEERSET"), name);
    CompanyCodes own = byText(members.arg("PEERSET") + " AND UPPER(USERID) = :GROUPUSER", name);
    own.values.add("GROUPUSER", g_UserId.toUpper());
    return own;
}

// An index is a column of MASTER that holds 'Y' for its companies. Some stand for a group of shares instead.
CompanyCodes IndexCoCode(const QString& name)
{
    static const std::pair<const char*, const char*> shareGroups[] = {{"BSE - A GROUP", "'A'"},
                                                                      {"BSE - B1 GROUP", "'B1'"},
                                                                      {"BSE - B2 GROUP", "'B2', 'B'"},
                                                                      {"BSE - Z GROUP", "'Z'"}};
    for (const auto& [index, groups] : shareGroups) {
        if (name.trimmed().compare(QLatin1StringView(index), Qt::CaseInsensitive) == 0)
            return {"SELECT CO_CODE FROM MASTER WHERE SC_GROUP IN (" + QString(groups) + ")", {}};
    }
    const QString column =
        g_Connection
            ->selectValue("SELECT TRIM(F.RDB$FIELD_NAME) FROM RDB$RELATION_FIELDS F JOIN INDEXMAS "
                          "ON F.RDB$FIELD_NAME = UPPER(INDEXMAS.INDEX_NAME) "
                          "WHERE F.RDB$RELATION_NAME = 'MASTER' AND UPPER(INDEXMAS.INDEX_NAME) = ?",
                          {name.trimmed().toUpper()})
            .toString();
    if (column.isEmpty())
        return {};
    return {"SELECT MASTER.CO_CODE FROM MASTER WHERE MASTER." + sqlName(column) + " = 'Y'", {}};
}

// Addresses name their state, but only the postal code tells their district.
CompanyCodes LocationCoCode(const QString& key, const QString& addressKind)
{
    const QString place =
        key.startsWith("2-")
            ? "ST_CODE IN (SELECT CODE2 FROM REGION WHERE CAST(CODE1 AS VARCHAR(20)) = :GROUPKEY)"
        : key.startsWith("3-") ? "ST_CODE = :GROUPKEY"
        : key.startsWith("4-") ? "PIN IN (SELECT PIN_CODE FROM DBDPINM WHERE DIST_CODE = :GROUPKEY)"
                               : "";
    if (place.isEmpty())
        return {};
    CompanyCodes codes =
        byText("SELECT DISTINCT CO_CODE FROM COMAD WHERE \"TYPE\" = :GROUPADDRESS AND " + place, key.mid(2));
    codes.values.add("GROUPADDRESS", addressKind);
    return codes;
}

} // namespace

CompanyCodes GetCoCodeList(const QString& kind, const QString& key, const QString& addressKind)
{
    const QString module = kind.trimmed().toUpper();
    if (module == "COMPANY" || module == "COMPANY-LISTED" || module == "ACTIVE SET")
        return byNumber("SELECT CO_CODE FROM MASTER WHERE CO_CODE = :GROUPKEY", key);
    if (module == "HOUSE")
        return HouseCoCode(key);
    if (module == "INDUSTRY")
        return IndustryCoCode(key);
    if (module.contains("PEERSET"))
        return PeersetCocode(module, key);
    if (module == "INDICES")
        return IndexCoCode(key);
    if (module == "LOCATION")
        return LocationCoCode(key, addressKind);
    if (module == "BANKER")
        return byText("SELECT DISTINCT CO_CODE FROM BANKERS WHERE BANK_CODE = :GROUPKEY", key);
    if (module == "COUNTRY")
        return byText("SELECT DISTINCT CO_CODE FROM COLLABORATOR WHERE COLL_CTRY = :GROUPKEY", key);
    if (module == "STOCK EXCHANGE")
        return byNumber("SELECT DISTINCT CO_CODE FROM LISTINGS WHERE ST_CODE = :GROUPKEY", key);
    if (module == "AUDITORS")
        return byText("SELECT DISTINCT CO_CODE FROM DBDBGAUD WHERE AUD_CODE = :GROUPKEY", key);
    if (module == "DIRECTORS")
        return byText("SELECT DISTINCT CO_CODE FROM DIRHOLD WHERE DIR_CODE = :GROUPKEY", key);
    if (module == "RATING")
        return byNumber("SELECT DISTINCT CO_CODE FROM RATINGDATA WHERE RATINGCODE = :GROUPKEY", key);
    if (module == "REGISTRAR")
        return byText("SELECT DISTINCT CO_CODE FROM REGISTRAR WHERE RCODE = :GROUPKEY", key);
    return {};
}

bool hasCompanies(const CompanyCodes& companies)
{
    return !companies.isEmpty() &&
           !g_Connection->select("SELECT FIRST 1 CO_CODE FROM " + companies.table(), companies.values).Eof();
}

QString displayTypeOfGroup(const QString& kind, const QString& key)
{
    if (kind.trimmed().toUpper() != "INDUSTRY")
        return "GEN";
    const QString type =
        g_Connection
            ->selectValue("SELECT FIRST 1 INDMAS.DISP_TYPE FROM INDMAS JOIN INDUSTRY "
                          "ON INDMAS.IND_CODE = INDUSTRY.NEW_CODE WHERE INDUSTRY.OLD_CODE = ?",
                          {key.mid(2)})
            .toString()
            .trimmed();
    return type.isEmpty() ? "GEN" : type;
}

QString tmpCompanyTable()
{
    return "TMP" + safeTableName(g_UserId);
}

bool FillTmpCompanyTable(const CompanyCodes& companies)
{
    try {
        const QString table = tmpCompanyTable();
        g_Connection->makeWorkTable(
            table, "CO_CODE INTEGER, CO_NAME VARCHAR(255) CHARACTER SET ISO8859_1 COLLATE PT_BR");
        Transaction fill(*g_Connection);
        g_Connection->execute("DELETE FROM " + table);
        if (!companies.isEmpty())
            g_Connection->execute("INSERT INTO " + table + " (CO_CODE) " + companies.sql, companies.values);
        fill.commit();
        return true;
    } catch (const DatabaseError&) {
        return false; // logged with its statement
    }
}

QString GetIndustryCoCodes(const QString& industryCodes, bool by109)
{
    SqlValues values;
    QStringList marks;
    for (const QString& code : industryCodes.split(',', Qt::SkipEmptyParts)) {
        values.add(code.trimmed());
        marks << "?";
    }
    if (marks.isEmpty())
        return "-1";
    TRecordSet companies =
        g_Connection->select("SELECT CO_CODE FROM INDCDATA WHERE " + QString(by109 ? "NEW109" : "NEW335") +
                                 " IN (" + marks.join(',') + ") ORDER BY CO_CODE",
                             values);
    QStringList codes;
    for (; !companies.Eof(); companies.MoveNext())
        codes << companies.FieldAsString(0);
    return codes.isEmpty() ? "-1" : codes.join(',');
}

QString Get_Co_Name(const QString& companyCode)
{
    return g_Connection
        ->selectValue("SELECT CO_SNAME FROM NEWCOMPDATA WHERE CO_CODE = ?", {companyCode.trimmed()})
        .toString();
}

QString GetHouseCode(const QString& code)
{
    if (!isWholeNumber(code))
        return code;
    const Value house = g_Connection->selectValue(
        "SELECT FIRST 1 HOUSE FROM HOUSE WHERE GRPCODE1 = ? ORDER BY HSE_NAME", {code.toLongLong()});
    return house.isNull() ? code : house.toString();
}

QString GetCGCode(const QString& kind, const QString& name)
{
    const Value code = g_Connection->selectValue(
        kind.toUpper() == "AUDITORS"
            ? "SELECT FIRST 1 AUD_CODE FROM DBDBGAUD WHERE UPPER(AUD_NAME) = UPPER(?)"
            : "SELECT FIRST 1 DIR_CODE FROM DBDDIRMA WHERE UPPER(DIR_NAME) = UPPER(?)",
        {name});
    return code.isNull() ? " " : code.toString();
}
