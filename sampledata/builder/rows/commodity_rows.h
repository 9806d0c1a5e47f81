#pragma once

#include "database.h"
#include "model/company.h"

// What commodities cost at the end of each month, and how much of them the country makes in a year.
void writeCommodities(Tables& tables, const Span& span);
