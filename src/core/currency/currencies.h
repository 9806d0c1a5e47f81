#pragma once

#include "platform/text/today.h"

#include <QDate>
#include <QList>
#include <QString>

#include <optional>

class TFIBXConnection;

// A currency of the system (its code begins with "S") or one that a user made, with rates of his own.
struct Currency
{
    QString code;
    QString name;
    QString label; // short: "US$"

    bool isOwn() const { return !code.startsWith('S', Qt::CaseInsensitive); }
};

struct CurrencyRate
{
    QDate date;
    std::optional<double> rate; // rupees for one unit of the currency
};

// Those of the system and those of the user, by name.
QList<Currency> currencies(TFIBXConnection& database, const QString& userId);
QList<CurrencyRate> currencyRates(TFIBXConnection& database, const QString& code); // newest first

// The month ends for which a user may give rates: from January 1990 to the current month, newest first.
QList<CurrencyRate> rateMonths(const QDate& today = ::today());
// The rates known, with the months since the newest of them that have none yet.
QList<CurrencyRate> withNewMonths(QList<CurrencyRate> rates, const QDate& today = ::today());
// A month without a rate takes that of the month before; the months before the first rate take that one.
QList<CurrencyRate> filledRates(QList<CurrencyRate> newestFirst);

// Stores a user's currency with its rates, gaps filled, and gives its code. With a code it changes that one,
// which keeps its code, so that whatever names it goes on finding it.
QString saveCurrency(TFIBXConnection& database, const QString& userId, const QString& code,
                     const QString& name, const QList<CurrencyRate>& newestFirst);
void deleteCurrency(TFIBXConnection& database, const QString& userId, const QString& code);

// Currency and unit that all screens of a user show from now on.
void saveDefaultMoney(TFIBXConnection& database, const QString& userId, const QString& code,
                      const QString& unit);

// Whether the figures of a screen follow the currency at all.
bool followsCurrency(TFIBXConnection& database, const QString& mainModule, const QString& subModule);
