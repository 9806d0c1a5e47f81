#include "reports/blocks/growth_rows.h"

#include "platform/grid/grid_document.h"

void StyleGrowthCell(GridDocument& grid, int column, int row)
{
    const int size = grid.style(column, row).font().pointSize();
    grid.setFormat(column, row, {.fontSize = size - 1, .italic = true, .colour = QColor(194, 118, 3)});
}

void StyleGrowthRows(GridDocument& grid)
{
    static const QStringList captions = {"YOYGROWTH", "YONYGROWTH%", "%OFNETSALES"};
    const GridDocument::Batch batch(grid);
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (!captions.contains(grid.text(0, row).toUpper().remove(' ')))
            continue;
        for (int column = 0; column < grid.colCount(); ++column)
            StyleGrowthCell(grid, column, row);
        grid.setAlign(0, row, Qt::AlignRight);
    }
}
