#include "platform/grid/grid_document.h"

#include "platform/grid/grid_formula.h"
#include "platform/grid/grid_storage.h"
#include "platform/text/format_number.h"

#include <algorithm>
#include <numeric>

namespace {

void overlay(CellStyle& style, const CellFormat& format)
{
    const auto take = [](auto& field, const auto& value) {
        if (value)
            field = *value;
    };
    take(style.fontName, format.fontName);
    take(style.fontSize, format.fontSize);
    take(style.bold, format.bold);
    take(style.italic, format.italic);
    take(style.underline, format.underline);
    take(style.colour, format.colour);
    take(style.background, format.background);
    take(style.wrap, format.wrap);
    take(style.readOnly, format.readOnly);
    take(style.borderColour, format.borderColour);
    take(style.borderWidth, format.borderWidth);
    if (format.align) {
        for (const Qt::Alignment part : {Qt::AlignHorizontal_Mask, Qt::AlignVertical_Mask}) {
            if (*format.align & part)
                style.align = (style.align & ~part) | (*format.align & part);
        }
    }
}

// The fields of `format` that `change` does not set; the alignment stays in any case.
CellFormat without(CellFormat format, const CellFormat& change)
{
    const auto drop = [](auto& field, const auto& value) {
        if (value)
            field.reset();
    };
    drop(format.fontName, change.fontName);
    drop(format.fontSize, change.fontSize);
    drop(format.bold, change.bold);
    drop(format.italic, change.italic);
    drop(format.underline, change.underline);
    drop(format.colour, change.colour);
    drop(format.background, change.background);
    drop(format.wrap, change.wrap);
    drop(format.readOnly, change.readOnly);
    drop(format.borderColour, change.borderColour);
    drop(format.borderWidth, change.borderWidth);
    return format;
}

// Fills what `format` leaves open.
void complete(CellFormat& format, const CellFormat& from)
{
    CellFormat all = from;
    GridFormats::apply(all, format);
    format = all;
}

// One text stays as it is, with its number or formula; several become their joined text. Marks, check boxes
// and pictures are those of the first member that has one.
GridCell joinedCell(const GridDocument& grid, const GridStorage& d, const QRect& area,
                    const QString& separator)
{
    GridCell joined;
    std::optional<GridCellExtra::Base> base;
    QStringList texts;
    for (int row = area.top(); row <= area.bottom(); ++row) {
        for (int col = area.left(); col <= area.right(); ++col) {
            const GridCell* member = d.ownCell(col, row);
            if (!member)
                continue;
            if (member->kind != GridCell::Empty) {
                if (texts.isEmpty()) {
                    joined.text = member->text;
                    joined.number = member->number;
                    joined.pattern = member->pattern;
                    joined.kind = member->kind;
                    if (member->more())
                        base = member->more()->base;
                }
                texts.append(grid.text(col, row));
            }
            if (joined.mark == CellMark::None)
                joined.mark = member->mark;
            if (!joined.check)
                joined.check = member->check;
            if (!joined.extra)
                joined.extra = member->extra;
        }
    }
    if (texts.size() > 1) {
        joined.text = texts.join(separator);
        joined.kind = GridCell::Text;
        base.reset();
    }
    if (base || joined.more())
        joined.writeMore().base = base;
    return joined;
}

// The text keeps its looks; what it leaves open, and the background, is that of the first cell.
CellFormat joinedFormat(const GridStorage& d, const QRect& area)
{
    const GridCell* first = d.ownCell(area.left(), area.top());
    const CellFormat ofFirst = first ? d.formats.at(first->format) : CellFormat();
    for (int row = area.top(); row <= area.bottom(); ++row) {
        for (int col = area.left(); col <= area.right(); ++col) {
            const GridCell* member = d.ownCell(col, row);
            if (!member || member->kind == GridCell::Empty)
                continue;
            if (member == first)
                return ofFirst;
            CellFormat format = d.formats.at(member->format);
            format.background.reset();
            complete(format, ofFirst);
            CellFormat column = d.cols[col].format;
            column.background.reset();
            if (col != area.left())
                complete(format, column);
            return format;
        }
    }
    return ofFirst;
}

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

std::vector<int> swapOrder(int a, int b)
{
    std::vector<int> order(std::abs(a - b) + 1);
    std::iota(order.begin(), order.end(), std::min(a, b));
    std::swap(order.front(), order.back());
    return order;
}

bool isPermutation(int first, const std::vector<int>& order)
{
    std::vector<bool> seen(order.size());
    for (const int index : order) {
        const size_t at = size_t(index - first);
        if (index < first || at >= order.size() || seen[at])
            return false;
        seen[at] = true;
    }
    return true;
}

} // namespace

