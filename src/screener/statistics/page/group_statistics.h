#pragma once

#include "screener/statistics/company_groups.h"

class GridDocument;
struct GridScheme;

// Sums up the rows of an output by house or industry, below what the page shows: code, name and a column for
// each row of the choice.
void addGroups(GridDocument& page, const GridDocument& source, StatisticsGroup group,
               const StatisticsChoice& choice, const CompanyGroups& companies, const GridScheme& scheme);
