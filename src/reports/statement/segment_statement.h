#pragma once

#include "core/figures/segment_figures.h"
#include "reports/statement/statement_grid.h"

// What the segments of a company have earned in each quarter, half, year or nine months: the latest ones,
// each beside the same one a year before. Rows open into the single segments. The name of the length,
// "QUARTERLY", gives the captions of the columns. Nothing published: no columns.
StatementGrid segmentStatement(TFIBXConnection& database, int company, const SegmentTable& table,
                               const QString& length);
