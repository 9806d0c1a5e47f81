#pragma once

#include "rows/subject.h"

#include <array>
#include <map>

// Figures of industries, houses and sectors: sums over their companies, written when all are known.
class GroupRows
{
public:
    explicit GroupRows(Tables& tables) : tables(tables) {}

    void add(const Subject& subject);
    void write(const Span& span);

private:
    struct Sector
    {
        int companies = 0;
        std::array<double, 5> values{}; // today, and a week, month, quarter and year ago
    };

    Tables& tables;
    // By group and year.
    using Sums = std::map<std::pair<std::string, std::string>, Figures>;
    void writeRatios(const char* table, const Sums& sums,
                     void (*setGroup)(Table& row, const std::string& code));

    Sums ratios;       // of industries and houses
    Sums sectorRatios; // of companies with a market value
    std::map<std::string, Sector> sectors;
};

// A user's own peer sets, those shared by all and the supplied ones.
void writePeerSets(Tables& tables, const std::vector<Company>& companies);
