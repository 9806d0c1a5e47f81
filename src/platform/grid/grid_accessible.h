#pragma once

class TProfGrid;

// What screen readers are told of a grid: each cell with its heading and its row's caption.
namespace GridAccessible {

void install();
void tellCurrentCell(TProfGrid* grid);

} // namespace GridAccessible
