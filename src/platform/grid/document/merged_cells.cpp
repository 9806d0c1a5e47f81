#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"

#include <algorithm>

namespace {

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

} // namespace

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
