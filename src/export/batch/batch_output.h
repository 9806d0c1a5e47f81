#pragma once

#include "export/header_footer.h"

#include <memory>

class Desk;
class QPrinter;
class ReportWindow;

inline const QString NotFound = "Not found";

// Where the reports of a batch go.
class BatchOutput
{
public:
    virtual ~BatchOutput() = default;

    // Why it has nothing for this; empty: it has.
    virtual QString add(const ReportWindow& window, const QString& sheet) = 0;
    virtual QString finish(Desk& desk) = 0; // what to tell the user; empty: nothing
};

std::unique_ptr<BatchOutput> outputToWorkbook(const QString& path, bool isOneSheet);
// All reports are one job.
std::unique_ptr<BatchOutput> outputToPrinter(std::unique_ptr<QPrinter> printer,
                                             const TCustomHeaderFooter& texts);
