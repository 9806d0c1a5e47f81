#pragma once

#include "platform/grid/grid_document.h"
#include "screener/model/saved/screener_store.h"

class ScreenerCatalogue;

// A template's fields for one company. By columns: a heading over each field, its values below. By rows: a
// row for each field, and a column for each period that has a figure, the newest first. Without any figure
// the grid is empty.
//
// A field without a period shows the latest one, unless the template also has the year itself as a field:
// then all years that its criteria allow.
GridDocument companyTemplate(const SavedTemplate& saved, int company, const ScreenerCatalogue& catalogue);
