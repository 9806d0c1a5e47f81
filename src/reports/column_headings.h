#pragma once

#include <QList>
#include <QString>

class GridDocument;
struct ScreenRequest;

// Heading of a column, or caption of a row, that a screen takes from the table of display formats.
struct ColumnHeading
{
    QString text;
    QString currOpt; // how the figures are converted
};

// Those of a request's screen, one for each column, hidden ones included. Captions down the side begin in the
// second row: the first one is empty. A screen with several layouts names the one it means: a display type
// ("D", "W") or a section ("Equity-Quoted").
QList<ColumnHeading> columnHeadings(const ScreenRequest& request, const QString& layout = {});

// Writes them over the columns of a grid, from the first on. Columns beyond them stay as they are.
void writeHeadings(GridDocument& grid, const QList<ColumnHeading>& headings);
