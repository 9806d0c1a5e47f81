#include "platform/grid/grid_accessible.h"
#include "platform/grid/prof_grid.h"

#include <QScrollBar>

#include <algorithm>

// Cells merged over more columns are titles and headings of sections, which belong to no column.
static constexpr int WidestCell = 3;

QRect TProfGrid::withWholeMerges(QRect cells) const
{
    places();
    for (bool grown = true; grown;) {
        grown = false;
        for (const QRect& merge : std::as_const(m_merges)) {
            const bool isTitle = merge.width() > WidestCell && cells.bottom() >= m_document.fixedRows();
            if (cells.intersects(merge) && !cells.contains(merge) && (!isTitle || merge.contains(cells))) {
                cells |= merge;
                grown = true;
            }
        }
    }
    return cells;
}

// The cells between two corners; from a heading or a caption on, whole columns or rows.
QRect TProfGrid::range(const QPoint& from, const QPoint& to) const
{
    const QPoint last(m_document.colCount() - 1, m_document.rowCount() - 1);
    const bool fixedColumn = from.x() < m_document.fixedCols();
    // Statistics and totals stay above the data like headings, and are figures all the same.
    const RowData row = m_document.rowData(from.y());
    const bool fixedRow = from.y() < m_document.fixedRows() && !row.isSummary && row.key.isEmpty();
    if (fixedColumn && fixedRow)
        return {QPoint(0, 0), last};
    QRect cells = withWholeMerges(QRect(from, QSize(1, 1)) | QRect(to, QSize(1, 1)));
    if (fixedColumn || m_wholeRows)
        cells.setRight(last.x());
    if (m_wholeRows)
        cells.setLeft(0);
    else if (fixedRow)
        cells.setBottom(last.y());
    return cells;
}

void TProfGrid::setCurrentCell(int column, int row)
{
    if (!takeEdit() || !m_document.contains(column, row))
        return;
    m_current = m_end = firstShown({column, row});
    m_selection.clear();
    m_selection.add(m_wholeRows ? QRect(0, row, m_document.colCount(), 1) : m_document.span(column, row));
    scrollToCell(column, row);
    viewport()->update();
}

void TProfGrid::select(const QRect& cells, bool add)
{
    const QRect inside = cells.normalized() & QRect(0, 0, m_document.colCount(), m_document.rowCount());
    if (!add)
        m_selection.clear();
    if (!inside.isEmpty()) {
        m_selection.add(withWholeMerges(inside));
        if (!add || m_current.x() < 0)
            m_current = m_end = firstShown(inside.topLeft());
    }
    viewport()->update();
}

void TProfGrid::deselect(const QRect& cells)
{
    m_selection.remove(withWholeMerges(cells.normalized()));
    viewport()->update();
}

void TProfGrid::selectRows(int first, int last)
{
    select(QRect(QPoint(0, std::min(first, last)), QPoint(m_document.colCount() - 1, std::max(first, last))));
}

void TProfGrid::selectColumn(int column, bool add)
{
    if (!add)
        m_selection.clear();
    if (m_document.contains(column, 0)) {
        const QRect line(column, 0, 1, m_document.rowCount());
        m_selection.add(line);
        places();
        for (const QRect& merge : std::as_const(m_merges)) {
            if (merge.width() > WidestCell)
                m_selection.remove(merge & line);
        }
        if (!add || m_current.x() < 0) {
            int row = 0;
            while (row < line.bottom() && !isSelected(column, row))
                ++row;
            m_current = m_end = firstShown({column, row});
        }
    }
    viewport()->update();
}

void TProfGrid::selectAll()
{
    m_selection.clear();
    for (int column = 0; column < m_document.colCount(); ++column) {
        const int first = column;
        while (column < m_document.colCount() && m_document.colWidth(column) > 0)
            ++column;
        m_selection.add(QRect(first, 0, column - first, m_document.rowCount()));
    }
    viewport()->update();
}

void TProfGrid::setSelection(const GridSelection& selection)
{
    if (selection == m_selection)
        return;
    m_selection = selection;
    viewport()->update();
    emit selectionChanged();
}

// False when the screen refuses the cell; the widget may be gone afterwards.
bool TProfGrid::moveCurrent(const QPoint& cell)
{
    if (cell == m_current)
        return true;
    bool allowed = true;
    const QPointer<TProfGrid> alive(this);
    emit selectCell(cell.x(), cell.y(), allowed);
    if (!alive || !allowed || !m_document.contains(cell.x(), cell.y()))
        return false;
    m_current = cell;
    viewport()->update();
    GridAccessible::tellCurrentCell(this);
    return true;
}

// Draws the range from the current cell to another one.
void TProfGrid::extendTo(const QPoint& cell)
{
    if (m_current.x() < 0)
        return;
    m_end = cell;
    GridSelection selection = m_kept;
    const QRect cells = range(m_current, m_end);
    if (cells == QRect(0, 0, m_document.colCount(), m_document.rowCount()) && !m_wholeRows) {
        selectAll();
        emit selectionChanged();
        return;
    }
    selection.add(cells);
    setSelection(selection);
}

void TProfGrid::moveTo(const QPoint& place, bool extend)
{
    if (!m_document.contains(place.x(), place.y()))
        return;
    m_kept.clear();
    const QPointer<TProfGrid> alive(this);
    if (!(extend && m_multiSelect && m_current.x() >= 0) && !moveCurrent(firstShown(place)))
        return;
    extendTo(place);
    if (alive)
        scrollToCell(place.x(), place.y());
}

// Ctrl with an arrow: to the last filled cell of a block, or over empty cells to the next filled one.
QPoint TProfGrid::dataEdge(const QPoint& from, int columns, int rows) const
{
    const auto next = [&](const QPoint& cell) {
        const QRect span = m_document.span(cell.x(), cell.y());
        QPoint found = cell;
        if (columns != 0)
            found.setX(nextColumn(columns > 0 ? span.right() : span.left(), columns));
        else
            found.setY(nextRow(rows > 0 ? span.bottom() : span.top(), rows));
        return found;
    };
    const auto isFilled = [&](const QPoint& cell) { return !m_document.isEmpty(cell.x(), cell.y()); };
    QPoint cell = next(from);
    if (cell.x() < 0 || cell.y() < 0)
        return from;
    const bool inBlock = isFilled(from) && isFilled(cell);
    for (;;) {
        if (!inBlock && isFilled(cell))
            return cell;
        const QPoint following = next(cell);
        if (following.x() < 0 || following.y() < 0 || (inBlock && !isFilled(following)))
            return cell;
        cell = following;
    }
}
