#pragma once

#include <QDate>
#include <QString>

#include <optional>
#include <vector>

class TFIBXConnection;

// The exchanges with daily prices. Names of tables are made from these values only, never from a text.
enum class Exchange { Bse, Nse };

QString exchangeName(Exchange exchange);                    // "BSE"
std::optional<Exchange> exchangeNamed(const QString& name); // in any letter case; nothing for other texts
Exchange otherExchange(Exchange exchange);
QString priceTable(Exchange exchange); // "DLYPRICEBSE"

// Market indices stand among the companies in the price tables.
constexpr int SensexCode = 20558;
constexpr int NiftyCode = 20559;

struct DateRange
{
    QDate first;
    QDate last;

    bool isEmpty() const { return !first.isValid() || !last.isValid() || last < first; }
    DateRange lastYear() const { return {std::max(first, last.addDays(-365)), last}; }
    DateRange lastMonth() const { return {std::max(first, last.addMonths(-1)), last}; }
    // For a window that showed these days while others were the usual ones: what is usual now, unless its
    // user has chosen the days. A last day that was the usual one follows alone.
    DateRange movedOn(const DateRange& usualThen, const DateRange& usualNow) const
    {
        return *this == usualThen ? usualNow
                                  : DateRange{first, last == usualThen.last ? usualNow.last : last};
    }
    bool operator==(const DateRange&) const = default;
};

// The exchange of a company's quoted price: nothing for a company that is quoted on neither.
std::optional<Exchange> GetStockExchange(int company);

// From the first to the last day with a price.
DateRange priceDates(Exchange exchange, int company);

// Where to begin with a company: its own exchange, or the other one when all its prices are there.
struct Listing
{
    Exchange exchange = Exchange::Bse;
    DateRange dates;
};
std::optional<Listing> findListing(int company);

// A trading day of a share or an index. Prices are adjusted for later splits and bonus shares.
struct DayPrice
{
    QDate date;
    double close = 0;
    std::optional<double> dayReturn = {}; // per cent since the day before, as the database has it
};
using DayPrices = std::vector<DayPrice>; // oldest first

// A day without a closing price is no trading day.
DayPrices readDays(Exchange exchange, int code, const DateRange& dates);
DayPrices readDays(TFIBXConnection& database, Exchange exchange, int code, const DateRange& dates);

// Change in percent to a price from that of an earlier day. When that was no trading day, one of the three
// days before it counts; without any of them, or without a price to divide by, there is no return.
std::optional<double> returnSince(const DayPrices& days, const QDate& earlier, double close);
