#include "platform/grid/prof_grid.h"

#include "platform/grid/cell_painter.h"
#include "platform/grid/grid_accessible.h"

#include <QLabel>
#include <QPainter>
#include <QScrollBar>

#include <algorithm>

namespace {

constexpr int SortArrowRoom = 13;

} // namespace

TProfGrid::TProfGrid(QWidget* parent) : QAbstractScrollArea(parent), m_searchLabel(new QLabel(this))
{
    GridAccessible::install();
    setFocusPolicy(Qt::StrongFocus);
    setFrameShape(QFrame::NoFrame);
    viewport()->setMouseTracking(true);
    viewport()->setAttribute(Qt::WA_OpaquePaintEvent);
    m_refresh.setSingleShot(true);
    m_dragScroll.setInterval(30);
    m_searchEnd.setSingleShot(true);
    m_searchEnd.setInterval(1200);
    connect(&m_refresh, &QTimer::timeout, this, &TProfGrid::refresh);
    connect(&m_dragScroll, &QTimer::timeout, this,
            [this] { dragTo(viewport()->mapFromGlobal(QCursor::pos())); });
    m_searchLabel->setObjectName("searchLabel");
    m_searchLabel->setAutoFillBackground(true);
    m_searchLabel->setBackgroundRole(QPalette::ToolTipBase);
    m_searchLabel->setForegroundRole(QPalette::ToolTipText);
    m_searchLabel->setTextFormat(Qt::PlainText);
    m_searchLabel->setMargin(4);
    m_searchLabel->hide();
    connect(&m_searchEnd, &QTimer::timeout, this, [this] {
        m_searched.clear();
        m_searchLabel->hide();
    });
    setScheme({});
    m_document.setObserver([this](const GridChange& change) { documentChanged(change); });
}

TProfGrid::~TProfGrid()
{
    m_document.setObserver({});
    delete m_editor;
}

void TProfGrid::setDocument(const GridDocument& document)
{
    cancelEdit();
    m_document = document;
    m_sortColumn = -1; // these rows have an order of their own
}

void TProfGrid::setScheme(const GridScheme& scheme)
{
    m_scheme = scheme;
    m_painter = std::make_unique<CellPainter>(scheme.font, paintPalette());
    viewport()->update();
}

QPalette TProfGrid::paintPalette() const
{
    QPalette palette;
    palette.setColor(QPalette::Base, m_scheme.background);
    palette.setColor(QPalette::Text, m_scheme.text);
    palette.setColor(QPalette::Button, m_scheme.fixed);
    palette.setColor(QPalette::ButtonText, m_scheme.fixedText);
    palette.setColor(QPalette::Mid, m_scheme.mark);
    palette.setColor(QPalette::Highlight, m_scheme.selectionFrame);
    return palette;
}

void TProfGrid::setEditable(bool on)
{
    if (!on)
        cancelEdit();
    m_editable = on;
}

void TProfGrid::setTypingEdits(bool on)
{
    m_typingEdits = on;
}
void TProfGrid::setPasteAddsCells(bool on)
{
    m_pasteAddsCells = on;
}
void TProfGrid::setWholeRows(bool on)
{
    m_wholeRows = on;
}
void TProfGrid::setMultiSelect(bool on)
{
    m_multiSelect = on;
}
void TProfGrid::setColumnsMovable(bool on)
{
    m_columnsMovable = on;
}
void TProfGrid::setSizable(bool on)
{
    m_sizable = on;
}
void TProfGrid::setSortOnDoubleClick(bool on)
{
    m_sortOnDoubleClick = on;
}

void TProfGrid::setHideSelection(bool on)
{
    m_hideSelection = on;
    viewport()->update();
}

void TProfGrid::setRowsFitText(bool on)
{
    m_rowsFitText = on;
    if (on)
        fitRows();
}

void TProfGrid::documentChanged(const GridChange& change)
{
    if (change.layout) {
        m_layoutChanged = m_placesOutdated = true;
        m_selection.clip(m_document.colCount(), m_document.rowCount());
        if (!m_document.contains(m_current.x(), m_current.y()))
            m_current = m_end = {-1, -1};
    }
    m_changedCells |= change.cells;
    if (!m_refresh.isActive())
        m_refresh.start();
}

