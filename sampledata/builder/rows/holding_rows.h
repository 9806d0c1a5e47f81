#pragma once

#include "rows/subject.h"

// Who holds the shares, and how their number changed.
void writeHoldings(Tables& tables, const Subject& subject);
