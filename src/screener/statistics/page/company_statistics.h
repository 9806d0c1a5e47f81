#pragma once

struct StatisticsChoice;
class GridDocument;

// Adds a column for each statistic of companies and shows one row for each of them, or for each of its
// periods. The rows of the output stay behind these, hidden, and formulas sum them up.
void addCompanyStatistics(GridDocument& source, const StatisticsChoice& choice);
