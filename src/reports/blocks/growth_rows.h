#pragma once

class GridDocument;

// Rows that tell a growth or a share of sales stand out from the figures that they belong to.
void StyleGrowthRows(GridDocument& grid);
void StyleGrowthCell(GridDocument& grid, int column, int row);
