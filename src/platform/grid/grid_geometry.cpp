#include "platform/grid/grid_geometry.h"

#include "platform/grid/grid_document.h"

#include <algorithm>

void GridGeometry::Axis::freeze(int view)
{
    frozen = std::min(fixed, count());
    if (starts[frozen] > view * 4 / 5 && extent() > view)
        frozen = 0;
}

std::pair<int, int> GridGeometry::Axis::place(int first, int last, int scroll) const
{
    const int from = position(first, scroll);
    const int to = starts[last + 1] - (last < frozen ? 0 : scroll);
    return {from, first < frozen ? std::max(to, starts[std::min(last + 1, frozen)]) : to};
}

int GridGeometry::Axis::at(int position, int scroll) const
{
    const int inside = position < frozenExtent() ? position : position + scroll;
    if (inside < 0 || inside >= extent())
        return -1;
    // The last of several lines that start here is the only one with a size.
    return int(std::upper_bound(starts.begin(), starts.end(), inside) - starts.begin()) - 1;
}

int GridGeometry::Axis::scrollTo(int first, int last, int scroll, int view) const
{
    if (first < frozen)
        return scroll;
    const int room = view - frozenExtent();
    const int from = starts[first] - frozenExtent();
    const int to = starts[last + 1] - frozenExtent();
    if (from < scroll || to - from > room)
        return from;
    return std::max(scroll, to - room);
}

void GridGeometry::layOut(const GridDocument& document)
{
    const auto fill = [](Axis& axis, int count, int fixed, const auto& size) {
        axis.starts.resize(count + 1);
        int position = 0;
        for (int line = 0; line < count; ++line) {
            axis.starts[line] = position;
            if (const int own = size(line); own > 0)
                position += own + Line;
        }
        axis.starts[count] = position;
        axis.fixed = fixed;
    };
    fill(m_columns, document.colCount(), document.fixedCols(),
         [&](int col) { return document.colWidth(col); });
    fill(m_rows, document.rowCount(), document.fixedRows(), [&](int row) { return document.rowHeight(row); });
    setView(m_view);
}

void GridGeometry::setView(const QSize& size)
{
    m_view = size;
    m_columns.freeze(size.width());
    m_rows.freeze(size.height());
}

QSize GridGeometry::scrollRange() const
{
    return (contents() - m_view).expandedTo({0, 0});
}

QRect GridGeometry::rect(const QRect& cells) const
{
    const QRect inside = cells & QRect(0, 0, m_columns.count(), m_rows.count());
    if (inside.isEmpty())
        return {};
    const auto [left, right] = m_columns.place(inside.left(), inside.right(), m_scroll.x());
    const auto [top, bottom] = m_rows.place(inside.top(), inside.bottom(), m_scroll.y());
    return {left, top, right - left, bottom - top};
}

QRect GridGeometry::shown(const QRect& cells) const
{
    const QRect area(QPoint(cells.left() < m_columns.frozen ? 0 : frozen().width(),
                            cells.top() < m_rows.frozen ? 0 : frozen().height()),
                     QPoint(m_view.width() - 1, m_view.height() - 1));
    return rect(cells) & area;
}

QPoint GridGeometry::cellAt(const QPoint& position) const
{
    if (!QRect(QPoint(), m_view).contains(position))
        return {-1, -1};
    const QPoint cell(m_columns.at(position.x(), m_scroll.x()), m_rows.at(position.y(), m_scroll.y()));
    return cell.x() < 0 || cell.y() < 0 ? QPoint(-1, -1) : cell;
}

QList<GridGeometry::Pane> GridGeometry::panes(const QRect& within) const
{
    struct Part
    {
        int from, to;    // pixels, to is exclusive
        int first, last; // lines
    };
    const auto split = [](const Axis& axis, int scroll, int from, int to) {
        QList<Part> parts;
        const int edge = axis.frozenExtent();
        const int end = axis.extent() - scroll;
        for (const auto& [first, last] :
             {std::pair(from, std::min(edge, to)), std::pair(std::max(edge, from), std::min(end, to))}) {
            if (first < last)
                parts << Part{first, last, axis.at(first, scroll), axis.at(last - 1, scroll)};
        }
        return parts;
    };
    const QRect area = within & QRect(QPoint(), m_view);
    QList<Pane> panes;
    for (const Part& y : split(m_rows, m_scroll.y(), area.top(), area.bottom() + 1)) {
        for (const Part& x : split(m_columns, m_scroll.x(), area.left(), area.right() + 1)) {
            panes << Pane{QRect(x.from, y.from, x.to - x.from, y.to - y.from),
                          QRect(QPoint(x.first, y.first), QPoint(x.last, y.last))};
        }
    }
    return panes;
}

QPoint GridGeometry::scrollTo(const QRect& cells) const
{
    return {m_columns.scrollTo(cells.left(), cells.right(), m_scroll.x(), m_view.width()),
            m_rows.scrollTo(cells.top(), cells.bottom(), m_scroll.y(), m_view.height())};
}
