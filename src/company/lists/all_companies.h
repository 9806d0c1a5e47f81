#pragma once

#include "platform/grid/grid_document.h"
#include "reports/list/chained_choices.h"
#include "reports/screen_result.h"

class Desk;
struct ListScreen;
struct ScreenRequest;

// Lists over all companies that a menu opens and their option bar narrows down. A window is known by its
// caption alone.
ScreenResult openForAllCompanies(const QString& caption, const ScreenRequest& request, Desk& desk,
                                 const GridDocument& grid, const QList<ChainedChoice>& choices);

// What fits the choices. A grid without records says so.
GridDocument foundGrid(const ListScreen& list, const ScreenRequest& request, const TRecordSet& records);
