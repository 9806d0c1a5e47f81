#pragma once

#include "reports/screen_result.h"

#include <optional>

class Desk;
class GridDocument;

// A report as My Books keeps it: its figures as they stood, or the title of one that always opens anew.
struct SavedScreen
{
    QString details; // GRIDDETAILS
    QString data;    // GRIDDATA
};

std::optional<SavedScreen> DumpScreenData(const ReportWindow& window); // none: it cannot be kept

// Opens a saved page by its number. Its figures follow neither company nor currency.
ScreenResult openVordaScreen(int page, Desk& desk);
