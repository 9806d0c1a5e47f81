#pragma once

class GridDocument;

// Users insert, delete and move columns. What a screen writes or asks for later finds its columns by the
// numbers that they were filled under; openGrid() notes them, other grids need the first call.
void noteColumns(GridDocument& grid);
int columnNow(const GridDocument& grid, int filled);    // -1: deleted
int columnAtFill(const GridDocument& grid, int column); // -1: the user's own
// Brings a sheet that was filled as the grid was into the columns of now, to take its rows from there.
void arrangeColumns(GridDocument& filled, const GridDocument& grid);
