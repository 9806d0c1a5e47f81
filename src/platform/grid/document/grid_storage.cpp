#include "platform/grid/document/grid_storage.h"

#include "platform/grid/grid_formula.h"
#include "platform/text/format_number.h"

#include <algorithm>
#include <numeric>

namespace {

int afterInserting(int index, int at, int count)
{
    return index < at ? index : index + count;
}

int afterRemoving(int index, int at, int count)
{
    return index < at ? index : index < at + count ? -1 : index - count;
}

// first..last without at..at+count-1, numbered as after the removal; empty when first > last.
std::pair<int, int> remaining(int first, int last, int at, int count)
{
    const int newFirst = first < at ? first : first >= at + count ? first - count : at;
    const int newLast = last < at ? last : last >= at + count ? last - count : at - 1;
    return {newFirst, newLast};
}

int same(int index)
{
    return index;
}

// Where each line goes when order[i] comes to first + i.
std::vector<int> newPlaces(int first, const std::vector<int>& order)
{
    std::vector<int> places(order.size());
    for (size_t i = 0; i < order.size(); ++i)
        places[order[i] - first] = first + int(i);
    return places;
}

// The new first line of first..last, when its lines are still neighbours, else -1.
int newFirstLine(int first, int last, const LineMap& newPlace)
{
    int least = newPlace(first), most = least;
    for (int i = first + 1; i <= last; ++i) {
        least = std::min(least, newPlace(i));
        most = std::max(most, newPlace(i));
    }
    return most - least == last - first ? least : -1;
}

// Fifteen digits are what a double holds for sure: 0.1 + 0.2 is 0.3.
QString shortestText(double value)
{
    return formatNumber(QByteArray::number(value, 'e', 14).toDouble(), u"0.####################");
}

} // namespace

QString numberText(double value, const QString& pattern)
{
    return pattern.isEmpty() ? shortestText(value) : formatNumber(value, pattern);
}

GridCellExtra& GridCell::writeMore()
{
    if (!extra)
        extra = new GridCellExtra;
    return *extra;
}

const GridSpan* GridRow::spanAt(int col) const
{
    auto next = std::upper_bound(spans.begin(), spans.end(), col,
                                 [](int c, const GridSpan& span) { return c < span.first; });
    if (next == spans.begin() || (--next)->last < col)
        return nullptr;
    return &*next;
}

quint32 GridFormats::add(const CellFormat& format)
{
    const auto known = std::find(m_formats.begin(), m_formats.end(), format);
    if (known != m_formats.end())
        return quint32(known - m_formats.begin());
    m_formats.push_back(format);
    return quint32(m_formats.size() - 1);
}

quint32 GridFormats::changed(quint32 id, const CellFormat& change)
{
    for (const Step& step : m_recent) {
        if (step.from == id && step.change == change)
            return step.to;
    }
    CellFormat format = m_formats[id];
    apply(format, change);
    const quint32 to = add(format);
    constexpr size_t remembered = 16;
    if (m_recent.size() < remembered)
        m_recent.resize(m_recent.size() + 1);
    m_recent[m_next++ % m_recent.size()] = {id, to, change};
    m_next %= remembered;
    return to;
}

void GridFormats::apply(CellFormat& format, const CellFormat& change)
{
    const auto take = [](auto& field, const auto& value, bool isNone = false) {
        if (isNone)
            field.reset();
        else if (value)
            field = value;
    };
    take(format.fontName, change.fontName, change.fontName && change.fontName->isEmpty());
    take(format.fontSize, change.fontSize, change.fontSize && *change.fontSize <= 0);
    take(format.bold, change.bold);
    take(format.italic, change.italic);
    take(format.underline, change.underline);
    take(format.colour, change.colour, change.colour && !change.colour->isValid());
    take(format.background, change.background, change.background && !change.background->isValid());
    take(format.wrap, change.wrap);
    take(format.readOnly, change.readOnly);
    take(format.borderColour, change.borderColour, change.borderColour && !change.borderColour->isValid());
    take(format.borderWidth, change.borderWidth);
    if (change.align) {
        Qt::Alignment align = format.align.value_or(Qt::Alignment());
        for (const Qt::Alignment part : {Qt::AlignHorizontal_Mask, Qt::AlignVertical_Mask}) {
            if (*change.align & part)
                align = (align & ~part) | (*change.align & part);
        }
        format.align = align;
    }
}