GridDocument::GridDocument(int columns, int rows) : d(new GridStorage)
{
    setSize(columns, rows);
}

GridDocument::GridDocument(const GridDocument& other) : d(other.d) {}

GridDocument& GridDocument::operator=(const GridDocument& other)
{
    d = other.d;
    layoutChanged();
    return *this;
}

GridDocument::~GridDocument() = default;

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
    blank->gridFormat = std::as_const(d)->gridFormat;
    blank->look = std::as_const(d)->look;
    blank->defaultWidth = defaultColWidth();
    blank->defaultHeight = defaultRowHeight();
    d = blank;
    setSize(columns, rows);
    layoutChanged();
}

bool GridDocument::contains(int col, int row) const
{
    return d->contains(col, row);
}

int GridDocument::fixedCols() const
{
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
    if (at < 0 || at > rowCount() || count <= 0)
        return;
    if (at < fixedRows())
        d->fixedRows += count;
    d->insertRows(at, count);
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
    count = std::min({count, rowCount() - at, rowCount() - 1});
    if (count <= 0)
        return;
    if (at < fixedRows())
        d->fixedRows -= std::min(count, fixedRows() - at);
    d->removeRows(at, count);
    layoutChanged();
}

void GridDocument::removeCols(int at, int count)
{
    if (at < 0 || at >= colCount())
        return;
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
    if (cell.more() && cell.more()->base)
        cell.writeMore().base.reset();
    cellChanged(col, row);
}

void GridDocument::setRowTexts(int row, const QStringList& texts, int firstCol)
{
    const Batch batch(*this);
    for (int i = 0; i < int(texts.size()); ++i) {
        const int col = firstCol + i;
        if (!texts.at(i).isEmpty() || span(col, row).topLeft() == QPoint(col, row))
            setText(col, row, texts.at(i));
    }
}

bool GridDocument::isEmpty(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return !cell || cell->kind == GridCell::Empty ||
           (cell->kind != GridCell::Text && text(col, row).isEmpty());
}

int GridDocument::findRow(QStringView text, int col, int fromRow) const
{
    for (int row = std::max(fromRow, 0); row < rowCount(); ++row) {
        const QString found = this->text(col, row);
        if (QStringView(found).trimmed().compare(text.trimmed(), Qt::CaseInsensitive) == 0)
            return row;
    }
    return -1;
}

void GridDocument::setNumber(int col, int row, double value, const QString& pattern)
{
    if (!contains(col, row))
        return;
    const quint16 id = d->patternId(pattern);
    GridCell& cell = d->writeCell(col, row);
    cell.text.clear();
    cell.number = value;
    cell.pattern = id;
    cell.kind = GridCell::Number;
    if (cell.more() && cell.more()->base)
        cell.writeMore().base.reset();
    cellChanged(col, row);
}

std::optional<double> GridDocument::number(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->kind != GridCell::Empty ? cellNumber(text(col, row)) : std::nullopt;
}

bool GridDocument::isFigure(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    if (cell && cell->more() && cell->more()->base)
        return cell->more()->base->kind == GridCell::Number;
    return cell && cell->kind == GridCell::Number;
}

std::optional<QString> GridDocument::numberPattern(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    if (!cell || (cell->kind != GridCell::Number && cell->kind != GridCell::Formula))
        return {};
    return d->patterns.at(cell->pattern);
}

