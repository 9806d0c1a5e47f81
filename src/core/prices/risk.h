#pragma once

#include "core/prices/prices.h"

#include <span>

// How a share moves with an index (beta), and how far its daily returns spread (standard deviation).

// What the squared deviations of the index are divided by: their number, or one less.
enum class Variance { Population, Sample };

// A share and an index on the days on which both have a price. They are read once; figures for any stretch of
// time come from memory.
class ShareRisk
{
public:
    ShareRisk(const DayPrices& share, const DayPrices& index);

    bool isEmpty() const { return m_days.empty(); }
    // Nothing where there are fewer than two changes, or where the index stood still.
    std::optional<double> beta(const DateRange& dates, Variance variance = Variance::Population) const;
    // Of the returns since the last common day up to the first date. A share that was listed later counts
    // from its first day.
    std::optional<double> deviation(const DateRange& dates) const;

private:
    std::size_t firstDay(const QDate& from) const; // on or after it
    std::size_t baseDay(const QDate& upTo) const;

    std::vector<QDate> m_days;
    // Per cent, to each day from the common day before; of the first day there are none.
    std::vector<double> m_changes;
    std::vector<double> m_indexChanges;
    std::vector<double> m_returns; // as the database has them
};

// The exchange where an index is to be looked up beside a share of another one: some stand on the NSE alone.
Exchange exchangeOfIndex(int index, Exchange share);

// The calculations for one company and a range of dates. Share and index are read from the same exchange.
std::optional<double> CalcBeta(Exchange exchange, int index, int company, const DateRange& dates);
// The standard deviation of the daily returns; nothing for a share without a price in the 25 days up to the
// first date.
std::optional<double> CalcBetaFromReturns(Exchange exchange, int index, int company, const DateRange& dates);

// The same from days that were read once for many shares: those of the range and some before it.
DateRange daysForDeviation(const DateRange& dates);
std::optional<double> deviationOf(const DayPrices& share, const DayPrices& index, const DateRange& dates);

// The days up to the company's last price there: what a beta is asked for when nobody names dates.
DateRange daysUpToLastPrice(Exchange exchange, int company, int days = 365);

// Of two series of equal length. A mean or a sum of products next to zero counts as no covariance.
double Covariance(std::span<const double> x, std::span<const double> y);

QString riskText(const std::optional<double>& figure); // "1.0842", or "NA"
