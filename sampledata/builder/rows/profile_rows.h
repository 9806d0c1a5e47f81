#pragma once

#include "rows/subject.h"

#include <set>

// The people, products and partners of a company.
class ProfileRows
{
public:
    explicit ProfileRows(Tables& tables) : tables(tables) {}

    void write(const Subject& subject);

private:
    void writeBoards(const Subject& subject);
    void writeProducts(const Subject& subject);
    void writePartners(const Subject& subject);
    void writeRatings(const Subject& subject);
    void writeHistory(const Subject& subject);

    Tables& tables;
    std::set<int> directors;
};
