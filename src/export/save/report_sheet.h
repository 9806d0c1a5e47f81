#pragma once

#include "export/save/workbook/workbook_writer.h"
#include "reports/screen_request.h"

class ReportWindow;

// The screen of a report as one text, "COMPANY/FINANCE/BALANCE SHEET/6/Indravanta Electricals Ltd", and back.
// What was chosen in its window may follow: /{"view":"Common Size"}.
QString screenPath(const ScreenRequest& screen, const QVariantMap& choices = {});
// Without a module when the text is no such path. It may be a query of the screener, which then is the option
// "query".
ScreenRequest screenAt(const QString& path);

// What a window has for a file of this kind: workbooks hold no pages of text. With OpenOffice in the user's
// settings it is less: of grids the first one, and of documents only a page of text.
enum class SavedAs { Workbook, Document };
PrintObjects savedObjects(const ReportWindow& window, SavedAs kind);

// The same for a workbook, with what stands above it. It stays the window's: to be written before that
// changes.
SheetReport sheetReport(const ReportWindow& window);
