#pragma once

#include "screener/model/saved/screener_sheet.h"
#include "screener/model/screener_formula.h"
#include "screener/saved/save_dialog.h"

class Desk;

// What TSave is given to keep. Each asks before it replaces something of that name, and tells when it is
// done.
SaveTask saveScreenTask(const ScreenerDefinition& screen, const SavedItem& proposal);
SaveTask saveOutputTask(const ScreenerSheet& sheet, const SavedItem& proposal); // with what it has found
SaveTask saveTemplateTask(const ScreenerSheet& sheet, bool byRows);
SaveTask saveFormulaTask(const ScreenerFormula& formula, const SavedItem& proposal);
SaveTask savePeersetTask(Desk& desk, const QList<DomainEntry>& members, bool areGroups = false);
