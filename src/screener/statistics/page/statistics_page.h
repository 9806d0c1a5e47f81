#pragma once

#include "screener/statistics/page/statistics_source.h"

class TRecordSet;
struct GridScheme;

// The page with the statistics of each company, or of each of its periods, as far as they are asked for.
// Their rows stay behind them, hidden, and formulas sum them up.
ScreenerSheet statisticsPage(ScreenerSheet source, const StatisticsChoice& choice);

// Below that the statistics of industries or houses: code, name and a column for each row of the choice.
void addGroups(GridDocument& page, StatisticsGroup group, const StatisticsChoice& choice, TRecordSet records,
               const GridScheme& scheme);
