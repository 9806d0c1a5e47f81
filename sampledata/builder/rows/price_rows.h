#pragma once

#include "database.h"
#include "model/prices.h"
#include "rows/statement_rows.h"

#include <condition_variable>
#include <deque>
#include <exception>
#include <functional>
#include <mutex>
#include <thread>

struct PriceRange
{
    double high = 0;
    double low = 0;
    Date highDay{};
    Date lowDay{};
};
// Of the year up to the last quote; `first` is the market's day of the first one.
PriceRange lastYear(const std::vector<Quote>& quotes, const Market& market, std::size_t first);

// Writes one exchange's daily prices, which are most of the database, in a thread of its own.
class DailyPriceRows
{
public:
    DailyPriceRows(const Database& database, const Market& market, bool nse);
    ~DailyPriceRows();

    void write(int company, std::shared_ptr<const PriceSeries> prices);
    void writeIndex(int code, const std::vector<double>& levels);
    // Waits until all is written, and throws when something was not.
    void finish();

private:
    using Job = std::function<void(Tables&)>; // none: the end

    void add(Job job);
    void work();
    void writeQuotes(Tables& tables, int company, std::size_t first, const std::vector<Quote>& quotes);

    std::unique_ptr<Database> connection;
    const Market& market;
    const bool nse;
    std::mutex guard;
    std::condition_variable changed;
    std::deque<Job> jobs;
    std::exception_ptr failure;
    std::thread writer;
};

// The latest price, equity and earnings of a company, or of the company with its subsidiaries.
void writeLatestEquity(Tables& tables, const Market& market, const Company& company,
                       const PriceSeries& prices, const Summary& summary, bool group);

void writeLatestIndex(Tables& tables, const Market& market, int code, double level);
