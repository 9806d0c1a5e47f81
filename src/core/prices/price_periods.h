#pragma once

#include "core/prices/prices.h"

#include <QStringList>

class TRecordSet;

// The stretches of time that prices are shown by.
enum class PricePeriod { Daily, Weekly, Monthly, Yearly };

QString periodName(PricePeriod period); // "Daily"
QStringList periodNames();
std::optional<PricePeriod> periodNamed(const QString& name); // in any letter case

struct PeriodPrices
{
    int company = 0;
    Exchange exchange = Exchange::Bse;
    DateRange dates;
    int index = SensexCode; // beside the prices
    Exchange indexExchange = Exchange::Bse;
    bool unadjusted = false;
};
// What the database's own procedures make of the daily prices, a record for each period, oldest first. ODATE
// is its last trading day. Years are the user's: calendar or financial ones.
TRecordSet readPeriods(PricePeriod period, const PeriodPrices& asked);
