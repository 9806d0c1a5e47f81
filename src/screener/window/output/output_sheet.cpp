#include "screener/window/output/output_sheet.h"

#include "platform/grid/prof_grid.h"
#include "reports/tools/column_widths.h"

namespace {

// The first rows tell how wide columns are; longer texts further down are found without measuring each.
void fitFirstRows(GridDocument& grid, const QFont& font)
{
    constexpr int rows = 200;
    GridDocument first = grid;
    first.setRowCount(std::min(rows, grid.rowCount()));
    fitColumns(first, font);
    for (int column = 0; column < grid.colCount(); ++column)
        grid.setColWidth(column, first.colWidth(column));
}

GridDocument noRecords()
{
    GridDocument grid(1, 1);
    grid.setText(0, 0, "No Such Record(s)");
    return grid;
}

} // namespace

OutputSheet::OutputSheet(TabPages& pages, TProfGrid* grid, const QString& title,
                         const ScreenerDefinition& screen)
    : TCustomTabsheet(pages, grid, {})
{
    m_sheet.screen = screen;
    setTitle(title);
    grid->setToolTip("Right Click to Save/Load Output");
}

ScreenerSheet OutputSheet::sheet() const
{
    ScreenerSheet sheet = m_sheet;
    sheet.grid = Grid->document();
    return sheet;
}

void OutputSheet::show(const ScreenerSheet& sheet)
{
    m_sheet = sheet;
    GridDocument grid = sheet.grid.rowCount() > 1 ? sheet.grid : noRecords();
    m_sheet.grid = {};
    setTitle(m_title, m_in);
    fitFirstRows(grid, Grid->scheme().font);
    Grid->setDocument(grid);
    widenColumns(*Grid);
}

void OutputSheet::setTitle(const QString& title, const QString& in)
{
    m_title = title;
    m_in = in;
    setCaption(title + " " + m_sheet.screen.currencyName + in + m_sheet.screen.valuesIn);
}

void OutputSheet::transpose()
{
    ScreenerSheet turned = sheet();
    ::transpose(turned);
    show(turned);
}
