#pragma once

#include <QString>

class GridDocument;
class TProfGrid;

// Tags of rows and columns that these commands leave.
inline const QString InsertedByUser = QStringLiteral("insertedByUser");
inline const QString HiddenByUser = QStringLiteral("hiddenByUser");
inline const QString DeletedByUser = QStringLiteral("deletedByUser"); // but still counted on
// Tag of a column from which others are calculated anew when the currency changes.
inline const QString CountedOn = QStringLiteral("countedOn");

// What a user can do to any grid by its menu. Each works on the selected cells and leaves headings alone.
// The insert commands say so when nothing suitable is selected.
void insertRow(TProfGrid& grid);    // above the selected one
void insertColumn(TProfGrid& grid); // to the left of the selected one
void deleteRows(TProfGrid& grid);   // with the rows opened from them
void selectWholeRows(TProfGrid& grid);
// Of whole rows, which cover every column, these take the column that was clicked.
void deleteColumns(TProfGrid& grid, int clicked);
void selectWholeColumns(TProfGrid& grid, int clicked);
void hideColumns(TProfGrid& grid, int clicked); // never the first one
void sortBySelection(TProfGrid& grid, int clicked, bool descending);
void showAllColumns(TProfGrid& grid); // those that the user has hidden

void setColumnHidden(GridDocument& grid, int column, bool hidden); // as one of these would
