/*
 * Stores figures and formulas in cells and lets a cell show something else for a while without
 * losing its content. showNumber() and showText() put the real content aside in the cell's base,
 * showBase() brings it back, and setNumber() drops it. The plain readers go by what is shown,
 * while baseNumber(), baseText() and isFigure() look at the base first and fall back to the cell
 * itself.
 */
#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"
#include "platform/text/format_number.h"

namespace {

// The content of a cell that is about to show something else for a while.
GridCellExtra::Base baseOf(const GridCell& cell)
{
    // A base that is already there wins, so showing 7 and then 8 over a 5 still brings back the 5.
    if (cell.more() && cell.more()->base)
        return *cell.more()->base;
    return {cell.text, cell.number, cell.pattern, cell.kind};
}

} // namespace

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
    // A base left in place would still be what baseNumber() returns, and showBase() would put it
    // over the new value.
    if (cell.more() && cell.more()->base)
        cell.writeMore().base.reset();
    cellChanged(col, row);
}

// Parses the displayed text, so typed text and formula results can count as numbers too;
// baseNumber() returns the stored double of a number cell instead.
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
    // A base that is no number comes back as stored, so a formula gives its own text here and not
    // its result.
    return base.kind == GridCell::Number ? numberText(base.number, d->patterns.at(base.pattern)) : base.text;
}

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
    // Taking the base out also clears it, so a second call finds nothing to restore and returns
    // early.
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
    // This drops a base and stores the formula as text; the kind it sets is replaced below.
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
