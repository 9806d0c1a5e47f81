#pragma once

#include "rows/subject.h"

// Sales, profits and capital by product and by region: for results and for years.
void writeSegments(Tables& tables, const Subject& subject);
