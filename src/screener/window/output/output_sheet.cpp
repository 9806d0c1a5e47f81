#include "screener/window/output/output_sheet.h"

#include "platform/grid/prof_grid.h"
#include "reports/tools/column_widths.h"

namespace {

// The first rows tell how wide columns are; longer texts further down are found without measuring each.
void fitFirstRows(GridDocument& grid, const QFont& font)
{
    const int rows = std::min(200, grid.rowCount());
    GridDocument first(grid.colCount(), rows);
    for (int row = 0; row < rows; ++row)
        first.copyRow(grid, row, row);
    fitColumns(first, font);
    for (int column = 0; column < grid.colCount(); ++column) {
        if (grid.colWidth(column) > 0)
            grid.setColWidth(column, first.colWidth(column));
    }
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
    const auto change = [this] { m_isSaved = false; };
    connect(grid, &TProfGrid::cellTextChanged, this, change);
    connect(grid, &TProfGrid::linesChanged, this, change);
}

ScreenerSheet OutputSheet::sheet() const
{
    ScreenerSheet sheet = m_sheet;
    // Statistics have the rows behind them that they are made from.
    sheet.grid = isStatistics() ? shownPart(Grid->document()) : Grid->document();
    return sheet;
}

// Many rows are costly to copy, so nobody else holds them when columns get their widths.
void OutputSheet::show(ScreenerSheet sheet)
{
    const GridDocument::Batch batch(Grid->document());
    const bool hasRows = sheet.grid.rowCount() > sheet.grid.fixedRows();
    Grid->setDocument(hasRows || sheet.isPartial ? sheet.grid : noRecords());
    sheet.grid = {};
    m_sheet = sheet;
    setTitle(m_title, m_in);
    fitFirstRows(Grid->document(), Grid->scheme().font);
    widenColumns(*Grid);
}

void OutputSheet::setTitle(const QString& title, const QString& in)
{
    m_title = title;
    m_in = in;
    setCaption(title + " " + m_sheet.screen.currencyName + in + m_sheet.screen.valuesIn);
}

bool OutputSheet::allowsStatistics() const
{
    return m_sheet.furtherQuery && !m_sheet.transposed && !isStatistics() && hasResult() &&
           !m_sheet.isPartial && m_sheet.found >= 0;
}

void OutputSheet::transpose()
{
    ScreenerSheet turned = sheet();
    ::transpose(turned);
    show(turned);
}

void OutputSheet::setSaved(StoreKind kind, const QList<SavedItem>& places)
{
    m_savedKind = kind;
    m_savedAs = places;
    m_isSaved = !places.isEmpty();
    if (m_isSaved)
        m_origin = kind == StoreKind::Screen ? std::optional(places.first()) : std::nullopt;
}

void OutputSheet::setRunFrom(const std::optional<SavedItem>& screen)
{
    if (!m_isRun || !m_origin || !screen)
        m_origin = screen;
    m_isRun = true;
}

void OutputSheet::forget(const QList<SavedItem>& replaced, const ScreenerDefinition& screen)
{
    const auto isGone = [&](const SavedItem& place) {
        return std::ranges::any_of(replaced, [&](const SavedItem& other) { return other.isSame(place); });
    };
    if (m_origin && isGone(*m_origin) && m_sheet.screen != screen)
        m_origin.reset();
    if (m_savedKind != StoreKind::Screen)
        return;
    m_savedAs.removeIf(isGone);
    m_isSaved = m_isSaved && !m_savedAs.isEmpty();
}

QList<SavedItem> OutputSheet::savedAs(StoreKind kind) const
{
    return kind == m_savedKind ? m_savedAs : QList<SavedItem>();
}

void OutputSheet::followMove(StoreKind kind, const SavedItem& item, const QString& folder)
{
    for (SavedItem& place : m_savedAs) {
        if (kind == m_savedKind && place.isSame(item))
            place.folder = folder;
    }
    if (kind == StoreKind::Screen && m_origin && m_origin->isSame(item))
        m_origin->folder = folder;
}
