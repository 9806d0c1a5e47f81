#pragma once

#include "platform/grid/grid_document.h"

// What a user may be given, a column for each kind, each with a check box. Ticked is what stands in `given`
// ("T6,S2,"), or, when that is empty, what everybody has.
GridDocument componentGrid(const QString& given);
QString tickedComponents(const GridDocument& grid); // "T6,S2,"
