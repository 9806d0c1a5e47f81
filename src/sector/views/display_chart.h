#pragma once

#include "platform/chart/chart_document.h"

struct DisplayFormat;
struct DisplayRecords;
struct SectorView;
class DisplayQuery;

// The chart of a view: a line for each year, one above the other, or a single one. At first it shows periods
// of its own number, then those that the user has chosen for the grid. Empty: the view has none.
ChartDocument displayChart(const SectorView& view, const DisplayFormat& format, const DisplayRecords& shown,
                           DisplayQuery& query);
