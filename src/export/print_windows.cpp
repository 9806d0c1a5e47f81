#include "export/print_windows.h"

#include "core/colours/colour_scheme.h"
#include "core/session/session.h"
#include "export/print_job.h"
#include "platform/text/safe_name.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <list>

namespace {

const QString NothingToPrint = "No data Found";

// Of an upright sheet, in pixels of the screen.
double sheetWidth(const QPrinter& printer)
{
    constexpr double pixelsPerPoint = 96.0 / 72;
    const QSizeF sheet = printer.pageLayout().paintRect(QPageLayout::Point).size();
    return std::min(sheet.width(), sheet.height()) * pixelsPerPoint;
}

QList<const PrintableWindow*> activeOne(const Desk& desk)
{
    const ReportWindow* window = desk.activeWindow();
    return window ? QList<const PrintableWindow*>{window} : QList<const PrintableWindow*>();
}

// What a window shows now, whatever jobs do with it while the user is asked.
class ShownNow : public PrintableWindow
{
public:
    ShownNow(const PrintableWindow& window, bool allOutputs)
        : m_title(window.printTitle()), m_jobTitle(window.jobTitle()), m_header(window.GetPrintHeader()),
          m_objects(window.GetPrintObject(allOutputs))
    {
        keepContent(m_objects);
    }

    QString printTitle() const override { return m_title; }
    QString jobTitle() const override { return m_jobTitle; }
    QString GetPrintHeader() const override { return m_header; }
    PrintObjects GetPrintObject(bool) const override { return m_objects; }

private:
    const QString m_title, m_jobTitle, m_header;
    PrintObjects m_objects;
};

ScreenResult ask(Desk& desk, QList<const PrintableWindow*> windows, bool allOutputs)
{
    if (windows.isEmpty())
        return ScreenResult::message("No Print Document Available ");
    std::list<ShownNow> kept;
    for (const PrintableWindow*& window : windows) {
        const auto* report = dynamic_cast<const ReportWindow*>(window);
        if (const char* reason = report ? report->traits().whyNotYet : ""; *reason)
            return ScreenResult::message(reason);
        window = &kept.emplace_back(*window, allOutputs);
    }
    if (std::ranges::all_of(windows,
                            [](const auto* window) { return window->GetPrintObject().items.isEmpty(); }))
        return ScreenResult::message(NothingToPrint); // before anything is asked
    std::unique_ptr<QPrinter> printer =
        makePrinter(windows.size() == 1 ? windows.first()->jobTitle() : g_MsgCaption);
    const std::vector<PrintItem> first = printItems(*windows.first(), *printer, {});
    if (!first.empty())
        printer->setPageOrientation(first.front().orientation);
    const QPageLayout::Orientation proposed = printer->pageLayout().orientation();
    if (!Dialogs::print(*printer, "Print", true))
        return ScreenResult::nothing();

    PrintOptions options{.headerFooter = ShowHeaderFooterDialog()};
    const QPageLayout::Orientation chosen = printer->pageLayout().orientation();
    if (chosen != proposed)
        options.orientation = chosen;
    std::unique_ptr<PrintJob> job = PrintForm(windows, std::move(printer), options);
    if (!job)
        return ScreenResult::message(NothingToPrint);
    startPrinting(std::move(job), desk);
    return ScreenResult::nothing();
}

} // namespace

std::vector<PrintItem> printItems(const PrintableWindow& window, const QPrinter& printer,
                                  const PrintOptions& options)
{
    const PrintObjects objects = window.GetPrintObject();
    std::vector<PrintItem> items;
    if (objects.items.isEmpty())
        return items;
    const auto add = [&](std::unique_ptr<PrintSheets> sheets) {
        const auto suits = objects.orientation.value_or(sheets->orientation(sheetWidth(printer)));
        items.push_back({window.printTitle(), std::move(sheets), options.orientation.value_or(suits)});
    };
    const QString header = window.GetPrintHeader();
    SheetTexts texts{
        .header = printHeader(header, options.headerFooter),
        .footer = [custom = options.headerFooter, now = QDateTime::currentDateTime()](
                      int page, int pages) { return BuildPrintFooter(custom, now, page, pages); },
        .scheme = userColours().gridScheme()};
    if (objects.onePage) {
        add(commonSheetOf(objects, texts));
        return items;
    }
    for (Printable item : objects.items) {
        if (options.isAtOnce)
            item.browser.clear();
        texts.header = printHeader(item.caption.isEmpty() ? header : item.caption, options.headerFooter);
        add(sheetsOf(item, texts, printer.printRange() == QPrinter::Selection));
    }
    return items;
}

void startPrinting(std::unique_ptr<PrintJob> job, Desk& desk)
{
    connectGuarded(job.get(), &PrintJob::finished, job.get(),
                   [&desk, done = job->place()](const QString& failure) {
                       if (failure.isEmpty())
                           desk.showStatus(done);
                       else
                           Messages::error(failure, "Print");
                   });
    job.release()->start(); // deletes itself
}

std::unique_ptr<QPrinter> makePrinter(const QString& title)
{
    auto printer = std::make_unique<QPrinter>(QPrinter::HighResolution);
    constexpr double margin = 12;
    printer->setPageMargins({margin, margin, margin, margin}, QPageLayout::Millimeter);
    printer->setDocName(safeFileName(title)); // the dialog makes a file name of it
    printer->setCreator(g_MsgCaption);
    return printer;
}

std::unique_ptr<PrintJob> PrintForm(const QList<const PrintableWindow*>& windows,
                                    std::unique_ptr<QPrinter> printer, const PrintOptions& options)
{
    std::vector<PrintItem> items;
    for (const PrintableWindow* window : windows) {
        for (PrintItem& item : printItems(*window, *printer, options))
            items.push_back(std::move(item));
    }
    return items.empty() ? nullptr : std::make_unique<PrintJob>(std::move(printer), std::move(items));
}

ScreenResult PrintActiveWindow(const ScreenRequest& request, Desk& desk)
{
    if (const auto* named =
            dynamic_cast<const PrintableWindow*>(request.options.value("window").value<QObject*>()))
        return ask(desk, {named}, false);
    return ask(desk, activeOne(desk), false);
}

ScreenResult PrintAllActiveWindows(const ScreenRequest&, Desk& desk)
{
    const QList<ReportWindow*> windows = desk.windows();
    return ask(desk, {windows.begin(), windows.end()}, false);
}

ScreenResult PrintAllOutputs(const ScreenRequest&, Desk& desk)
{
    return ask(desk, activeOne(desk), true);
}

QString printToPdf(const PrintableWindow& window, const QString& path, const PrintOptions& options)
{
    std::unique_ptr<QPrinter> printer = makePrinter(window.jobTitle());
    printer->setOutputFormat(QPrinter::PdfFormat);
    printer->setOutputFileName(path);
    PrintOptions now = options;
    now.isAtOnce = true;
    const std::unique_ptr<PrintJob> job = PrintForm({&window}, std::move(printer), now);
    return job ? job->toEnd() : NothingToPrint;
}

static const ScreenFile commands([](ScreenRegistry& registry) {
    registry.add("PrintActiveWindow", PrintActiveWindow);
    registry.add("PrintAllActiveWindows", PrintAllActiveWindows);
    registry.add("PrintAllOutputs", PrintAllOutputs);
});
