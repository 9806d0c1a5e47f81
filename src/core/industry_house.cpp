#include "core/industry_house.h"

#include "core/database/connection.h"
#include "core/session/session.h"

void getIndHouse(const QString& code, QString& industryName, QString& houseName)
{
    const TRecordSet master =
        g_Connection->select("SELECT IND_S_NAME, HSE_S_NAME FROM MASTER WHERE CO_CODE = ?", {code.toInt()});
    if (master.RecordCount() == 0)
        return;
    industryName = master.FieldByNameAsString("IND_S_NAME").trimmed();
    houseName = master.FieldByNameAsString("HSE_S_NAME").trimmed();
}
