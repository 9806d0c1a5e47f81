#pragma once

#include "rows/subject.h"

#include <set>

// Meetings, dividends, bonuses and splits, as the exchanges announce them.
void writeEvents(Tables& tables, const Subject& subject);

// What is written about companies and industries, with one pair of tables for each half-year.
class NewsRows
{
public:
    NewsRows(Database& database, Tables& tables, const Span& span);

    void write(const Subject& subject);
    void writeIndustries(std::uint64_t seed);

private:
    void add(Date day, const std::string& headline, const std::string& text, const Company* company,
             const Industry& industry, int report = 0, const char* recommendation = nullptr);

    Tables& tables;
    const Span& span;
    std::set<std::string> archives;
    int number = 0;
};
