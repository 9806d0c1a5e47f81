/*
 * Writes a company's board, auditors, products, ratings and history in one call; one object should
 * serve all companies, since it remembers which directors already have their master row.
 */
#pragma once

#include "rows/subject.h"

#include <set>

// The people and products of a company.
class ProfileRows
{
public:
    explicit ProfileRows(Tables& tables) : tables(tables) {}

    void write(const Subject& subject);

private:
    void writeBoards(const Subject& subject);
    void writeProducts(const Subject& subject);
    void writeAuditor(const Company& company, Period period, const char* kind, const std::string& name);
    void writeRatings(const Subject& subject);
    void writeHistory(const Subject& subject);

    Tables& tables;
    std::set<int> directors;
};
