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

// Those of a request's screen in their order. Screens with several layouts tell the one they mean ("D", "W").
QList<ColumnHeading> columnHeadings(const ScreenRequest& request, const QString& displayType = {});

// Writes them over the columns of a grid, from the first on. Columns beyond them stay as they are.
void writeHeadings(GridDocument& grid, const QList<ColumnHeading>& headings);
