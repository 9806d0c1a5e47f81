#include "export/save/workbook/old_report.h"

#include <QMap>
#include <QRegularExpression>
#include <QSet>

#include <algorithm>

namespace {

using Cells = QList<SheetCells::Used>;
constexpr int Headings = 2; // row below the title and the screen

// By row or column: where its first text stands, and what it is.
using Lines = QMap<int, std::pair<int, QString>>;

// Periods and numbers are others each time. "Nov 2026" has become a date.
QString withoutFigures(const SheetCells::Used& cell)
{
    static const QRegularExpression figure("^([A-Za-z]{3,9}[ -])?[\\d.,/-]+$"), digit("\\d");
    return cell.isFormula ? "=" : cell.text.trimmed().replace(figure, "0").replace(digit, "0");
}

Lines columnsIn(const Cells& cells)
{
    Lines columns;
    for (const SheetCells::Used& cell : cells) {
        if (cell.place.y() >= Headings && !columns.contains(cell.place.x()))
            columns.insert(cell.place.x(), {cell.place.y(), withoutFigures(cell)});
    }
    return columns;
}

Lines rowsIn(const Cells& cells, int lastColumn)
{
    Lines rows;
    for (const SheetCells::Used& cell : cells) {
        if (cell.place.y() >= Headings && cell.place.x() <= lastColumn && !rows.contains(cell.place.y()))
            rows.insert(cell.place.y(), {cell.place.x(), withoutFigures(cell)});
    }
    return rows;
}

// The last line that is in both; nothing when others stand before it, or more empty ones than now.
std::optional<int> lastOf(const Lines& lines, const Lines& now, int first)
{
    const auto all = now.values();
    const QSet<std::pair<int, QString>> known(all.begin(), all.end());
    int last = first;
    for (auto line = lines.begin(); line != lines.end(); ++line) {
        if (known.contains(*line))
            last = std::max(last, line.key());
    }
    int empty = 0;
    for (int line = first + 1; line <= last; ++line) {
        if (!lines.contains(line))
            ++empty;
        else if (!known.contains(lines[line]))
            return {};
    }
    const int emptyNow = now.isEmpty() ? 0 : now.lastKey() - first + 1 - int(now.size());
    return empty > emptyNow ? std::nullopt : std::optional(last);
}

// Formulas are the user's, and so are the texts beside them.
bool mayBeFigures(const Cells& cells, const QRect& line)
{
    const auto isThere = [&](const SheetCells::Used& cell) { return line.contains(cell.place); };
    return std::ranges::any_of(cells, isThere) &&
           std::ranges::none_of(cells, [&](const auto& cell) { return isThere(cell) && cell.isFormula; });
}

// A part that the report has no more, or a table of the user's own.
bool hasFigures(const Cells& cells, int lastColumn, int row)
{
    const QRect line(1, row, lastColumn, 1);
    return mayBeFigures(cells, line) && std::ranges::any_of(cells, [&](const SheetCells::Used& cell) {
               return line.contains(cell.place) && withoutFigures(cell) == "0";
           });
}

} // namespace

QRect oldReport(const Cells& sheet, const Cells& now)
{
    const Lines columns = columnsIn(sheet), columnsNow = columnsIn(now);
    const std::optional<int> right = lastOf(columns, columnsNow, 0);
    if (!right || columnsNow.isEmpty() || *right > columnsNow.lastKey())
        return {};
    const Lines rows = rowsIn(sheet, *right);
    const std::optional<int> bottom = lastOf(rows, rowsIn(now, *right), Headings);
    if (!bottom)
        return {};
    for (auto row = rows.upperBound(*bottom); row != rows.end(); ++row) {
        if (hasFigures(sheet, *right, row.key()))
            return {};
    }
    const QRect report(QPoint(0, 0), QPoint(*right, *bottom));
    const QRect besideTitle(QPoint(1, 0), QPoint(*right, Headings - 1));
    const QRect beside(report.right() + 1, 0, 1, report.height() + 1);
    const QRect below(0, report.bottom() + 1, report.width() + 1, 1);
    const bool hasFormulas = std::ranges::any_of(now, &SheetCells::Used::isFormula);
    const bool isMixed = std::ranges::any_of(sheet, [&](const SheetCells::Used& cell) {
        return besideTitle.contains(cell.place) ||
               (cell.isFormula && !hasFormulas && report.contains(cell.place));
    });
    return isMixed || mayBeFigures(sheet, beside) || mayBeFigures(sheet, below) ? QRect() : report;
}
