#pragma once

#include "rows/subject.h"

// Sums, averages and ratios that the database keeps ready, so that lists of companies need not compute them.
void writeLatest(Tables& tables, const Subject& subject);