void TProfGrid::refresh()
{
    const QRect changed = std::exchange(m_changedCells, {});
    if (m_rowsFitText) {
        const QRect all(0, 0, m_document.colCount(), m_document.rowCount());
        const QRect rows = m_layoutChanged ? all : changed & all;
        ::fitRows(m_document, rows.top(), rows.bottom(), m_scheme.font);
    }
    m_refresh.stop();
    m_changedCells = {};
    if (!std::exchange(m_layoutChanged, false)) {
        viewport()->update(places().shown(changed));
        return;
    }
    if (m_editor && !m_document.contains(m_edited.x(), m_edited.y()))
        cancelEdit();
    updateScrollBars();
    placeEditor();
    viewport()->update();
}

const GridGeometry& TProfGrid::places() const
{
    if (m_placesOutdated) {
        m_places.layOut(m_document);
        m_merges = m_document.merges();
        m_rowsMoveAlone = std::all_of(m_merges.begin(), m_merges.end(), [this](const QRect& merge) {
            return merge.bottom() < m_places.frozenRows();
        });
        m_placesOutdated = false;
    }
    return m_places;
}

void TProfGrid::updateScrollBars()
{
    m_places.setView(viewport()->size());
    const QSize range = places().scrollRange();
    const QSize room = viewport()->size() - m_places.frozen();
    horizontalScrollBar()->setPageStep(std::max(1, room.width()));
    horizontalScrollBar()->setSingleStep(24);
    horizontalScrollBar()->setRange(0, range.width());
    verticalScrollBar()->setPageStep(std::max(1, room.height()));
    verticalScrollBar()->setSingleStep(m_document.defaultRowHeight() + GridGeometry::Line);
    verticalScrollBar()->setRange(0, range.height());
    m_places.setScroll({horizontalScrollBar()->value(), verticalScrollBar()->value()});
}

void TProfGrid::resizeEvent(QResizeEvent* event)
{
    QAbstractScrollArea::resizeEvent(event);
    updateScrollBars();
    if (m_awaited.x() >= 0) {
        horizontalScrollBar()->setValue(0);
        verticalScrollBar()->setValue(0);
        scrollToCell(m_awaited.x(), m_awaited.y());
    }
    placeEditor();
}

void TProfGrid::showEvent(QShowEvent* event)
{
    QAbstractScrollArea::showEvent(event);
    // The window around it takes its size a moment later.
    QTimer::singleShot(0, this, [this] { m_awaited = {-1, -1}; });
}

void TProfGrid::scrollContentsBy(int dx, int dy)
{
    m_places.setScroll({horizontalScrollBar()->value(), verticalScrollBar()->value()});
    placeEditor();
    const double scale = devicePixelRatioF();
    if (dx != 0 || m_placesOutdated || !m_rowsMoveAlone || m_editor || scale != std::floor(scale)) {
        viewport()->update();
        return;
    }
    const int top = places().frozen().height();
    viewport()->scroll(0, dy, QRect(0, top, viewport()->width(), viewport()->height() - top));
}

QPoint TProfGrid::firstShown(const QPoint& cell) const
{
    const QRect span = m_document.span(cell.x(), cell.y());
    if (span.isEmpty())
        return {-1, -1};
    QPoint first = span.topLeft();
    while (first.x() < span.right() && m_document.colWidth(first.x()) == 0)
        ++first.rx();
    while (first.y() < span.bottom() && m_document.rowHeight(first.y()) == 0)
        ++first.ry();
    return first;
}

int TProfGrid::nextColumn(int column, int step) const
{
    do
        column += step;
    while (column >= 0 && column < m_document.colCount() && !m_document.isColShown(column));
    return column < m_document.colCount() ? column : -1;
}

int TProfGrid::nextRow(int row, int step) const
{
    do
        row += step;
    while (row >= 0 && row < m_document.rowCount() && !m_document.isRowShown(row));
    return row < m_document.rowCount() ? row : -1;
}

