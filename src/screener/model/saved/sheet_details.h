#pragma once

#include <QJsonObject>

struct ScreenerSheet;
struct SheetQuery;

// What an output is besides its texts and counts, for its document: the query that made it, its kind, hidden
// columns, rows that are sums of others, colours that say something. Readers that don't know of it show the
// texts alone. Empty: it is nothing more.
QString sheetDetails(const ScreenerSheet& sheet);
void readSheetDetails(const QString& details, ScreenerSheet& sheet);

QJsonObject detailsOf(const SheetQuery& query);
SheetQuery readQuery(const QJsonObject& details);
