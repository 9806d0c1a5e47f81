#pragma once

#include "database.h"
#include "model/company.h"

#include <filesystem>

// What commodities cost day by day, week by week or at the end of each month, how much of them the country
// makes and trades, and with whom. The folder's commodities/ says where each series ends and what is odd
// about it.
void writeCommodities(Tables& tables, const Span& span, const std::filesystem::path& source,
                      std::uint64_t seed);
