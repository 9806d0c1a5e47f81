#pragma once

#include <QString>

class ReportWindow;

// Prints what the window gives for printing into a PDF file; false when it gives nothing or the file can't be
// written.
bool printWindow(const ReportWindow& window, const QString& pdfFile);
