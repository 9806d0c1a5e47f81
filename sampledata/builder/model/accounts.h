#pragma once

#include "model/books.h"
#include "model/random.h"

// What a set of books is made up from.
struct Plan
{
    const Company& company;
    std::vector<Period> periods;
    std::vector<int> months;
    double sales;            // of the last finished year
    double subsidiaries = 0; // what the company paid for its shares in them
    bool isSubsidiary = false;
};

// People paid for in a year, at what somebody earned then.
double employeesOf(const Accounts& year);

// Year after year from one balance sheet to the next; the quarters are still to come.
Books simulate(const Plan& plan, Random& random);
