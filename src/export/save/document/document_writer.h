#pragma once

#include "platform/grid/grid_scheme.h"
#include "reports/printable.h"

// A report as a document for word processors (.docx): grids as tables, charts as pictures, pages as text. Of
// more than two, the first two stand side by side.
struct DocumentReport
{
    QString title;  // on top of every page
    QString footer; // at its end
    PrintObjects objects;
    GridScheme scheme;
};

// Tells in plain words why there is no file; empty: done.
[[nodiscard]] QString saveDocument(const DocumentReport& report, const QString& path);
