#include "core/general.h"

#include "core/database/connection.h"
#include "core/session/session.h"

QString ReadAnnualReportLink()
{
    TFBQuery query;
    if (!g_Connection->OpenQuery(query,
                                 "SELECT LINK FROM COMPANYCHILDTREE WHERE CHILDNAME = 'ANNUAL REPORT'"))
        return {};
    return query.FieldAsString(0).trimmed();
}

QString ActivePackageCondition(const QString& alias, bool include)
{
    return QString(" ((',' || %1ACTIVEPACKAGE || ',') %2CONTAINING (',4,'))")
        .arg(alias.isEmpty() ? QString() : alias + '.', include ? "" : "NOT ");
}
