#pragma once

#include "core/prices/prices.h"
#include "screener/model/screener_column.h"

#include <QHash>

#include <functional>

// Columns that come from share prices: no statement has them, a run works them out for the companies found.

// The change of the closing price over a time that ends on a day or on the latest one, less that of an index.
struct TStockReturn
{
    int column = 0; // of the screen
    Exchange exchange = Exchange::Nse;
    QString until;     // "Latest" or a date, month first
    QString length;    // "7D", "3M"
    int proximity = 1; // days that a price may be older than the day asked for
    int index = 0;     // 0: none
    QStringList criteria;
    QString caption;
};

// Beta, or the standard deviation of the daily returns.
struct TBeta
{
    int column = 0;
    bool isDeviation = false;
    Exchange exchange = Exchange::Nse;
    DateRange dates;
    int index = 0;
    QStringList criteria;
    QString caption;
};

TStockReturn stockReturnOf(const ScreenerColumn& column, int index);
TBeta betaOf(const ScreenerColumn& column, int index);

// Days back from a date, or as many as a period has on the average: "2W", "3M", "1Y"; a plain number and
// other letters mean days. 0 for what is no period, 7 for none.
int PeriodToDays(const QString& period, const QDate& from = {});

class TFIBXConnection;

// Figures by company. Whoever fails the criteria is missing.
struct PriceFigures
{
    bool hasCriteria = false;
    int column = 0;  // of the screen
    QString heading; // "30/12/2026 (3M)"
    QHash<int, std::optional<double>> figures;
};
// Companies are those of a table with CO_CODE. Those without a price on both days are missing.
PriceFigures readStockReturns(TFIBXConnection& database, const TStockReturn& wanted,
                              const QString& companies);
// Without criteria every company is there; nothing for those with too few prices. Ends early when it is asked
// to.
PriceFigures readRisk(TFIBXConnection& database, const TBeta& wanted, const QStringList& companies,
                      const std::function<bool()>& isEnding);
