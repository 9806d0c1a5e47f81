#include "platform/grid/grid_selection.h"

#include <algorithm>

namespace {

QList<int> distinct(QList<int> values)
{
    std::sort(values.begin(), values.end());
    values.erase(std::unique(values.begin(), values.end()), values.end());
    return values;
}

} // namespace

void GridSelection::add(const QRect& cells)
{
    if (cells.isEmpty())
        return;
    remove(cells);
    m_ranges << cells;
}

void GridSelection::remove(const QRect& cells)
{
    QList<QRect> left;
    for (const QRect& range : std::as_const(m_ranges)) {
        const QRect hole = range & cells;
        if (hole.isEmpty()) {
            left << range;
            continue;
        }
        const QRect parts[] = {
            QRect(range.topLeft(), QPoint(range.right(), hole.top() - 1)),
            QRect(QPoint(range.left(), hole.top()), QPoint(hole.left() - 1, hole.bottom())),
            QRect(QPoint(hole.right() + 1, hole.top()), QPoint(range.right(), hole.bottom())),
            QRect(QPoint(range.left(), hole.bottom() + 1), range.bottomRight()),
        };
        std::copy_if(std::begin(parts), std::end(parts), std::back_inserter(left),
                     [](const QRect& part) { return !part.isEmpty(); });
    }
    m_ranges = left;
}

void GridSelection::clip(int columns, int rows)
{
    const QRect grid(0, 0, columns, rows);
    for (QRect& range : m_ranges)
        range &= grid;
    m_ranges.removeIf([](const QRect& range) { return range.isEmpty(); });
}

bool GridSelection::contains(int column, int row) const
{
    return std::any_of(m_ranges.begin(), m_ranges.end(),
                       [=](const QRect& range) { return range.contains(column, row); });
}

QRect GridSelection::bounds() const
{
    QRect all;
    for (const QRect& range : m_ranges)
        all |= range;
    return all;
}

QList<QPoint> GridSelection::cells() const
{
    QList<QPoint> found;
    for (const QRect& range : m_ranges) {
        for (int row = range.top(); row <= range.bottom(); ++row) {
            for (int column = range.left(); column <= range.right(); ++column)
                found << QPoint(column, row);
        }
    }
    std::sort(found.begin(), found.end(),
              [](QPoint a, QPoint b) { return a.y() != b.y() ? a.y() < b.y() : a.x() < b.x(); });
    return found;
}

QList<int> GridSelection::rows() const
{
    QList<int> found;
    for (const QRect& range : m_ranges) {
        for (int row = range.top(); row <= range.bottom(); ++row)
            found << row;
    }
    return distinct(found);
}

QList<int> GridSelection::columns() const
{
    QList<int> found;
    for (const QRect& range : m_ranges) {
        for (int column = range.left(); column <= range.right(); ++column)
            found << column;
    }
    return distinct(found);
}
