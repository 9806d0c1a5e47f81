#pragma once

#include "core/database/record_set.h"
#include "platform/grid/grid_document.h"

struct ListScreen;
struct ScreenRequest;

// The records of a list, or the entries of a choice, for the company and the options of a request; `values`
// are further ones that the SQL names.
TRecordSet readList(const QString& sql, const ScreenRequest& request, SqlValues values = {});
TRecordSet readList(const ListScreen& list, const ScreenRequest& request);

// A list as a grid, also for lists within a report. The request only says whose display formats hold.
GridDocument listGrid(const ListScreen& list, const ScreenRequest& request, const TRecordSet& records);

// The place of a row's record in the result; -1 for headings and totals.
int recordOf(const GridDocument& grid, int row);
