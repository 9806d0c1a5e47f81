#pragma once

#include "reports/screen_result.h"

class Desk;

// Opens the screen that a note or a page was kept for, by the title that its window had then
// (ScreenRequest::title). A window that shows it already only comes forward. Nothing for screens of peer sets
// and of other packages.
ScreenResult show_Module_asper_Note(const QString& title, Desk& desk);
