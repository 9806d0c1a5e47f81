#include "export/save/workbook/old_report.h"

#include <QMap>
#include <QRegularExpression>
#include <QSet>

#include <algorithm>
#include <set>

namespace {

using Cells = QList<SheetCells::Used>;
constexpr int Headings = 2; // row below the title and the screen

// A row or column: where its first text stands, and what it is. Nothing for the first ones, which begin with
// the currency or the company.
using Line = std::pair<int, QString>;
using Lines = QMap<int, Line>;

// Periods and numbers are others each time, or none. "Nov 2026" has become a date.
QString withoutFigures(const SheetCells::Used& cell)
{
    static const QRegularExpression figure("^(([A-Za-z]{3,9}[ -]?)?[\\d.,/: -]+|N\\.?A|LP|PL)$"),
        digit("\\d");
    return cell.isFormula ? "=" : cell.text.trimmed().replace(figure, "0").replace(digit, "0");
}

bool isFigure(const SheetCells::Used& cell)
{
    return withoutFigures(cell) == "0";
}

Lines columnsIn(const Cells& cells)
{
    Lines columns{{0, {}}};
    for (const SheetCells::Used& cell : cells) {
        if (cell.place.y() >= Headings && !columns.contains(cell.place.x()))
            columns.insert(cell.place.x(), {cell.place.y(), withoutFigures(cell)});
    }
    return columns;
}

Lines rowsIn(const Cells& cells, int lastColumn)
{
    Lines rows{{Headings, {}}};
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
    const int emptyNow = now.lastKey() - first + 1 - int(now.size());
    return empty > emptyNow ? std::nullopt : std::optional(last);
}

// Formulas are the user's, and so are the texts beside them.
bool mayBeFigures(const Cells& cells, const QRect& line)
{
    const auto isThere = [&](const SheetCells::Used& cell) { return line.contains(cell.place); };
    return std::ranges::any_of(cells, isThere) &&
           std::ranges::none_of(cells, [&](const auto& cell) { return isThere(cell) && cell.isFormula; });
}

// Of a cell: its column, its row, and whether it holds a figure, a formula or a text.
using Kind = std::tuple<Line, Line, bool, bool>;

Kind kindOf(const SheetCells::Used& cell, const Lines& columns, const Lines& rows)
{
    return {columns[cell.place.x()], rows[cell.place.y()], isFigure(cell), cell.isFormula};
}

} // namespace

QRect oldReport(const Cells& sheet, const Cells& now)
{
    const Lines columns = columnsIn(sheet), columnsNow = columnsIn(now);
    const std::optional<int> right = lastOf(columns, columnsNow, 0);
    if (!right || *right > columnsNow.lastKey())
        return {};
    const Lines rows = rowsIn(sheet, *right), rowsNow = rowsIn(now, *right);
    const std::optional<int> bottom = lastOf(rows, rowsNow, Headings);
    if (!bottom)
        return {};
    const QRect report(QPoint(0, 0), QPoint(*right, *bottom));
    std::set<Kind> known;
    for (const SheetCells::Used& cell : now) {
        if (cell.place.y() >= Headings)
            known.insert(kindOf(cell, columnsNow, rowsNow));
    }
    const auto isUnclear = [&](const SheetCells::Used& cell) {
        if (!report.contains(cell.place)) // a part that the report has no more, or a table of the user's own
            return cell.place.y() > Headings && isFigure(cell);
        return cell.place.y() < Headings ? cell.place.x() > 0 : !known.contains(kindOf(cell, columns, rows));
    };
    const QRect beside(report.right() + 1, 0, 1, report.height() + 1);
    const QRect below(0, report.bottom() + 1, report.width() + 1, 1);
    return std::ranges::any_of(sheet, isUnclear) || mayBeFigures(sheet, beside) || mayBeFigures(sheet, below)
               ? QRect()
               : report;
}
