/*
 * Holds the content of the grid's cells and tells an observer what has changed. Reads return a
 * default for a cell that does not exist, and writes outside the grid do nothing. Most setters end
 * in cellChanged() or layoutChanged(), and changed() either calls the observer at once or, while a
 * Batch is alive, collects the changes into one. Copies take over the storage but not the
 * observer.
 */
#include "platform/grid/grid_document.h"

#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_formula.h"
#include "platform/text/format_number.h"

#include <algorithm>

GridDocument::GridDocument(int columns, int rows) : d(new GridStorage)
{
    setSize(columns, rows);
}

GridDocument::GridDocument(const GridDocument& other) : d(other.d) {}

GridDocument& GridDocument::operator=(const GridDocument& other)
{
    // The observer stays that of this document, which is why it has to be told that everything may
    // be different.
    d = other.d;
    layoutChanged();
    return *this;
}

GridDocument::~GridDocument() = default;

QString GridDocument::text(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    if (!cell)
        return {};
    switch (cell->kind) {
    case GridCell::Text:
        return cell->text;
    case GridCell::Number:
        return numberText(cell->number, d->patterns.at(cell->pattern));
    case GridCell::Formula: {
        // A formula is worked out at each call, from the top left cell of a merged area. The
        // pattern applies only if there is one and the result reads as a number; otherwise the
        // result is shown unchanged.
        const QRect place = span(col, row);
        const QString result = formulaText(*this, place.left(), place.top());
        const QString& pattern = d->patterns.at(cell->pattern);
        const auto value = pattern.isEmpty() ? std::nullopt : cellNumber(result);
        return value ? formatNumber(*value, pattern) : result;
    }
    default:
        return {};
    }
}

void GridDocument::setText(int col, int row, const QString& text)
{
    if (!contains(col, row))
        return;
    GridCell& cell = d->writeCell(col, row);
    cell.text = text;
    cell.kind = text.isEmpty() ? GridCell::Empty : GridCell::Text;
    // Text set here is real content, so what was put aside by showNumber() or showText() no longer
    // counts.
    if (cell.more() && cell.more()->base)
        cell.writeMore().base.reset();
    cellChanged(col, row);
}

void GridDocument::setRowTexts(int row, const QStringList& texts, int firstCol)
{
    const Batch batch(*this);
    for (int i = 0; i < int(texts.size()); ++i) {
        const int col = firstCol + i;
        // An empty text is skipped for a cell covered by a merged area: with columns 1 to 3
        // merged, an empty text for column 2 is not written, while one for column 1 is.
        if (!texts.at(i).isEmpty() || span(col, row).topLeft() == QPoint(col, row))
            setText(col, row, texts.at(i));
    }
}

bool GridDocument::isEmpty(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    // Text cells count as filled without a look at their text; numbers and formulas are empty if
    // they display nothing.
    return !cell || cell->kind == GridCell::Empty ||
           (cell->kind != GridCell::Text && text(col, row).isEmpty());
}

// Compares whole texts, ignoring case and outer spaces, so an empty search text finds the first
// blank cell. Gives -1 if no row matches.
int GridDocument::findRow(QStringView text, int col, int fromRow) const
{
    for (int row = std::max(fromRow, 0); row < rowCount(); ++row) {
        const QString found = this->text(col, row);
        if (QStringView(found).trimmed().compare(text.trimmed(), Qt::CaseInsensitive) == 0)
            return row;
    }
    return -1;
}

CellMark GridDocument::mark(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell ? cell->mark : CellMark::None;
}

void GridDocument::setMark(int col, int row, CellMark mark)
{
    if (!contains(col, row))
        return;
    d->writeCell(col, row).mark = mark;
    cellChanged(col, row);
}

QImage GridDocument::picture(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->more() ? cell->more()->picture : QImage();
}

PicturePlace GridDocument::picturePlace(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->more() ? cell->more()->place : PicturePlace::Beside;
}

void GridDocument::setPicture(int col, int row, const QImage& picture, PicturePlace place)
{
    if (!contains(col, row))
        return;
    GridCellExtra& more = d->writeCell(col, row).writeMore();
    more.picture = picture;
    more.place = place;
    cellChanged(col, row);
}

CellCheck GridDocument::check(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell ? CellCheck(cell->check) : CellCheck::None;
}

void GridDocument::setCheck(int col, int row, CellCheck check)
{
    if (!contains(col, row))
        return;
    d->writeCell(col, row).check = quint8(check);
    cellChanged(col, row);
}

QString GridDocument::hint(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->more() ? cell->more()->hint : QString();
}

// The observer is not called for hints, nor for values in setValue().
void GridDocument::setHint(int col, int row, const QString& hint)
{
    if (contains(col, row))
        d->writeCell(col, row).writeMore().hint = hint;
}

QVariant GridDocument::value(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->more() ? cell->more()->value : QVariant();
}

void GridDocument::setValue(int col, int row, const QVariant& value)
{
    if (contains(col, row))
        d->writeCell(col, row).writeMore().value = value;
}

// Searches row by row. Cells without a value hold an invalid QVariant, so searching for one finds
// the first such cell.
QPoint GridDocument::findValue(const QVariant& value) const
{
    for (int row = 0; row < rowCount(); ++row) {
        for (int col = 0; col < colCount(); ++col) {
            if (this->value(col, row) == value)
                return {col, row};
        }
    }
    return {-1, -1};
}

void GridDocument::copyCell(const GridDocument& from, int fromCol, int fromRow, int toCol, int toRow)
{
    if (!contains(toCol, toRow))
        return;
    const GridCell* source = from.d->cell(fromCol, fromRow);
    // Copied by value before writeCell(), as source may point into this same document.
    GridCell copy = source ? *source : GridCell();
    // The pattern in a cell is an index into its own storage's list, so the cell cannot simply be
    // carried over to another document.
    d->adopt(copy, *from.d);
    d->writeCell(toCol, toRow) = copy;
    cellChanged(toCol, toRow);
}

void GridDocument::setObserver(std::function<void(const GridChange&)> observer)
{
    m_observer = std::move(observer);
}

void GridDocument::changed(const QRect& cells, bool layout)
{
    if (!m_observer)
        return;
    // An empty rectangle stands for the whole grid, as it is at the time of this call.
    const QRect area = cells.isEmpty() ? QRect(0, 0, colCount(), rowCount()) : cells;
    if (m_batches > 0) {
        m_pending.cells |= area;
        m_pending.layout |= layout;
        // The flag is kept apart because the collected area can itself be empty, as in a grid
        // without rows.
        m_isPending = true;
    } else {
        m_observer({area, layout});
    }
}

void GridDocument::cellChanged(int col, int row)
{
    if (m_observer) // formulas elsewhere may read the cell
        changed(d->hasFormulas ? QRect() : span(col, row));
}

GridDocument::Batch::Batch(GridDocument& document) : m_document(document)
{
    ++document.m_batches;
}

GridDocument::Batch::~Batch()
{
    // Only the outermost batch reports: in appendRow() the batch of setRowTexts() ends first,
    // takes the count from 2 to 1 and leaves the pending change alone.
    if (--m_document.m_batches > 0 || !std::exchange(m_document.m_isPending, false))
        return;
    // The pending change is cleared before the call, so a batch opened by the observer starts
    // afresh.
    const GridChange change = std::exchange(m_document.m_pending, {});
    if (m_document.m_observer)
        m_document.m_observer(change);
}