std::optional<double> GridDocument::baseNumber(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    if (cell && cell->more() && cell->more()->base) {
        const GridCellExtra::Base& base = *cell->more()->base;
        return base.kind == GridCell::Number ? base.number : cellNumber(base.text);
    }
    return cell && cell->kind == GridCell::Number ? cell->number : number(col, row);
}

QString GridDocument::baseText(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    if (!cell || !cell->more() || !cell->more()->base)
        return text(col, row);
    const GridCellExtra::Base& base = *cell->more()->base;
    return base.kind == GridCell::Number ? numberText(base.number, d->patterns.at(base.pattern)) : base.text;
}

namespace {

// The content of a cell that is about to show something else for a while.
GridCellExtra::Base baseOf(const GridCell& cell)
{
    if (cell.more() && cell.more()->base)
        return *cell.more()->base;
    return {cell.text, cell.number, cell.pattern, cell.kind};
}

} // namespace

void GridDocument::showNumber(int col, int row, double value, const QString& pattern)
{
    if (!contains(col, row))
        return;
    const quint16 id = d->patternId(pattern);
    GridCell& cell = d->writeCell(col, row);
    cell.writeMore().base = baseOf(cell);
    cell.text.clear();
    cell.number = value;
    cell.pattern = id;
    cell.kind = GridCell::Number;
    cellChanged(col, row);
}

void GridDocument::showText(int col, int row, const QString& text)
{
    if (!contains(col, row))
        return;
    GridCell& cell = d->writeCell(col, row);
    cell.writeMore().base = baseOf(cell);
    cell.text = text;
    cell.kind = GridCell::Text;
    cellChanged(col, row);
}

void GridDocument::showBase(int col, int row)
{
    const GridCell* shown = std::as_const(d)->cell(col, row);
    if (!shown || !shown->more() || !shown->more()->base)
        return;
    GridCell& cell = d->writeCell(col, row);
    const GridCellExtra::Base base = *std::exchange(cell.writeMore().base, std::nullopt);
    cell.text = base.text;
    cell.number = base.number;
    cell.pattern = base.pattern;
    cell.kind = base.kind;
    cellChanged(col, row);
}

void GridDocument::setFormula(int col, int row, const QString& formula, const QString& pattern)
{
    if (!contains(col, row))
        return;
    setText(col, row, formula);
    const quint16 id = d->patternId(pattern);
    GridCell& cell = d->writeCell(col, row);
    cell.pattern = id;
    cell.kind = formula.isEmpty() ? GridCell::Empty : GridCell::Formula;
    d->hasFormulas = true;
    changed({}); // cells anywhere may show its result
}

QString GridDocument::formula(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell && cell->kind == GridCell::Formula ? cell->text : QString();
}

FormulaNames GridDocument::formulaNames() const
{
    return d->names;
}

void GridDocument::setFormulaNames(const FormulaNames& names)
{
    d->names = names;
    changed({});
}

CellStyle GridDocument::style(int col, int row) const
{
    CellStyle style;
    overlay(style, d->gridFormat);
    if (!contains(col, row))
        return style;
    overlay(style, d->cols[span(col, row).left()].format);
    if (const GridCell* cell = d->cell(col, row); cell && cell->format)
        overlay(style, d->formats.at(cell->format));
    return style;
}

CellFormat GridDocument::format(int col, int row) const
{
    const GridCell* cell = d->cell(col, row);
    return cell ? d->formats.at(cell->format) : CellFormat();
}

CellFormat GridDocument::columnFormat(int col) const
{
    return col >= 0 && col < colCount() ? d->cols[col].format : CellFormat();
}

CellFormat GridDocument::gridFormat() const
{
    return d->gridFormat;
}

void GridDocument::setFormat(int col, int row, const CellFormat& format)
{
    if (!contains(col, row))
        return;
    GridCell& cell = d->writeCell(col, row);
    cell.format = d->formats.changed(cell.format, format);
    cellChanged(col, row);
}

