#include "platform/grid/cell_painter.h"
#include "platform/grid/cell_signs.h"
#include "platform/grid/prof_grid.h"

#include <QPainter>

#include <algorithm>

void TProfGrid::paintEvent(QPaintEvent* event)
{
    QPainter painter(viewport());
    const QColor background = m_document.look().background;
    for (const QRect& dirty : event->region()) {
        painter.setClipRect(dirty);
        painter.fillRect(dirty, background.isValid() ? background : m_scheme.background);
        paintCells(painter, dirty);
        paintSortArrow(painter);
        paintSelection(painter, dirty);
    }
    if (m_drag == Drag::ColumnPlace && m_dropColumn >= 0) {
        const QRect target = places().rect(QRect(m_dropColumn, 0, 1, m_document.rowCount()));
        const int x = m_dropColumn > m_border.column ? target.right() : target.left();
        painter.setClipping(false);
        painter.fillRect(QRect(x - 1, 0, 2, viewport()->height()), m_scheme.selectionFrame);
    }
}

// Cells are painted over a ground in the colour of the lines, which stays visible between them.
void TProfGrid::paintCells(QPainter& painter, const QRect& dirty) const
{
    const GridGeometry& places = this->places();
    const QSize frozen(places.frozenColumns(), places.frozenRows());
    QList<QRect> across; // merged cells that reach over the edge of the frozen part
    for (const GridGeometry::Pane& pane : places.panes(dirty)) {
        painter.setClipRect(pane.area);
        painter.fillRect(pane.area, lineColour(m_document.isFixed(pane.cells.left(), pane.cells.top())));
        QList<QRect> merged;
        for (int row = pane.cells.top(); row <= pane.cells.bottom(); ++row) {
            for (int column = pane.cells.left(); column <= pane.cells.right(); ++column) {
                const QRect span = m_document.span(column, row);
                if (span.width() == 1 && span.height() == 1) {
                    paintCell(painter, span);
                    continue;
                }
                const bool reachesAcross = (span.left() < frozen.width() && span.right() >= frozen.width()) ||
                                           (span.top() < frozen.height() && span.bottom() >= frozen.height());
                QList<QRect>& list = reachesAcross ? across : merged;
                if (list.contains(span))
                    continue;
                list << span;
                if (!reachesAcross)
                    paintCell(painter, span);
            }
        }
    }
    for (const QRect& span : across) {
        const QRect area = places.shown(span) & dirty;
        painter.setClipRect(area);
        painter.fillRect(area, lineColour(true));
        paintCell(painter, span);
    }
    painter.setClipRect(dirty);
}

void TProfGrid::paintCell(QPainter& painter, const QRect& span) const
{
    const QRect rect = m_places.rect(span);
    if (rect.isEmpty())
        return;
    const GridLook look = m_document.look();
    const bool isBand = rect.height() <= GridDocument::HairSize + GridGeometry::Line; // a coloured separator
    const bool verticalLine = look.verticalLines && !isBand;
    const bool horizontalLine = look.horizontalLines && !isBand;
    QRect area =
        rect.adjusted(0, 0, verticalLine ? -GridGeometry::Line : 0, horizontalLine ? -GridGeometry::Line : 0);
    QRect shown;
    if (span.width() > 1 || span.height() > 1)
        shown = m_places.shown(span);
    if (span.contains(m_sortColumn, sortArrowRow()))
        shown = m_places.shown(span).adjusted(0, 0, -SortArrowRoom, 0);

    // Between whole scale factors a gap of one pixel would come out now one, now two device pixels wide.
    const double scale = painter.device()->devicePixelRatioF();
    if (scale == std::floor(scale)) {
        m_painter->paint(painter, area, m_document, span.left(), span.top(), shown);
        return;
    }
    m_painter->paint(painter, rect, m_document, span.left(), span.top(), shown);
    const QTransform toDevice = painter.deviceTransform();
    const auto wholePixel = [scale](int at, double offset) {
        return (std::floor(at * scale + offset + 0.5) - offset) / scale;
    };
    const double line = std::floor(scale) / scale;
    const double right = wholePixel(rect.right() + 1, toDevice.dx());
    const double bottom = wholePixel(rect.bottom() + 1, toDevice.dy());
    const QColor colour = lineColour(m_document.isFixed(span.left(), span.top()));
    if (verticalLine)
        painter.fillRect(QRectF(right - line, rect.top(), line, rect.height()), colour);
    if (horizontalLine)
        painter.fillRect(QRectF(rect.left(), bottom - line, rect.width(), line), colour);
}

