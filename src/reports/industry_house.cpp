#include "reports/industry_house.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/report_window.h"

void getIndHouse(ReportWindow& window)
{
    window.industryName.clear();
    window.houseName.clear();
    if (window.identity().module != "COMPANY")
        return;
    const TRecordSet company = g_Connection->select(
        "SELECT IND_S_NAME, HSE_S_NAME FROM MASTER WHERE CO_CODE = ?", {window.identity().code.toInt()});
    window.industryName = company.FieldAsString(0);
    window.houseName = company.FieldAsString(1);
}
