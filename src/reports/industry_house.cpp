#include "reports/industry_house.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/report_window.h"

IndustryHouse industryAndHouse(const QString& companyCode)
{
    const TRecordSet company =
        g_Connection->select("SELECT TRIM(IND_S_NAME), TRIM(HSE_S_NAME) FROM MASTER WHERE CO_CODE = ?",
                             {companyCode.trimmed().toInt()});
    return {company.FieldAsString(0), company.FieldAsString(1)};
}

IndustryHouse industryAndHouse(const ReportWindow& window)
{
    if (!window.industryName.isEmpty() || !window.houseName.isEmpty())
        return {window.industryName, window.houseName};
    const ScreenRequest& shown = window.identity();
    return g_Connection && shown.module == "COMPANY" ? industryAndHouse(shown.code) : IndustryHouse();
}

void getIndHouse(ReportWindow& window)
{
    window.industryName.clear();
    window.houseName.clear();
    const IndustryHouse names = industryAndHouse(window);
    window.industryName = names.industry;
    window.houseName = names.house;
}
