#include "core/database/record_set.h"
#include "core/session/session.h"
#include "export/save/dataset_to_excel.h"
#include "export/save/multiple_sheets.h"
#include "export/save/saved_document.h"
#include "platform/windows/dialogs.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

// A result of the database becomes a spreadsheet, which then opens. Options: "rows", a TRecordSet*, and the
// "headings" of its fields.
static ScreenResult SaveRecords(const ScreenRequest& request, Desk& desk)
{
    TRecordSet& rows = *request.options.value("rows").value<TRecordSet*>();
    const QStringList headings = request.options.value("headings").toStringList();
    const bool isLarge =
        rows.RecordCount() > Tdatasettoexcel::MostRows || rows.FieldCount() > Tdatasettoexcel::MostFields;
    const QString path = Dialogs::saveNewFile(
        "Save", "Book1", isLarge ? "Excel Workbook (*.xlsx)" : "Excel 97-2003 Workbook (*.xls)");
    return saveAndOpen(path, g_SpreadExp, desk, [&](const QString& path) {
        if (isLarge)
            return TExporttomultiplesheets(rows, path, headings).Export();
        return Tdatasettoexcel(rows, path, headings).SaveToFile() ? QString()
                                                                  : path + " could not be written.";
    });
}

static const ScreenFile commands([](ScreenRegistry& registry) { registry.add("SaveRecords", SaveRecords); });