QPoint TProfGrid::cellAt(const QPoint& position) const
{
    return firstShown(places().cellAt(position));
}

QRect TProfGrid::cellRect(int column, int row) const
{
    return places()
        .rect(m_document.span(column, row))
        .adjusted(0, 0, -GridGeometry::Line, -GridGeometry::Line);
}

void TProfGrid::scrollToCell(int column, int row)
{
    if (!m_document.contains(column, row))
        return;
    if (!isVisible())
        m_awaited = {column, row};
    if (m_layoutChanged)
        updateScrollBars();
    const QPoint scroll = places().scrollTo(m_document.span(column, row));
    horizontalScrollBar()->setValue(scroll.x());
    verticalScrollBar()->setValue(scroll.y());
}

void TProfGrid::fitColumn(int column)
{
    ::fitColumn(m_document, column, m_scheme.font);
}

void TProfGrid::fitRow(int row)
{
    ::fitRows(m_document, row, row, m_scheme.font);
}

void TProfGrid::fitRows()
{
    ::fitRows(m_document, 0, m_document.rowCount() - 1, m_scheme.font);
}

void TProfGrid::autoSize()
{
    autoSizeGrid(m_document, m_scheme.font);
}

void TProfGrid::setCompare(std::function<int(QPoint, QPoint)> compare)
{
    m_compare = std::move(compare);
}

void TProfGrid::sort(int column, bool descending)
{
    QList<SortColumn> columns{{column, descending}};
    const QList<int> selected = m_selection.columns();
    if (!m_compare && selected.contains(column)) {
        for (const int further : selected) {
            if (further != column && m_document.isColShown(further))
                columns << SortColumn{further, descending};
        }
    }
    sort(columns);
}

void TProfGrid::sort(const QList<SortColumn>& columns)
{
    const auto isMissing = [this](const SortColumn& key) {
        return key.column < 0 || key.column >= m_document.colCount();
    };
    if (columns.isEmpty() || std::any_of(columns.begin(), columns.end(), isMissing) || !takeEdit())
        return;
    const auto [column, descending] = columns.first();
    const QPointer<TProfGrid> alive(this);
    emit startSort(column, descending);
    if (!alive)
        return;
    if (m_compare) {
        // Each sort keeps the order of equals, so the first key goes last.
        for (auto key = columns.rbegin(); key != columns.rend(); ++key) {
            sortRows(
                m_document,
                [&](int a, int b) {
                    return m_compare({key->column, a}, {key->column, b});
                },
                key->descending);
        }
    } else {
        sortByKeys(m_document, columns);
    }
    showSorted(column, descending);
    verticalScrollBar()->setValue(0);
    emit sorted(column, descending);
}

void TProfGrid::showSorted(int column, bool descending)
{
    m_sortColumn = column;
    m_sortDescending = descending;
    const int row = sortArrowRow();
    if (m_document.isColShown(column) && row >= 0 && m_document.span(column, row).width() == 1) {
        const int width = m_document.colWidth(column);
        const int needed = m_painter->contentSize(m_document, column, row, width).width() + SortArrowRoom + 3;
        if (width < needed)
            m_document.setColWidth(column, needed);
    }
    viewport()->update();
}

void TProfGrid::setLinkTest(std::function<bool(int, int)> isLink)
{
    m_isLink = std::move(isLink);
}

// --- painting

void TProfGrid::paintEvent(QPaintEvent* event)
{
    QPainter painter(viewport());
    const QColor background = m_document.look().background;
    for (const QRect& dirty : event->region()) {
        painter.setClipRect(dirty);
        painter.fillRect(dirty, background.isValid() ? background : m_scheme.background);
        paintCells(painter, dirty);
        paintSortArrow(painter);
        if (!m_hideSelection || hasFocus() || m_editor)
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

void TProfGrid::focusInEvent(QFocusEvent* event)
{
    QAbstractScrollArea::focusInEvent(event);
    viewport()->update();
    GridAccessible::tellCurrentCell(this);
}

void TProfGrid::focusOutEvent(QFocusEvent* event)
{
    QAbstractScrollArea::focusOutEvent(event);
    viewport()->update();
}
