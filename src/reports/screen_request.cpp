#include "reports/screen_request.h"

QString ScreenRequest::key() const
{
    const bool byDisplay = hChild.compare("FACT SHEET", Qt::CaseInsensitive) != 0 &&
                           dParent.compare("AVERAGES", Qt::CaseInsensitive) == 0;
    return QStringList{module, byDisplay ? dParent : hParent, byDisplay ? dChild : hChild, code, accessType}
        .join('|');
}

QString ScreenRequest::title() const
{
    return QStringList{module, hParent, hChild, coName, code, dParent, dChild, ""}.join('|');
}

bool ScreenRequest::sameWindow(const ScreenRequest& other) const
{
    return key().compare(other.key(), Qt::CaseInsensitive) == 0 &&
           subCode.compare(other.subCode, Qt::CaseInsensitive) == 0;
}
