#pragma once

#include "platform/grid/grid_document.h"

// Sizes to contents. Hidden columns and rows stay hidden. What a merged cell needs beyond its rows is given
// to the last of them.
void fitColumn(GridDocument& grid, int col, const QFont& font = {});
void fitRows(GridDocument& grid, int first, int last, const QFont& font = {});

// The "AutoSize Grid" command: all columns to their contents, those of up to 5 pixels to 0; data rows above 5
// pixels back to the default height.
void autoSizeGrid(GridDocument& grid, const QFont& font = {});
