#pragma once

#include "database.h"
#include "model/books.h"
#include "model/prices.h"

// What other tables repeat of a company's statements.
struct Summary
{
    std::vector<Period> years;    // published ones, newest first
    std::vector<Period> quarters; // the same
    Figures latestYear;
    Figures latestQuarter;
    Figures quarterBefore;
    Figures quarterTwoBefore;
    bool hasFourQuarters = false; // of the latest twelve months
    Figures lastFourQuarters;     // sums of the money columns; empty where one lacks
    // Consolidated; empty when the company has no subsidiaries.
    Figures latestGroupYear;
    double groupProfit = 0; // of the last four quarters, after minority interest
};

// Writes annual accounts, results and everything that is computed from them.
class StatementRows
{
public:
    explicit StatementRows(Tables& tables) : tables(tables) {}

    Summary write(const Company& company, const CompanyBooks& books, const PriceSeries& prices,
                  const Market& market, const Span& span);

private:
    void writeYears(const Company& company, const Books& books, const std::vector<std::size_t>& published,
                    const PriceSeries& prices, const Market& market, bool group);
    void writeResults(const Company& company, const Books& books, const std::vector<std::size_t>& published,
                      const std::string& prefix);
    void writeBank(const Company& company, const Accounts& year);
    void writeLatest(const std::string& table, int company, std::vector<Period> periods);

    void row(const std::string& table, const Company& company, const Accounts& accounts,
             const Figures& figures);

    Tables& tables;
};

// Several quarters reported as one: 1 first half, 2 second half, 3 full year, 5 nine months.
struct LongResult
{
    int kind;
    std::vector<const Accounts*> quarters;
};

// Only those of which every quarter was published.
std::vector<LongResult> longResults(const Books& books, const std::vector<const Accounts*>& published);

// Sets every column whose name, or whose name with the ending of the results tables, is among the figures.
void fill(Table& table, const Figures& figures);
