#pragma once

#include "core/figures/number.h"
#include "core/prices/prices.h"

class CompanyFigures;
class SectionSheet;

// The days up to a share's last one, some months and a few days more. It is read from the other exchange when
// it was never traded on the one asked for.
DayPrices readShare(CompanyFigures& company, Exchange exchange, int months = 12);

// In per cent up to a day, which must be the last one.
Number returned(const DayPrices& days, const QDate& since, const QDate& upTo);

// Of the last year, against the Sensex: "1.0842", or "NA".
QString betaText(TFIBXConnection& database, const DayPrices& share);

void writeYearRange(SectionSheet& sheet, int column, int row); // "359.45/228.80"