void GridFormats::changeColours(const std::function<QColor(const QColor&)>& change)
{
    for (CellFormat& format : m_formats)
        changeColours(format, change);
    m_recent.clear();
    m_next = 0;
}

void GridFormats::changeColours(CellFormat& format, const std::function<QColor(const QColor&)>& change)
{
    for (std::optional<QColor>* colour : {&format.colour, &format.background, &format.borderColour}) {
        if (*colour)
            *colour = change(**colour);
    }
}

const GridCell* GridStorage::ownCell(int col, int row) const
{
    if (!contains(col, row))
        return nullptr;
    const GridRow* line = rows[row].constData();
    return line && col < int(line->cells.size()) ? &line->cells[col] : nullptr;
}

const GridCell* GridStorage::cell(int col, int row) const
{
    if (!contains(col, row))
        return nullptr;
    const GridRow* line = rows[row].constData();
    if (!line)
        return nullptr;
    if (!line->spans.empty()) {
        if (const GridSpan* span = line->spanAt(col))
            return ownCell(span->first, row - span->above);
    }
    return col < int(line->cells.size()) ? &line->cells[col] : nullptr;
}

GridRow& GridStorage::writeRow(int row)
{
    RowPointer& line = rows[row];
    if (!line)
        line = new GridRow;
    else
        line.detach();
    return *line;
}

GridCell& GridStorage::writeOwnCell(int col, int row)
{
    std::vector<GridCell>& cells = writeRow(row).cells;
    if (col >= int(cells.size())) {
        constexpr size_t smallRow = 32;
        if (cols.size() <= smallRow && cells.capacity() < cols.size())
            cells.reserve(cols.size());
        cells.resize(col + 1);
    }
    return cells[col];
}

GridCell& GridStorage::writeCell(int col, int row)
{
    if (const GridRow* line = rows[row].constData(); line && !line->spans.empty()) {
        if (const GridSpan* span = line->spanAt(col))
            return writeOwnCell(span->first, row - span->above);
    }
    return writeOwnCell(col, row);
}

quint16 GridStorage::patternId(const QString& pattern)
{
    for (qsizetype i = patterns.size() - 1; i >= 0; --i) {
        if (patterns.at(i) == pattern)
            return quint16(i);
    }
    patterns.append(pattern);
    return quint16(patterns.size() - 1);
}

void GridStorage::adopt(GridCell& cell, const GridStorage& from)
{
    hasFormulas = hasFormulas || cell.kind == GridCell::Formula;
    if (&from == this)
        return;
    cell.format = formats.add(from.formats.at(cell.format));
    cell.pattern = patternId(from.patterns.at(cell.pattern));
    if (cell.more() && cell.more()->base)
        cell.extra->base->pattern = patternId(from.patterns.at(cell.more()->base->pattern));
}

QRect GridStorage::span(int col, int row) const
{
    if (!contains(col, row))
        return {};
    if (rows[row]) {
        if (const GridSpan* span = rows[row]->spanAt(col))
            return {span->first, row - span->above, span->last - span->first + 1,
                    span->above + span->below + 1};
    }
    return {col, row, 1, 1};
}

void GridStorage::addSpan(const QRect& cells)
{
    if (cells.width() * cells.height() <= 1)
        return;
    for (int row = cells.top(); row <= cells.bottom(); ++row) {
        std::vector<GridSpan>& spans = writeRow(row).spans;
        const auto next = std::find_if(spans.begin(), spans.end(),
                                       [&](const GridSpan& span) { return span.first > cells.left(); });
        spans.insert(next, {cells.left(), cells.right(), row - cells.top(), cells.bottom() - row});
    }
}

void GridStorage::removeSpan(const QRect& cells)
{
    for (int row = cells.top(); row <= cells.bottom(); ++row)
        std::erase_if(writeRow(row).spans, [&](const GridSpan& span) { return span.first == cells.left(); });
}

QList<QRect> GridStorage::spans(int firstRow, int lastRow) const
{
    QList<QRect> found;
    for (int row = firstRow; row <= lastRow; ++row) {
        if (!rows[row])
            continue;
        for (const GridSpan& span : rows[row]->spans) {
            if (span.above == 0 || row == firstRow)
                found.append(this->span(span.first, row));
        }
    }
    return found;
}

void GridStorage::moveContent(int fromCol, int fromRow, int toCol, int toRow)
{
    if (!ownCell(fromCol, fromRow))
        return;
    GridCell content = std::exchange(writeOwnCell(fromCol, fromRow), GridCell());
    writeOwnCell(toCol, toRow) = std::move(content);
}

