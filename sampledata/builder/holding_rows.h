#pragma once

#include "subject.h"

// Who holds the shares, and how their number changed.
void writeHoldings(Tables& tables, const Subject& subject);
