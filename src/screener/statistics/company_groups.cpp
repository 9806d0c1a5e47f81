#include "screener/statistics/company_groups.h"

#include "core/database/connection.h"

namespace {

const char* Houses = "SELECT CO_CODE, HSE_CODE, HSE_S_NAME FROM MASTER ORDER BY HSE_S_NAME NULLS LAST";
const char* Industries =
    "SELECT CO_CODE, OIND_CODE, (SELECT OLDLNAME FROM INDUSTRY WHERE OLD_CODE = OIND_CODE) FROM MASTER "
    "ORDER BY 3 NULLS LAST";

} // namespace

CompanyGroups companyGroups(TFIBXConnection& database, StatisticsGroup group)
{
    CompanyGroups found;
    QHash<QString, int> known;
    for (TRecordSet rows = database.select(group == StatisticsGroup::House ? Houses : Industries);
         !rows.Eof(); rows.MoveNext()) {
        const QString code = rows.FieldAsString(1).trimmed();
        if (!known.contains(code)) {
            known.insert(code, int(found.groups.size()));
            found.groups << CompanyGroups::Group{code, rows.FieldAsString(2).trimmed()};
        }
        found.members.insert(rows.FieldAsString(0).trimmed(), known[code]);
    }
    return found;
}
