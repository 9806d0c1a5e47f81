#pragma once

#include "database.h"
#include "model/company.h"

// Who worked with the program in the last three months, and how often news were read.
void writeUsage(Database& database, const Span& span, std::uint64_t seed);
