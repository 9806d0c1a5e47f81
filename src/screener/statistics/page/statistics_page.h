#pragma once

#include "screener/statistics/page/statistics_source.h"

// The page with the statistics of each company, or of each of its periods, as far as they are asked for.
// Their rows stay behind them, hidden, and formulas sum them up.
ScreenerSheet statisticsPage(ScreenerSheet source, const StatisticsChoice& choice);
