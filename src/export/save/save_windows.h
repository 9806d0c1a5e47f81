#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// The export commands: the window in front becomes a workbook or a document, which then opens. Option
// "window": another one, as a QObject*.
ScreenResult SaveExcel_New(const ScreenRequest& request, Desk& desk);
ScreenResult SaveWord(const ScreenRequest& request, Desk& desk);
