#include "sector/transfer/comparison/chosen_companies.h"

#include "reports/screen_request.h"

CompanyCodes chosenCompanies(const ScreenRequest& request)
{
    CompanyCodes companies;
    for (const QString& code : request.codes)
        companies.values.add(code.toInt());
    const QString codes = QStringList(request.codes.size(), "?").join(", ");
    companies.sql =
        "SELECT CO_CODE FROM MASTER WHERE CO_CODE IN (" + (codes.isEmpty() ? "NULL" : codes) + ")";
    return companies;
}

void sortChosen(QList<ChosenYear>& years, const ScreenRequest& request)
{
    const auto place = [&request](const ChosenYear& year) {
        return std::pair(-year.period, request.codes.indexOf(QString::number(year.company)));
    };
    std::sort(years.begin(), years.end(),
              [place](const ChosenYear& a, const ChosenYear& b) { return place(a) < place(b); });
}

StatementColumn columnOf(const ChosenYear& year, const ScreenRequest& request, const QString& heading)
{
    const QString code = QString::number(year.company);
    return {.heading = heading,
            .period = {.period = year.period},
            .key = code,
            .caption = request.names.value(request.codes.indexOf(code)),
            .company = year.company};
}
