#include "export/save/save_windows.h"

#include "core/session/session.h"
#include "export/save/document/document_writer.h"
#include "export/save/report_sheet.h"
#include "export/save/saved_document.h"
#include "platform/text/date_format.h"
#include "platform/text/safe_name.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/dialogs.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QDir>

namespace {

const QString NothingToSave = "No data Found";

const ReportWindow* windowOf(const ScreenRequest& request, const Desk& desk)
{
    const auto* named = qobject_cast<ReportWindow*>(request.options.value("window").value<QObject*>());
    return named ? named : desk.activeWindow();
}

// Why a window has nothing for a file of this kind; empty: it has.
QString whyNotSaved(const ReportWindow* window, const PrintObjects& objects, SavedAs kind)
{
    if (!window)
        return "No Active Window to Export";
    if (window->className().startsWith("TfrmBackground"))
        return "Sorry could not save";
    if (!objects.items.isEmpty())
        return {};
    return window->GetPrintObject().items.isEmpty() || kind == SavedAs::Workbook
               ? NothingToSave
               : "With OpenOffice as the program for documents, only pages of text are saved as such. "
                 "Another "
                 "program can be chosen in the settings.";
}

using Write = std::function<QString(const QString& path)>;

ScreenResult save(const ReportWindow& window, const QString& kind, const QString& program, Desk& desk,
                  const Write& write)
{
    const QString path =
        Dialogs::saveFile("Save", safeFileName(window.windowTitle().section("  (Curr:", 0, 0)), kind);
    if (path.isEmpty() || !mayReplace(path))
        return ScreenResult::nothing();
    {
        const BusyScope busy;
        if (const QString failure = write(path); !failure.isEmpty())
            return ScreenResult::message(failure);
    }
    desk.showStatus("Saved " + QDir::toNativeSeparators(path));
    return ScreenResult::message(openSaved(path, program));
}

} // namespace

ScreenResult SaveExcel_New(const ScreenRequest& request, Desk& desk)
{
    const ReportWindow* window = windowOf(request, desk);
    const SheetReport report = window ? sheetReport(*window) : SheetReport();
    if (const QString reason = whyNotSaved(window, report.objects, SavedAs::Workbook); !reason.isEmpty())
        return ScreenResult::message(reason);
    return save(*window, "Excel Workbook (*.xlsx)", g_SpreadExp, desk, [&](const QString& path) {
        WorkbookWriter workbook;
        workbook.addSheet(report);
        return workbook.save(path);
    });
}

ScreenResult SaveWord(const ScreenRequest& request, Desk& desk)
{
    const ReportWindow* window = windowOf(request, desk);
    const PrintObjects objects = window ? savedObjects(*window, SavedAs::Document) : PrintObjects();
    if (const QString reason = whyNotSaved(window, objects, SavedAs::Document); !reason.isEmpty())
        return ScreenResult::message(reason);
    const QString program = objects.items.size() > 2 ? "QuorindalePlus" : g_MsgCaption;
    const QString now = formatDateTime(QDateTime::currentDateTime(), u"dd/MM/yyyy  hh:mm AP");
    return save(*window, "Word Document (*.docx)", g_DocExp, desk, [&](const QString& path) {
        return saveDocument({window->windowTitle(), program + " " + now, objects, desk.gridScheme()}, path);
    });
}

static const ScreenFile commands([](ScreenRegistry& registry) {
    registry.add("SaveExcel_New", SaveExcel_New);
    registry.add("SaveWord", SaveWord);
});
