#pragma once

#include "platform/grid/grid_document.h"

struct DisplayFormat;
struct DisplayRecords;
struct SectorView;

// The grid of a view. Its rows keep their codes (RowData::tags) and the sub-module of the next level (key).
GridDocument displayGrid(const SectorView& view, const DisplayFormat& format, const DisplayRecords& records);
