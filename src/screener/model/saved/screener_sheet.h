#pragma once

#include "platform/grid/grid_document.h"
#include "screener/model/statement/screener_sql.h"

#include <QDate>

// A statement that can be run again, later and by others.
struct SheetQuery
{
    QString sql; // with marks for the factors of the currency and for the table of companies
    QList<ScreenerQuery::Field> fields;
    bool isConsolidated = false;
};

constexpr Qt::Alignment ToTheRight = Qt::AlignRight | Qt::AlignVCenter; // where its figures stand

// What a run has found, with all that is needed to run it again, to save it and to work on with it. The field
// of the output that a column shows stands in its ColumnData ("3"), or in the RowData of a transposed sheet,
// so it goes along wherever the user moves it. Rows of groups have the group's code as their key.
struct ScreenerSheet
{
    ScreenerDefinition screen; // that made it
    GridDocument grid;         // headings in row 0, numbers of the rows in column 0
    int records = 0;
    // Companies: those that were looked at, those with a row, those without; -1 where no row has a code.
    int selected = 0;
    int found = 0;
    int notFound = 0;
    QStringList notFoundCodes; // of all or all listed companies: those found
    SheetQuery query;          // made it; empty: none gives these rows
    bool transposed = false;
    bool furtherQuery = false; // its companies can be looked at further
    bool isStatistics = false; // of another output
    bool isPartial = false;    // the run ended before its last row
    QDate day;                 // of the run; none: it was saved when that wasn't kept
};

// The fields of a sheet in their order, as templates and saved outputs keep them: names and headings, each
// followed by "|". What the user inserted himself has a heading and no name.
struct SheetFields
{
    QString actual;
    QString shown;
};
SheetFields fieldsOf(const ScreenerSheet& sheet);
void setFields(ScreenerSheet& sheet, const QString& actual);

void transpose(ScreenerSheet& sheet); // rows become columns, and back
// A copy without hidden rows and columns, and with results in place of formulas.
GridDocument shownPart(const GridDocument& grid);
// The companies or groups that the sheet has rows of, to look at them further. Each once.
QList<DomainEntry> domainOf(const ScreenerSheet& sheet);

// The document of a screen with what it has found.
QString OutputSheetToXml(const ScreenerSheet& sheet);
// Throws like ReadScreenerXml. Fields and statement are kept elsewhere.
ScreenerSheet ReadScreenerResults(const QString& document);
