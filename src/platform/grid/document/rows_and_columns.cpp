/*
 * Changes the grid's shape: its counts, sizes, fixed rows and columns, and the order of its lines.
 * Each public call checks or clamps its arguments, adjusts the fixed counts where lines come or go
 * before them, hands the work to the storage and then reports through layoutChanged(). Calls made
 * of several steps hold a Batch, so the observer hears of them once. Moves and swaps are both
 * expressed as a list of old indexes in their new order.
 */
#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"

#include <algorithm>
#include <numeric>

namespace {

// Covers just the lines between the two places. Moving 2 to 5 turns 2, 3, 4, 5 into 3, 4, 5, 2,
// and moving 5 to 2 gives 5, 2, 3, 4.
std::vector<int> moveOrder(int from, int to)
{
    std::vector<int> order(std::abs(to - from) + 1);
    std::iota(order.begin(), order.end(), std::min(from, to));
    if (from < to)
        std::rotate(order.begin(), order.begin() + 1, order.end());
    else
        std::rotate(order.begin(), order.end() - 1, order.end());
    return order;
}

// Swapping 2 and 5 gives 5, 3, 4, 2: the lines between stay where they are.
std::vector<int> swapOrder(int a, int b)
{
    std::vector<int> order(std::abs(a - b) + 1);
    std::iota(order.begin(), order.end(), std::min(a, b));
    std::swap(order.front(), order.back());
    return order;
}

// True when order holds each index from first to first + size - 1 exactly once; with first 3, the
// list 4, 3, 5 passes and 4, 4, 5 does not.
bool isPermutation(int first, const std::vector<int>& order)
{
    std::vector<bool> seen(order.size());
    for (const int index : order) {
        const size_t at = size_t(index - first);
        // The range tests come before seen[at], as an index below first wraps round to a huge
        // offset.
        if (index < first || at >= order.size() || seen[at])
            return false;
        seen[at] = true;
    }
    return true;
}

} // namespace

int GridDocument::colCount() const
{
    return d->colCount();
}

int GridDocument::rowCount() const
{
    return d->rowCount();
}

void GridDocument::setColCount(int count)
{
    count = std::max(count, 0);
    const int old = colCount();
    if (count == old)
        return;
    if (count > old)
        d->cols.resize(count);
    else
        d->removeCols(count, old - count);
    layoutChanged();
}

void GridDocument::setRowCount(int count)
{
    count = std::max(count, 0);
    const int old = rowCount();
    if (count == old)
        return;
    if (count > old)
        d->rows.resize(count);
    else
        d->removeRows(count, old - count);
    layoutChanged();
}

void GridDocument::setSize(int columns, int rows)
{
    const Batch batch(*this);
    setColCount(columns);
    setRowCount(rows);
}

void GridDocument::reset(int columns, int rows)
{
    const Batch batch(*this);
    auto* blank = new GridStorage;
    // Only the formats, the look and the default sizes outlive a reset; they must be taken over
    // before d is replaced.
    blank->gridFormat = std::as_const(d)->gridFormat;
    blank->look = std::as_const(d)->look;
    blank->defaultWidth = defaultColWidth();
    blank->defaultHeight = defaultRowHeight();
    d = blank;
    setSize(columns, rows);
    // setSize() reports nothing if the blank storage already has these counts, yet the content has
    // changed.
    layoutChanged();
}

bool GridDocument::contains(int col, int row) const
{
    return d->contains(col, row);
}

int GridDocument::fixedCols() const
{
    // The stored count may exceed the columns there are: a stored 3 reads as 2 in a grid of two
    // columns and as 3 again once a third is added.
    return std::min(d->fixedCols, colCount());
}

int GridDocument::fixedRows() const
{
    return std::min(d->fixedRows, rowCount());
}

void GridDocument::setFixedCols(int count)
{
    d->fixedCols = std::max(count, 0);
    layoutChanged();
}

void GridDocument::setFixedRows(int count)
{
    d->fixedRows = std::max(count, 0);
    layoutChanged();
}

void GridDocument::insertRows(int at, int count)
{
    insertRows(at, count, false);
}

void GridDocument::insertApart(int at, int count)
{
    insertRows(at, count, true);
}

void GridDocument::insertApart(const QList<int>& places)
{
    if (places.isEmpty() || places.first() < 0 || places.last() > rowCount())
        return;
    // The places must be in ascending order. Each one before the end of the fixed rows adds a
    // fixed row: with 2 fixed rows, the places 0, 1, 2, 5 make it 4.
    d->fixedRows += int(std::ranges::lower_bound(places, fixedRows()) - places.begin());
    d->insertApart(places);
    layoutChanged();
}

void GridDocument::insertRows(int at, int count, bool areApart)
{
    if (at < 0 || at > rowCount() || count <= 0)
        return;
    // Rows inserted right after the fixed ones do not become fixed: with 2 fixed rows, inserting
    // at 1 extends them and inserting at 2 does not.
    if (at < fixedRows())
        d->fixedRows += count;
    d->insertRows(at, count, areApart);
    layoutChanged();
}

void GridDocument::insertCols(int at, int count)
{
    if (at < 0 || at > colCount() || count <= 0)
        return;
    if (at < fixedCols())
        d->fixedCols += count;
    d->insertCols(at, count);
    layoutChanged();
}