void GridDocument::setFormat(const QRect& cells, const CellFormat& format)
{
    const Batch batch(*this);
    const QRect inside = cells & QRect(0, 0, colCount(), rowCount());
    for (int row = inside.top(); row <= inside.bottom(); ++row) {
        for (int col = inside.left(); col <= inside.right(); ++col)
            setFormat(col, row, format);
    }
}

void GridDocument::setColumnFormat(int col, const CellFormat& format)
{
    if (col < 0 || col >= colCount())
        return;
    GridFormats::apply(d->cols[col].format, format);
    std::vector<quint32> stripped; // by the old format
    for (int row = 0; row < rowCount(); ++row) {
        const GridCell* cell = std::as_const(d)->ownCell(col, row);
        if (!cell || !cell->format)
            continue;
        if (cell->format >= stripped.size())
            stripped.resize(cell->format + 1, UINT_MAX);
        quint32& id = stripped[cell->format];
        if (id == UINT_MAX)
            id = d->formats.add(without(d->formats.at(cell->format), format));
        if (id != cell->format)
            d->writeOwnCell(col, row).format = id;
    }
    changed({col, 0, 1, rowCount()});
}

void GridDocument::setRowFormat(int row, const CellFormat& format)
{
    setFormat({0, row, colCount(), 1}, format);
}

void GridDocument::setGridFormat(const CellFormat& format)
{
    GridFormats::apply(d->gridFormat, format);
    layoutChanged();
}

void GridDocument::clearFormat(int col, int row)
{
    if (!std::as_const(d)->cell(col, row))
        return;
    d->writeCell(col, row).format = 0;
    cellChanged(col, row);
}

void GridDocument::changeColours(const std::function<QColor(const QColor&)>& change)
{
    d->formats.changeColours(change);
    GridFormats::changeColours(d->gridFormat, change);
    for (GridColumn& column : d->cols)
        GridFormats::changeColours(column.format, change);
    changed({0, 0, colCount(), rowCount()});
}

GridLook GridDocument::look() const
{
    return d->look;
}

void GridDocument::setLook(const GridLook& look)
{
    d->look = look;
    changed({});
}

void GridDocument::merge(int firstCol, int firstRow, int lastCol, int lastRow, const QString& separator)
{
    merge(QRect(QPoint(std::min(firstCol, lastCol), std::min(firstRow, lastRow)),
                QPoint(std::max(firstCol, lastCol), std::max(firstRow, lastRow))),
          separator);
}

void GridDocument::merge(const QRect& cells, const QString& separator)
{
    QRect area = cells & QRect(0, 0, colCount(), rowCount());
    if (area.isEmpty())
        return;
    QList<QRect> inner;
    for (bool grown = true; grown;) {
        grown = false;
        inner = std::as_const(d)->spans(area.top(), area.bottom());
        inner.removeIf([&](const QRect& span) { return !span.intersects(area); });
        for (const QRect& span : inner) {
            grown = grown || !area.contains(span);
            area |= span;
        }
    }
    if (area.width() * area.height() == 1 || inner.contains(area))
        return;
    for (const QRect& span : inner)
        d->removeSpan(span);

    GridCell joined = joinedCell(*this, *std::as_const(d), area, separator);
    joined.format = d->formats.add(joinedFormat(*std::as_const(d), area));
    for (int row = area.top(); row <= area.bottom(); ++row) {
        for (int col = area.left(); col <= area.right(); ++col) {
            if (std::as_const(d)->ownCell(col, row))
                d->writeOwnCell(col, row) = GridCell();
        }
    }
    d->writeOwnCell(area.left(), area.top()) = std::move(joined);
    d->addSpan(area);
    layoutChanged();
}

void GridDocument::unmerge(int col, int row)
{
    if (!isMerged(col, row))
        return;
    d->removeSpan(span(col, row));
    layoutChanged();
}

void GridDocument::unmergeRow(int row)
{
    const Batch batch(*this);
    for (int col = 0; col < colCount(); ++col)
        unmerge(col, row);
}

