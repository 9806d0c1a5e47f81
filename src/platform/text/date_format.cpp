#include "platform/text/date_format.h"

#include <QLocale>

QString formatDate(const QDate& date, QStringView pattern)
{
    return QLocale::c().toString(date, pattern);
}

QString formatDateTime(const QDateTime& time, QStringView pattern)
{
    return QLocale::c().toString(time, pattern);
}

std::optional<QDate> parseDate(QStringView text, QStringView pattern)
{
    QDate date = QLocale::c().toDate(text.trimmed().toString(), pattern.toString());
    if (!date.isValid())
        return {};
    if (!pattern.contains(u"yyyy") && date.year() < 1950)
        date = date.addYears(100);
    return date;
}

QDate periodEnd(int yrc)
{
    const QDate first(yrc / 100, yrc % 100, 1);
    return first.isValid() ? first.addMonths(1).addDays(-1) : QDate();
}

QString formatPeriod(int yrc, QStringView pattern)
{
    return formatDate(periodEnd(yrc), pattern);
}

bool IsDate(QStringView text)
{
    return parseDate(text, u"M/d/yyyy") || parseDate(text, u"d/M/yyyy");
}
