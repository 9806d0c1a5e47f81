#pragma once

#include "model/prices.h"
#include "model/random.h"
#include "rows/statement_rows.h"

// One company with everything that was made up about it so far.
struct Subject
{
    const Company& company;
    const std::vector<Company>& companies; // all of them
    const CompanyBooks& books;
    const PriceSeries& prices;
    const Market& market;
    const Span& span;
    const Summary& summary;
    const std::vector<double>& leadingIndex; // by the market's days
    std::uint64_t seed;

    // Every use has its own numbers, so that a change in one place leaves the others as they are.
    Random random(int use) const { return {seed, std::uint64_t(company.code) * 64 + std::uint64_t(use)}; }
};

enum Use { Holdings = 10, Profile, Events, News, Ratings, Trading, Investments };
