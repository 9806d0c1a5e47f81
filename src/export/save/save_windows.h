#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// The export commands: the window in front becomes a workbook or a document, which then opens. Option
// "window": another one, as a QObject*.
ScreenResult SaveExcel_New(const ScreenRequest& request, Desk& desk);
// Into a workbook that is there. Option "kind": "new", "first", "custom" (its number is asked for), or
// "overwrite" for a new workbook in the place of the old one.
ScreenResult SaveExcel_Existing(const ScreenRequest& request, Desk& desk);
ScreenResult SaveWord(const ScreenRequest& request, Desk& desk);
// A new message in the user's mail program, with the window as a workbook.
ScreenResult MailWorkbook(const ScreenRequest& request, Desk& desk);
