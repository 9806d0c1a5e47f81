#pragma once

#include "screener/model/saved/screener_sheet.h"

// What a sheet in a workbook keeps, so that it can be read again: the query that made it and the columns that
// show it.
struct ExportedQuery
{
    QString title;
    ScreenerDefinition screen; // companies, currency and order
    SheetQuery query;          // with the columns as they are shown
    bool transposed = false;
};

// The sheet as the user sees it. Empty: it has no query.
QString exportedQueryOf(const ScreenerSheet& sheet, const QString& title);
// Nothing for a text that is none, or whose query is more than one SELECT.
std::optional<ExportedQuery> readExportedQuery(const QString& text);
