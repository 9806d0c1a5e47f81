#pragma once

#include "screener/statistics/statistics_choice.h"

// "010|11|100000": the groups, fields and functions that somebody ticks.
inline void tick(StatisticsChoice& choice, const QString& ticks)
{
    const QStringList lists = ticks.split('|');
    for (int list = 0; list < lists.size(); ++list) {
        for (int i = 0; i < lists[list].size(); ++i)
            choice.ticks[list][i] = lists[list][i] == '1';
    }
    choice.followTicks();
}