QColor TProfGrid::lineColour(bool fixed) const
{
    const GridLook look = m_document.look();
    const QColor own = fixed ? look.fixedLines : look.lines;
    return own.isValid() ? own : fixed ? m_scheme.fixedLines : m_scheme.lines;
}

int TProfGrid::headingRow() const
{
    int row = nextRow(m_document.fixedRows(), -1);
    while (row >= 0 && m_document.rowData(row).isSummary)
        row = nextRow(row, -1);
    return row;
}

void TProfGrid::paintSortArrow(QPainter& painter) const
{
    const QRect heading = m_places.shown(m_document.span(m_sortColumn, sortArrowRow()));
    if (heading.width() < 2 * SortArrowRoom)
        return;
    const QPointF middle(heading.right() - SortArrowRoom / 2.0 - 1, heading.center().y() + 0.5);
    const double tip = m_sortDescending ? 2.5 : -2.5;
    const QPointF arrow[] = {middle + QPointF(0, tip), middle + QPointF(-4, -tip), middle + QPointF(4, -tip)};
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(m_scheme.selectionFrame);
    painter.drawPolygon(arrow, 3);
    painter.restore();
}

void TProfGrid::paintSelection(QPainter& painter, const QRect& dirty) const
{
    const auto withoutLines = [this](const QRect& cells) {
        return m_places.rect(cells).adjusted(0, 0, -GridGeometry::Line, -GridGeometry::Line);
    };
    const QRect current = m_document.span(m_current.x(), m_current.y());
    const QRect frame = withoutLines(current);
    // The cell that typing goes to keeps its own colours.
    const QRect active = hasFocus() || m_editor ? m_places.shown(current) : QRect();
    const auto tint = [&](const QRect& cells, const QColor& colour) {
        painter.setClipRegion(QRegion(m_places.shown(cells) & dirty) - QRegion(active));
        painter.fillRect(withoutLines(cells), colour);
    };
    painter.save();
    const QPoint last(m_document.colCount() - 1, m_document.rowCount() - 1);
    const QPoint corner(m_document.fixedCols(), m_document.fixedRows());
    const QRect headings(QPoint(corner.x(), 0), QPoint(last.x(), corner.y() - 1));
    const QRect captions(QPoint(0, corner.y()), QPoint(corner.x() - 1, last.y()));
    GridSelection beside; // the headings and captions that belong to the selected cells
    for (const QRect& range : m_selection.ranges()) {
        tint(range, m_scheme.selection);
        beside.add(withWholeMerges(QRect(range.left(), headingRow(), range.width(), 1) & headings));
        beside.add(withWholeMerges(QRect(captions.right(), range.top(), 1, range.height()) & captions) &
                   captions); // not the whole line of a title
    }
    for (const QRect& range : m_selection.ranges())
        beside.remove(range);
    QColor paler = m_scheme.selection;
    paler.setAlphaF(paler.alphaF() / 2);
    for (const QRect& range : beside.ranges())
        tint(range, paler);

    if (m_editor) {
        painter.setClipRect(dirty);
        painter.fillRect(m_editor->geometry().adjusted(-2, -2, 2, 2), m_scheme.selectionFrame);
    } else if (hasFocus() && !frame.isEmpty()) {
        painter.setClipRect(m_places.shown(current) & dirty);
        const QRegion inside(frame.adjusted(2, 2, -2, -2));
        for (const QRect& side : QRegion(frame) - inside)
            painter.fillRect(side, m_scheme.selectionFrame);
    }
    painter.restore();
}
