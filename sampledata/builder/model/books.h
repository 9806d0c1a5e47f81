#pragma once

#include "model/company.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

double cents(double value);

// Figures by the names of the database columns that hold them; money in crores, rounded to two places.
class Figures
{
public:
    double& operator[](const std::string& name) { return values[name]; }
    double get(const std::string& name) const
    {
        const auto found = values.find(name);
        return found == values.end() ? 0 : found->second;
    }
    void erase(const std::string& name) { values.erase(name); }
    auto find(const std::string& name) const { return values.find(name); }
    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }

private:
    std::unordered_map<std::string, double> values;
};

struct Accounts
{
    Period period;
    int months;
    Figures figures;
};

// One set of books: years and their quarters, oldest first. The first year is only there to be compared with,
// the last one is not finished: just its first quarters are published.
struct Books
{
    std::vector<Accounts> years;
    std::vector<Accounts> quarters; // figures named as in QUARTERLY
};

struct CompanyBooks
{
    Books own;
    std::optional<Books> group; // with the subsidiaries
    double minority = 0;        // part of the subsidiaries that others hold
};

CompanyBooks makeBooks(const Company& company, std::uint64_t seed, const Span& span);

// Equity capital and face value at the end of a period, when `equity` was paid up at the beginning.
struct Capital
{
    double equity;
    double faceValue;
    double shares() const { return equity * 1e7 / faceValue; }
};
Capital capitalAt(const Company& company, double equity, Date day);
