#pragma once

class TProfGrid;

// Makes room for figures that have become longer: in another unit, or in rows with totals. Columns that are
// wide enough stay as they are.
void widenColumns(TProfGrid& grid);
