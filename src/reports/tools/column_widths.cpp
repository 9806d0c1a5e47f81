#include "reports/tools/column_widths.h"

#include "platform/grid/cell_painter.h"
#include "platform/grid/prof_grid.h"

namespace {

// Digits are equally wide, so of the data only the longest text needs measuring.
int neededWidth(const GridDocument& grid, int column, const CellPainter& painter)
{
    constexpr int breadthOfLines = 3;
    const auto width = [&](int row) {
        return painter.contentSize(grid, column, row, 0).width() + breadthOfLines;
    };
    int longest = -1, most = 0;
    qsizetype length = 0;
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        if (grid.isMerged(column, row) || !grid.isRowShown(row))
            continue;
        if (grid.rowData(row).isSummary) {
            most = std::max(most, width(row));
        } else if (const qsizetype here = grid.text(column, row).size(); here > length) {
            length = here;
            longest = row;
        }
    }
    for (int row = 0; row < grid.fixedRows(); ++row) {
        if (grid.rowData(row).isSummary)
            most = std::max(most, width(row));
    }
    return longest < 0 ? most : std::max(most, width(longest));
}

} // namespace

void widenColumns(TProfGrid& grid)
{
    GridDocument& document = grid.document();
    const GridDocument::Batch batch(document);
    const CellPainter painter(grid.scheme().font);
    for (int column = 0; column < document.colCount(); ++column) {
        if (!document.isColShown(column))
            continue;
        if (const int width = neededWidth(document, column, painter); width > document.colWidth(column))
            document.setColWidth(column, width);
    }
}
