#pragma once

#include "screener/statistics/page/statistics_source.h"

// Neighbouring rows of an output that are summed up together.
struct RowBlock
{
    int first;
    int last;
};

// Brings the rows of each company together, if they aren't, and gives a block for each.
QList<RowBlock> gatherCompanies(GridDocument& output);

// Sorts the rows by company and date and gives a block for each period of a company. Periods run back from
// its newest date, so the oldest one may be shorter. With lastOnTop the last row of each comes before the
// others, which can be hidden below it then.
QList<RowBlock> gatherPeriods(GridDocument& output, int dateColumn, const StatisticsChoice& choice,
                              bool lastOnTop);
