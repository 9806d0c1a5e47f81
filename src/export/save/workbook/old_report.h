#pragma once

#include "export/save/workbook/sheet_cells.h"

// Other programs don't name the cells of a report; it begins in the first one. Which of them it covers, as
// far as the report that shall take its place tells: both have the same headings and captions, and figures in
// the same places. Empty when there is more among these or right beside them, or figures elsewhere: they may
// be the user's, or what the new report lacks.
QRect oldReport(const QList<SheetCells::Used>& sheet, const QList<SheetCells::Used>& now);
