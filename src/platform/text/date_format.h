#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>

#include <optional>

// Patterns are written as Qt writes them ("MM/dd/yyyy", "dd MMM yyyy", "dd-MMM-yy"); month and day names are
// always English, whatever the system's locale. Years of two digits lie between 1950 and 2049. No date gives
// an empty text.
QString formatDate(const QDate& date, QStringView pattern);
QString formatDateTime(const QDateTime& time, QStringView pattern);
std::optional<QDate> parseDate(QStringView text, QStringView pattern);
bool IsDate(QStringView text); // month/day/year or day/month/year

// The end of a financial period as six digits YYYYMM: 200903 is "Mar 2009" (pattern "MMM yyyy"),
// "31/03/2009".
QDate periodEnd(int yrc);
QString formatPeriod(int yrc, QStringView pattern);
