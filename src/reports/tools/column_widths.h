#pragma once

#include <QFont>
#include <QList>

class GridDocument;
class TProfGrid;

// Makes columns as wide as they need. Those of periods and companies are all equally wide, and so are their
// changes in per cent; columns that were given a width keep it.
void fitColumns(GridDocument& grid, const QFont& font);

// Makes room for headings above several columns that were fitted one by one.
void fitMergedTexts(GridDocument& grid, const QFont& font);

// Makes room for figures that have become longer: in another unit, or in rows with totals. Columns that are
// wide enough stay as they are.
void widenColumns(TProfGrid& grid);

// For a grid in a dialog: columns as wide as they need, and a least size that shows them and so many rows.
void fitToContents(TProfGrid& grid, int mostRows = 16);

// Fits the columns again when it goes, after rows have come or gone. Those that the user has sized stay.
class FittedColumns
{
public:
    FittedColumns(GridDocument& grid, const QFont& font);
    ~FittedColumns();
    FittedColumns(const FittedColumns&) = delete;
    FittedColumns& operator=(const FittedColumns&) = delete;

private:
    GridDocument& m_grid;
    QFont m_font;
    QList<int> m_widths;
    QList<int> m_fitted;
};
