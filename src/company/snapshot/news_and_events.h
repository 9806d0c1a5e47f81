#pragma once

#include "platform/grid/grid_document.h"

struct ScreenRequest;

// The latest news about a company and its latest event of each kind. Their rows know what they are about:
// requestFor() gives what a click opens.
GridDocument latestNews(int company);
GridDocument latestEvents(int company);
ScreenRequest requestFor(const RowData& row, const ScreenRequest& company);
