#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>

#include <optional>

// Patterns are written as Qt writes them ("MM/dd/yyyy", "dd MMM yyyy", "dd-MMM-yy"); month and day names are always
// English, whatever the system's locale.
QString formatDate(const QDate& date, QStringView pattern);
QString formatDateTime(const QDateTime& time, QStringView pattern);
std::optional<QDate> parseDate(QStringView text, QStringView pattern);

// The end of a financial period as six digits YYYYMM: 200903 is "Mar 2009" (pattern "MMM yyyy").
QString formatPeriod(int yrc, QStringView pattern);
