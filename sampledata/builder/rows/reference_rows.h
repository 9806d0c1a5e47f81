#pragma once

#include "database.h"
#include "model/company.h"

#include <set>

struct MarketIndex
{
    int code;
    const char* name;
    const char* flag; // column of MASTER, or none
    bool onNse;
    double start;
    bool (*member)(const Company& company);
};

std::span<const MarketIndex> marketIndices();

// Industries, houses, places, exchanges and the other lists that company rows refer to. Tables that were
// given as a file are left alone.
void writeReferences(Database& database, const Companies& companies, const std::set<std::string>& given);
