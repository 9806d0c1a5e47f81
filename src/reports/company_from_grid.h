#pragma once

#include <QString>

class Desk;
class GridDocument;
struct Selection;

// A company clicked in a grid becomes the chosen one and its screen opens. The grid's other companies stand
// in the company list with it, to go through them one by one. Other kinds (INDUSTRY, COUNTRY, ...) come
// alone.
void SelectCompanyFromGrid(Desk& desk, const Selection& clicked, const GridDocument& grid, int codeColumn,
                           int nameColumn);
