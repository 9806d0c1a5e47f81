#include "platform/text/today.h"

namespace {

QDate fixedDay;

} // namespace

QDate today()
{
    return fixedDay.isValid() ? fixedDay : QDate::currentDate();
}

void setToday(const QDate& day)
{
    fixedDay = day;
}
