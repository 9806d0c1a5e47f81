#include "platform/grid/prof_grid.h"

#include "platform/grid/cell_painter.h"
#include "platform/grid/cell_signs.h"
#include "platform/grid/grid_accessible.h"
#include "platform/grid/grid_fit.h"

#include <QLabel>
#include <QPainter>
#include <QScrollBar>

#include <algorithm>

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

void TProfGrid::setTakesFormulas(bool on)
{
    m_takesFormulas = on;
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

void TProfGrid::sort(int column, bool descending)
{
    QList<SortColumn> columns{{column, descending}};
    const QList<int> selected = m_selection.columns();
    if (selected.contains(column)) {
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
    sortByKeys(m_document, columns);
    showSorted(column, descending);
    verticalScrollBar()->setValue(0);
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
