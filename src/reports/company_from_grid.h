#pragma once

class Desk;
class GridDocument;
class GridWindow;
struct Selection;

// A company clicked in a grid becomes the chosen one and its screen opens. The grid's other companies stand
// in the company list with it, to go through them one by one: rows keep their codes as keys, unless there is
// a column of codes.
void SelectCompanyFromGrid(Desk& desk, const Selection& clicked, const GridDocument& grid, int nameColumn = 0,
                           int codeColumn = -1);
// A click on a name there does so.
void followCompanies(GridWindow& window);
