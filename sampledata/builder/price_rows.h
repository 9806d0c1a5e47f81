/*
 * Declares the writer of price rows, which holds references to the market and the tables, so both
 * must outlive it.
 */
#pragma once

#include "database.h"
#include "prices.h"
#include "statement_rows.h"

// Writes daily prices and what other tables repeat of the latest ones.
class PriceRows
{
public:
    PriceRows(Tables& tables, const Market& market);

    void write(const Company& company, const PriceSeries& prices, const Summary& summary);
    void writeIndex(int code, bool onNse, const std::vector<double>& levels);

private:
    // The pair of tables that one exchange fills.
    struct Exchange
    {
        Exchange(Tables& tables, const std::string& prices, const std::string& latest);

        void write(int company, Date day, const Quote& quote);
        void writeLatest(int company, const std::vector<Date>& days, std::size_t end);

        Table& prices;
        Table& latest;
        // Column positions looked up once by name, since a row is written for every quote.
        int columns[12];
    };

    void writeLatestEquity(const Company& company, const PriceSeries& prices, const Summary& summary,
                           bool group);

    const Market& market;
    Exchange bse;
    Exchange nse;
    Table& latestEquity;
    Table& latestEquityGroup;
};