void GridStorage::moveNames(const LineMap& newCol, const LineMap& newRow, bool takesIn)
{
    if (!hasFormulas)
        return;
    for (int row = 0; row < rowCount(); ++row) {
        for (int col = 0; rows[row] && col < int(rows[row]->cells.size()); ++col) {
            const GridCell& old = rows[row]->cells[col];
            if (old.kind != GridCell::Formula)
                continue;
            const QString moved =
                (takesIn ? movedFormula : followingFormula)(old.text, names, newCol, newRow);
            if (moved != old.text)
                writeOwnCell(col, row).text = moved;
        }
    }
}

// What is inserted beside opened rows or totals may lie within a range that leaves these out: they are put
// aside meanwhile.
void GridStorage::nameInsertedRows(int at, int count)
{
    const auto data = [this](int row) {
        return row < rowCount() && rows[row] && rows[row]->data ? *rows[row]->data : RowData();
    };
    const auto isPutAside = [&](int row) { return data(row).level > data(at).level || data(row).isSummary; };
    int first = at, end = at;
    while (first > 0 && isPutAside(first - 1))
        --first;
    while (isPutAside(end))
        ++end;
    if (first == end)
        return moveNames(
            same, [=](int row) { return afterInserting(row, at, count); }, true);
    constexpr int aside = 1 << 28;
    const int missing = end - first;
    moveNames(same, [=](int row) { return row < first ? row : row < end ? row + aside : row - missing; });
    moveNames(
        same, [=](int row) { return afterInserting(row, first, count); }, true);
    moveNames(same, [=](int row) {
        if (row >= aside)
            return afterInserting(row - aside - count, at, count);
        return row < first ? row : row < first + count ? row - first + at : row + missing;
    });
}

void GridStorage::insertRows(int at, int count, bool areApart)
{
    if (areApart)
        moveNames(same, [=](int row) { return afterInserting(row, at, count); });
    else
        nameInsertedRows(at, count);
    putRows(at, count);
}

void GridStorage::insertApart(const QList<int>& places)
{
    moveNames(same,
              [&](int row) { return row + int(std::ranges::upper_bound(places, row) - places.begin()); });
    for (auto place = places.rbegin(); place != places.rend(); ++place)
        putRows(*place, 1);
}

void GridStorage::putRows(int at, int count)
{
    QList<QRect> grown; // merged cells that the new rows are put into
    if (at > 0 && at < rowCount()) {
        for (const QRect& span : spans(at, at)) {
            if (span.top() < at)
                grown.append(span);
        }
    }
    for (const QRect& span : grown)
        removeSpan(span);
    rows.insert(rows.begin() + at, count, RowPointer());
    for (const QRect& span : grown)
        addSpan(span.adjusted(0, 0, 0, count));
}

void GridStorage::removeRows(int at, int count)
{
    cutRows(at, count);
    moveNames(same, [=](int row) { return afterRemoving(row, at, count); });
}

void GridStorage::removeRows(const QList<int>& gone)
{
    for (auto row = gone.rbegin(); row != gone.rend(); ++row)
        cutRows(*row, 1);
    moveNames(same, [&](int row) {
        const auto next = std::ranges::lower_bound(gone, row);
        return next != gone.end() && *next == row ? -1 : row - int(next - gone.begin());
    });
}

void GridStorage::cutRows(int at, int count)
{
    const int after = at + count;
    QList<QRect> shrunk; // merged cells of which some rows stay
    for (const int edge : {at, after - 1}) {
        for (const QRect& span : spans(edge, edge)) {
            if ((span.top() < at || span.bottom() >= after) && !shrunk.contains(span))
                shrunk.append(span);
        }
    }
    for (const QRect& span : shrunk) {
        removeSpan(span);
        if (span.top() >= at)
            moveContent(span.left(), span.top(), span.left(), after);
    }
    rows.erase(rows.begin() + at, rows.begin() + after);
    for (QRect span : shrunk) {
        const auto [top, bottom] = remaining(span.top(), span.bottom(), at, count);
        span.setTop(top);
        span.setBottom(bottom);
        addSpan(span);
    }
}