QRect GridDocument::span(int col, int row) const
{
    return d->span(col, row);
}

bool GridDocument::isMerged(int col, int row) const
{
    return contains(col, row) && d->rows[row] && d->rows[row]->spanAt(col);
}

bool GridDocument::isJoinedToRowAbove(int row) const
{
    if (!contains(0, row) || !d->rows[row])
        return false;
    const std::vector<GridSpan>& spans = d->rows[row]->spans;
    return std::any_of(spans.begin(), spans.end(), [](const GridSpan& span) { return span.above > 0; });
}

QList<QRect> GridDocument::merges() const
{
    return d->spans(0, rowCount() - 1);
}

int GridDocument::colWidth(int col) const
{
    if (col < 0 || col >= colCount() || !d->cols[col].visible)
        return 0;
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

void GridDocument::resetRowHeight(int row)
{
    if (row < 0 || row >= rowCount() || !std::as_const(d)->rows[row])
        return;
    d->writeRow(row).height = -1;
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

void GridDocument::setDefaultColWidth(int width)
{
    d->defaultWidth = std::max(width, 0);
    for (GridColumn& column : d->cols) {
        if (column.width != 0)
            column.width = -1;
    }
    layoutChanged();
}

void GridDocument::setDefaultRowHeight(int height)
{
    d->defaultHeight = std::max(height, 0);
    layoutChanged();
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

RowData GridDocument::rowData(int row) const
{
    if (row < 0 || row >= rowCount() || !d->rows[row] || !d->rows[row]->data)
        return {};
    return *d->rows[row]->data;
}

void GridDocument::setRowData(int row, const RowData& data)
{
    if (row >= 0 && row < rowCount())
        d->writeRow(row).data = std::make_shared<const RowData>(data);
}

ColumnData GridDocument::colData(int col) const
{
    return col >= 0 && col < colCount() ? d->cols[col].data : ColumnData();
}

void GridDocument::setColData(int col, const ColumnData& data)
{
    if (col >= 0 && col < colCount())
        d->cols[col].data = data;
}

int GridDocument::rowLevel(int row) const
{
    return row >= 0 && row < rowCount() && d->rows[row] && d->rows[row]->data ? d->rows[row]->data->level : 0;
}

int GridDocument::parentRow(int row) const
{
    const int level = rowLevel(row);
    while (level > 0 && --row >= 0) {
        if (rowLevel(row) < level)
            return row;
    }
    return -1;
}

int GridDocument::lastChildRow(int row) const
{
    const int level = rowLevel(row);
    while (row + 1 < rowCount() && rowLevel(row + 1) > level)
        ++row;
    return row;
}

int GridDocument::openRow(int row, int count)
{
    if (row < 0 || row >= rowCount())
        return -1;
    const Batch batch(*this);
    insertRows(row + 1, count);
    RowData child;
    child.level = rowLevel(row) + 1;
    for (int i = 1; i <= count; ++i)
        setRowData(row + i, child);
    setOpen(row, true);
    return row + 1;
}

void GridDocument::closeRow(int row)
{
    if (row < 0 || row >= rowCount())
        return;
    const Batch batch(*this);
    removeRows(row + 1, lastChildRow(row) - row);
    setOpen(row, false);
}

void GridDocument::setOpen(int row, bool open)
{
    RowData data = rowData(row);
    data.open = open;
    setRowData(row, data);
    const CellMark before = open ? CellMark::Plus : CellMark::Minus;
    for (int col = 0; col < colCount(); ++col) {
        if (mark(col, row) == before)
            setMark(col, row, open ? CellMark::Minus : CellMark::Plus);
    }
}

void GridDocument::copyCell(const GridDocument& from, int fromCol, int fromRow, int toCol, int toRow)
{
    if (!contains(toCol, toRow))
        return;
    const GridCell* source = from.d->cell(fromCol, fromRow);
    GridCell copy = source ? *source : GridCell();
    d->adopt(copy, *from.d);
    d->writeCell(toCol, toRow) = copy;
    cellChanged(toCol, toRow);
}

void GridDocument::copyRow(const GridDocument& from, int fromRow, int toRow)
{
    if (toRow < 0 || toRow >= rowCount() || fromRow < 0 || fromRow >= from.rowCount())
        return;
    const GridRow* source = from.d->rows[fromRow].constData();
    GridRow copy = source ? *source : GridRow();
    copy.cells.resize(std::min(copy.cells.size(), size_t(colCount())));
    for (GridCell& cell : copy.cells)
        d->adopt(cell, *from.d);
    for (GridSpan& span : copy.spans)
        span.last = std::min(span.last, colCount() - 1);
    std::erase_if(copy.spans, [](const GridSpan& span) {
        return span.above + span.below > 0 || span.last <= span.first;
    });
    unmergeRow(toRow);
    d->rows[toRow] = new GridRow(copy);
    layoutChanged();
}

namespace {

// Calls cell(text) for each shown cell and endOfLine() after each shown row of the area.
template <typename Cell, typename EndOfLine>
void forShownCells(const GridDocument& grid, const QRect& area, Cell cell, EndOfLine endOfLine)
{
    std::vector<QPoint> given; // merged cells of several rows whose text has been given
    for (int row = area.top(); row <= area.bottom(); ++row) {
        if (!grid.isRowShown(row))
            continue;
        QPoint inRow(-1, -1); // the merged cells last met in this row
        for (int col = area.left(); col <= area.right(); ++col) {
            if (!grid.isColShown(col))
                continue;
            if (!grid.isMerged(col, row)) {
                cell(grid.text(col, row));
                continue;
            }
            const QRect span = grid.span(col, row);
            const bool again = inRow == span.topLeft() ||
                               std::find(given.begin(), given.end(), span.topLeft()) != given.end();
            inRow = span.topLeft();
            if (span.height() > 1 && !again)
                given.push_back(span.topLeft());
            cell(again ? QString() : grid.text(col, row));
        }
        endOfLine();
    }
}

} // namespace

QString GridDocument::dump() const
{
    QString all, line;
    bool first = true;
    forShownCells(
        *this, {0, 0, colCount(), rowCount()},
        [&](QString text) {
            text.replace(QStringLiteral("\r\n"), QStringLiteral("|"));
            text.replace(u'\n', u'|').replace(u'\r', u'|');
            if (!std::exchange(first, false))
                line += u'\t';
            line += text;
        },
        [&] {
            while (line.endsWith(u'\t'))
                line.chop(1);
            all += line + u'\n';
            line.clear();
            first = true;
        });
    return all;
}

QString GridDocument::copyText(const QRect& cells) const
{
    QStringList lines, texts;
    forShownCells(
        *this, cells & QRect(0, 0, colCount(), rowCount()),
        [&](QString text) {
            text.replace(QStringLiteral("\r\n"), QStringLiteral("\n")).replace(u'\r', u'\n');
            if (text.contains(u'\n') || text.contains(u'\t'))
                text = u'"' + text.replace(u'"', QStringLiteral("\"\"")) + u'"';
            texts.append(text);
        },
        [&] { lines.append(std::exchange(texts, {}).join(u'\t')); });
    return lines.join(QStringLiteral("\r\n"));
}

void GridDocument::setObserver(std::function<void(const GridChange&)> observer)
{
    m_observer = std::move(observer);
}

void GridDocument::changed(const QRect& cells, bool layout)
{
    if (!m_observer)
        return;
    const QRect area = cells.isEmpty() ? QRect(0, 0, colCount(), rowCount()) : cells;
    if (m_batches > 0) {
        m_pending.cells |= area;
        m_pending.layout |= layout;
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
    if (--m_document.m_batches > 0 || !std::exchange(m_document.m_isPending, false))
        return;
    const GridChange change = std::exchange(m_document.m_pending, {});
    if (m_document.m_observer)
        m_document.m_observer(change);
}