void GridDocument::removeRows(int at, int count)
{
    if (at < 0 || at >= rowCount())
        return;
    // One row is always left, so removing all 10 rows from row 0 takes only the first 9.
    count = std::min({count, rowCount() - at, rowCount() - 1});
    if (count <= 0)
        return;
    // Only the removed rows that were fixed count: with 3 fixed rows, removing 5 from row 1 takes
    // off 2 and leaves 1. This has to be worked out while the rows are still there.
    if (at < fixedRows())
        d->fixedRows -= std::min(count, fixedRows() - at);
    d->removeRows(at, count);
    layoutChanged();
}

void GridDocument::removeRows(QList<int> rows)
{
    if (rows.isEmpty() || rows.first() < 0 || rows.last() >= rowCount())
        return;
    // The list must be ascending and without duplicates, so a list as long as the grid names every
    // row; row 0 is then kept.
    if (int(rows.size()) == rowCount())
        rows.removeFirst(); // as above
    d->fixedRows -= int(std::ranges::lower_bound(rows, fixedRows()) - rows.begin());
    d->removeRows(rows);
    layoutChanged();
}

void GridDocument::removeCols(int at, int count)
{
    if (at < 0 || at >= colCount())
        return;
    // Unlike rows, all columns may be removed.
    count = std::min(count, colCount() - at);
    if (count <= 0)
        return;
    if (at < fixedCols())
        d->fixedCols -= std::min(count, fixedCols() - at);
    d->removeCols(at, count);
    layoutChanged();
}

void GridDocument::moveRow(int from, int to)
{
    if (from != to && contains(0, from) && contains(0, to))
        reorderRows(std::min(from, to), moveOrder(from, to));
}

void GridDocument::moveCol(int from, int to)
{
    if (from == to || std::min(from, to) < 0 || std::max(from, to) >= colCount())
        return;
    d->reorderCols(std::min(from, to), moveOrder(from, to));
    layoutChanged();
}

void GridDocument::swapRows(int a, int b)
{
    if (a != b && contains(0, a) && contains(0, b))
        reorderRows(std::min(a, b), swapOrder(a, b));
}

void GridDocument::swapCols(int a, int b)
{
    if (a == b || std::min(a, b) < 0 || std::max(a, b) >= colCount())
        return;
    d->reorderCols(std::min(a, b), swapOrder(a, b));
    layoutChanged();
}

void GridDocument::reorderRows(int first, const std::vector<int>& order)
{
    // An order that repeats or omits a row is refused whole, so no row can be lost or doubled.
    if (order.empty() || first < 0 || first + int(order.size()) > rowCount() || !isPermutation(first, order))
        return;
    d->reorderRows(first, order);
    layoutChanged();
}

int GridDocument::appendRow(const QStringList& texts, int firstCol)
{
    const Batch batch(*this);
    const int row = rowCount();
    setRowCount(row + 1);
    setRowTexts(row, texts, firstCol);
    return row;
}

int GridDocument::colWidth(int col) const
{
    if (col < 0 || col >= colCount() || !d->cols[col].visible)
        return 0;
    // A negative width stands for the default, while 0 is a width of its own; setColWidth() clamps
    // to 0 and so never brings the default back.
    return d->cols[col].width < 0 ? d->defaultWidth : d->cols[col].width;
}

int GridDocument::rowHeight(int row) const
{
    if (row < 0 || row >= rowCount())
        return 0;
    return d->rows[row] && d->rows[row]->height >= 0 ? d->rows[row]->height : d->defaultHeight;
}

void GridDocument::setColWidth(int col, int width)
{
    if (col < 0 || col >= colCount())
        return;
    d->cols[col].width = std::max(width, 0);
    layoutChanged();
}

void GridDocument::setRowHeight(int row, int height)
{
    if (row < 0 || row >= rowCount())
        return;
    d->writeRow(row).height = std::max(height, 0);
    layoutChanged();
}

bool GridDocument::isColVisible(int col) const
{
    return col >= 0 && col < colCount() && d->cols[col].visible;
}

void GridDocument::setColVisible(int col, bool visible)
{
    if (col < 0 || col >= colCount())
        return;
    d->cols[col].visible = visible;
    layoutChanged();
}

int GridDocument::defaultColWidth() const
{
    return d->defaultWidth;
}

int GridDocument::defaultRowHeight() const
{
    return d->defaultHeight;
}

void GridDocument::setDefaultRowHeight(int height)
{
    d->defaultHeight = std::max(height, 0);
    layoutChanged();
}

void GridDocument::copyRow(const GridDocument& from, int fromRow, int toRow)
{
    if (toRow < 0 || toRow >= rowCount() || fromRow < 0 || fromRow >= from.rowCount())
        return;
    const GridRow* source = from.d->rows[fromRow].constData();
    GridRow copy = source ? *source : GridRow();
    // A row may hold fewer cells than there are columns, so this only cuts off and never adds.
    copy.cells.resize(std::min(copy.cells.size(), size_t(colCount())));
    for (GridCell& cell : copy.cells)
        d->adopt(cell, *from.d);
    // Spans are cut at the last column: in a grid of 4 columns, one from 2 to 6 ends at 3. One
    // that starts beyond the edge ends up with last below first and is erased below, as are those
    // reaching into other rows.
    for (GridSpan& span : copy.spans)
        span.last = std::min(span.last, colCount() - 1);
    std::erase_if(copy.spans, [](const GridSpan& span) {
        return span.above + span.below > 0 || span.last <= span.first;
    });
    unmergeRow(toRow);
    d->rows[toRow] = new GridRow(copy);
    layoutChanged();
}