void GridStorage::insertCols(int at, int count)
{
    cols.insert(cols.begin() + at, count, GridColumn());
    for (int row = 0; row < rowCount(); ++row) {
        const GridRow* old = rows[row].constData();
        const bool spansMove = old && !old->spans.empty() && old->spans.back().last >= at;
        const bool cellsMove = old && int(old->cells.size()) > at;
        if (!spansMove && !cellsMove)
            continue;
        GridRow& line = writeRow(row);
        if (cellsMove)
            line.cells.insert(line.cells.begin() + at, count, GridCell());
        for (GridSpan& span : line.spans) {
            span.first = afterInserting(span.first, at, count);
            span.last = afterInserting(span.last, at, count);
        }
    }
    moveNames([=](int col) { return afterInserting(col, at, count); }, same, true);
}

void GridStorage::removeCols(int at, int count)
{
    const int after = at + count;
    for (int row = 0; row < rowCount(); ++row) {
        const GridRow* old = rows[row].constData();
        const bool spansChange = old && !old->spans.empty() && old->spans.back().last >= at;
        const bool cellsChange = old && int(old->cells.size()) > at;
        if (!spansChange && !cellsChange)
            continue;
        GridRow& line = writeRow(row);
        for (GridSpan& span : line.spans) {
            if (span.above == 0 && span.first >= at && span.first < after && span.last >= after)
                moveContent(span.first, row, after, row);
            std::tie(span.first, span.last) = remaining(span.first, span.last, at, count);
        }
        std::erase_if(line.spans, [](const GridSpan& span) {
            return span.last < span.first || (span.last == span.first && span.above + span.below == 0);
        });
        const int end = int(line.cells.size());
        if (end > at)
            line.cells.erase(line.cells.begin() + at, line.cells.begin() + std::min(after, end));
    }
    cols.erase(cols.begin() + at, cols.begin() + after);
    moveNames([=](int col) { return afterRemoving(col, at, count); }, same);
}

void GridStorage::reorderRows(int first, const std::vector<int>& order)
{
    const int end = first + int(order.size());
    const std::vector<int> places = newPlaces(first, order);
    const LineMap newRow = [&](int row) { return row < first || row >= end ? row : places[row - first]; };

    QList<QRect> high = spans(first, end - 1); // merged cells of one row travel with their row
    high.removeIf([](const QRect& span) { return span.height() == 1; });
    QList<int> newTops;
    for (const QRect& span : high) {
        removeSpan(span);
        newTops.append(newFirstLine(span.top(), span.bottom(), newRow));
    }
    std::vector<RowPointer> moved(order.size());
    for (size_t i = 0; i < order.size(); ++i)
        moved[i] = rows[order[i]];
    std::move(moved.begin(), moved.end(), rows.begin() + first);
    for (qsizetype i = 0; i < high.size(); ++i) {
        if (newTops.at(i) < 0)
            continue;
        const QRect span = high.at(i);
        if (newRow(span.top()) != newTops.at(i))
            moveContent(span.left(), newRow(span.top()), span.left(), newTops.at(i));
        addSpan({span.left(), newTops.at(i), span.width(), span.height()});
    }
    moveNames(same, newRow);
}

void GridStorage::reorderCols(int first, const std::vector<int>& order)
{
    const int end = first + int(order.size());
    const std::vector<int> places = newPlaces(first, order);
    const LineMap newCol = [&](int col) { return col < first || col >= end ? col : places[col - first]; };

    QList<QRect> merged = spans(0, rowCount() - 1);
    merged.removeIf([&](const QRect& span) { return span.right() < first || span.left() >= end; });
    for (const QRect& span : merged)
        removeSpan(span);
    for (int row = 0; row < rowCount(); ++row) {
        if (!rows[row] || int(rows[row]->cells.size()) <= first)
            continue;
        std::vector<GridCell>& cells = writeRow(row).cells;
        if (int(cells.size()) < end)
            cells.resize(end);
        std::vector<GridCell> moved(order.size());
        for (size_t i = 0; i < order.size(); ++i)
            moved[i] = std::move(cells[order[i]]);
        std::move(moved.begin(), moved.end(), cells.begin() + first);
    }
    std::vector<GridColumn> moved(order.size());
    for (size_t i = 0; i < order.size(); ++i)
        moved[i] = std::move(cols[order[i]]);
    std::move(moved.begin(), moved.end(), cols.begin() + first);
    for (const QRect& span : merged) {
        const int left = newFirstLine(span.left(), span.right(), newCol);
        if (left < 0)
            continue;
        if (newCol(span.left()) != left)
            moveContent(newCol(span.left()), span.top(), left, span.top());
        addSpan({left, span.top(), span.width(), span.height()});
    }
    moveNames(newCol, same);
}
