#pragma once

#include "model/books.h"
#include "model/company.h"

#include <vector>

// The trading days and how the whole market moved on each of them.
struct Market
{
    Market(const Span& span, std::uint64_t seed);

    std::vector<Date> days;
    std::vector<double> moves; // logarithmic
};

// One exchange's figures of one share on one day. Prices are adjusted for later splits and bonuses, volumes
// are not.
struct Quote
{
    double open = 0;
    double high = 0;
    double low = 0;
    double close = 0;
    double volume = 0;
    double trades = 0;
    double turnover = 0; // rupees
    double factor = 1;
    double capitalisation = 0; // crores
    double change = 0;         // per cent since the day before
    bool traded = true;        // else there are no prices of this day
};

struct PriceSeries
{
    std::size_t first = 0; // the market's day of the first quote
    std::vector<Quote> bse;
    std::vector<Quote> nse;

    const std::vector<Quote>& main() const { return bse.empty() ? nse : bse; }
    // The last quote up to this day; null when there is none within a month.
    const Quote* at(const Market& market, Date day) const;
};

PriceSeries makePrices(const Company& company, const Books& books, const Market& market, std::uint64_t seed);

double adjustment(const Company& company, Date day);

// An index that follows the value of its members from day to day.
class Index
{
public:
    explicit Index(const Market& market) : before(market.days.size()), after(market.days.size()) {}

    void add(const PriceSeries& prices, bool onNse);
    std::vector<double> levels(double start) const;

private:
    std::vector<double> before;
    std::vector<double> after;
};
