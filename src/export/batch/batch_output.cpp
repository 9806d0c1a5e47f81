#include "export/batch/batch_output.h"

#include "core/session/session.h"
#include "export/print_job.h"
#include "export/print_windows.h"
#include "export/save/report_sheet.h"
#include "export/save/saved_document.h"
#include "platform/windows/busy_scope.h"
#include "reports/report_window.h"

#include <QPrinter>

namespace {

class ToWorkbook : public BatchOutput
{
public:
    ToWorkbook(const QString& path, bool isOneSheet) : m_path(path), m_isOneSheet(isOneSheet) {}

    QString add(const ReportWindow& window, const QString& sheet) override
    {
        const SheetReport report = sheetReport(window);
        if (report.objects.items.isEmpty()) {
            if (window.GetPrintObject().items.isEmpty())
                return NotFound;
            return m_refusal = "A workbook can't hold texts. They can be printed.";
        }
        if (!m_isOneSheet)
            m_book.addSheet(report, sheet);
        else if (m_book.isEmpty())
            m_book.addSheet(report);
        else
            m_book.addBelow(report);
        return {};
    }

    QString finish(Desk&) override
    {
        if (m_book.isEmpty())
            return m_refusal.isEmpty() ? "No Data Found" : m_refusal;
        const BusyScope busy;
        const QString failure = m_book.save(m_path);
        return failure.isEmpty() ? openSaved(m_path, g_SpreadExp) : failure;
    }

private:
    const QString m_path;
    const bool m_isOneSheet;
    QString m_refusal;
    WorkbookWriter m_book;
};

class ToPrinter : public BatchOutput
{
public:
    ToPrinter(std::unique_ptr<QPrinter> printer, const TCustomHeaderFooter& texts)
        : m_printer(std::move(printer)), m_options{.headerFooter = texts, .isAtOnce = true}
    {
        if (m_printer->pageLayout().orientation() == QPageLayout::Landscape) // as the user has chosen
            m_options.orientation = QPageLayout::Landscape;
    }

    QString add(const ReportWindow& window, const QString&) override
    {
        std::vector<PrintItem> items = printItems(window, *m_printer, m_options);
        if (items.empty())
            return NotFound;
        std::ranges::move(items, std::back_inserter(m_items));
        return {};
    }

    QString finish(Desk& desk) override
    {
        if (m_items.empty())
            return "No Data Found";
        startPrinting(std::make_unique<PrintJob>(std::move(m_printer), std::move(m_items)), desk);
        return {};
    }

private:
    std::unique_ptr<QPrinter> m_printer;
    PrintOptions m_options;
    std::vector<PrintItem> m_items;
};

} // namespace

std::unique_ptr<BatchOutput> outputToWorkbook(const QString& path, bool isOneSheet)
{
    return std::make_unique<ToWorkbook>(path, isOneSheet);
}

std::unique_ptr<BatchOutput> outputToPrinter(std::unique_ptr<QPrinter> printer,
                                             const TCustomHeaderFooter& texts)
{
    return std::make_unique<ToPrinter>(std::move(printer), texts);
}
