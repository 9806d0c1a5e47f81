#pragma once

#include "platform/grid/grid_document.h"
#include "reports/printable.h"

// On paper and in files nobody can widen a column, open a row or click: signs, sort buttons and links to
// notes go, and columns become as wide as they need.
void prepareForPaper(GridDocument& grid, const QFont& font);

// A copy of a grid as files get it: also without hidden columns and rows. There is room for the wider letters
// of a computer that lacks the usual fonts. One that fills its part of a page on paper is as wide as it needs
// here, where it has other neighbours.
GridDocument exportGrid(const Printable& item);
