#pragma once

#include "export/header_footer.h"
#include "reports/screen_result.h"

#include <QList>
#include <QPageLayout>

#include <memory>
#include <optional>

class Desk;
class PrintJob;
struct PrintItem;
class QPrinter;
class PrintableWindow;
struct ScreenRequest;

// The print commands. They ask for printer, header and footer and come back while the job is running.
// Option "window": another one than the active one, as a QObject*.
ScreenResult PrintActiveWindow(const ScreenRequest& request, Desk& desk);
ScreenResult PrintAllActiveWindows(const ScreenRequest& request, Desk& desk);
ScreenResult PrintAllOutputs(const ScreenRequest& request, Desk& desk); // every output page of the active one

std::unique_ptr<QPrinter> makePrinter(const QString& title); // with the margins of reports

struct PrintOptions
{
    TCustomHeaderFooter headerFooter = {};
    bool isAtOnce = false; // pages of the network as their text only: the browser takes its time
    std::optional<QPageLayout::Orientation> orientation = {}; // not given: what suits each report
};

// What a window prints, to be put together with others into one job.
std::vector<PrintItem> printItems(const PrintableWindow& window, const QPrinter& printer,
                                  const PrintOptions& options);
// Tells the user when it is done, or why not.
void startPrinting(std::unique_ptr<PrintJob> job, Desk& desk);

// A job for the windows, not started yet; null when they have nothing to print.
std::unique_ptr<PrintJob> PrintForm(const QList<const PrintableWindow*>& windows,
                                    std::unique_ptr<QPrinter> printer, const PrintOptions& options = {});

// All at once, without a question; empty when done.
QString printToPdf(const PrintableWindow& window, const QString& path, const PrintOptions& options = {});
