/*
 * Finds the rows within a grid that name the columns of the rows below them, and splits the rows
 * into tables. One pass over the rows looks for a heading after each gap, remembers the one that
 * holds, and notes its index for each row of content. Index 0 is an empty list and means no
 * heading, so it must stay first in m_headings.
 */
#include "platform/grid/column_headings.h"

namespace {

constexpr qsizetype MostRows = 3; // of a heading; more of them are a list of bold texts

QList<int> columnsWithText(const GridDocument& grid, int row)
{
    QList<int> columns;
    // Steps from span to span, so a merged cell counts once, by its left column.
    for (int col = 0; col < grid.colCount(); col = grid.span(col, row).right() + 1) {
        if (grid.isColShown(col) && !grid.isEmpty(col, row))
            columns << col;
    }
    return columns;
}

// A year or a word, but not "NA".
bool isName(const QString& text)
{
    constexpr auto shortest = 3;
    return std::ranges::any_of(text, [](QChar sign) { return sign.isDigit(); }) ||
           std::ranges::count_if(text, [](QChar sign) { return sign.isLetter(); }) >= shortest;
}

// Keeps rows of bold totals from passing as headings: "12.50" is an amount if the grid takes it
// for a number.
bool isAmount(const GridDocument& grid, int col, int row)
{
    return grid.isFigure(col, row) || (grid.text(col, row).contains('.') && grid.isNumber(col, row));
}

// All but the first text, which may stand beside the names, are bold.
bool namesColumns(const GridDocument& grid, int row)
{
    int texts = 0;
    bool hasName = false;
    for (int col = 0; col < grid.colCount(); col = grid.span(col, row).right() + 1) {
        // The order matters: hidden and empty cells must not count as the first text. A row with a
        // single text never gets a name and so names no columns.
        if (!grid.isColShown(col) || grid.isEmpty(col, row) || ++texts == 1)
            continue;
        if (!grid.style(col, row).bold || isAmount(grid, col, row))
            return false;
        hasName = hasName || isName(grid.text(col, row));
    }
    return hasName && !grid.isJoinedToRowAbove(row);
}

bool repeatsFixed(const GridDocument& grid, int row)
{
    const int fixed = grid.fixedRows() - 1;
    const QList<int> named = columnsWithText(grid, row);
    // The first text is left out, as in namesColumns. Such a row brings no new names, so the
    // constructor does not take it as a heading.
    return fixed >= 0 && std::ranges::all_of(named.mid(1), [&](int col) {
               return grid.text(col, row) == grid.text(col, fixed);
           });
}

QList<int> rowsBelowFixed(const GridDocument& grid)
{
    QList<int> rows(std::max(grid.rowCount() - grid.fixedRows(), 0));
    std::iota(rows.begin(), rows.end(), grid.fixedRows());
    return rows;
}

} // namespace

ColumnHeadings::ColumnHeadings(const GridDocument& grid) : ColumnHeadings(grid, rowsBelowFixed(grid)) {}

ColumnHeadings::ColumnHeadings(const GridDocument& grid, const QList<int>& rows)
    : m_above(size_t(rows.size()))
{
    // The columns of the table that begins there.
    const auto columnsFrom = [&](qsizetype begin) {
        QList<int> columns;
        // Looks up to three rows ahead for one with two texts, so that a title or a lone caption
        // does not hide the columns below it.
        for (qsizetype i = begin; columns.size() < 2 && i < std::min(begin + MostRows, rows.size()); ++i)
            columns = columnsWithText(grid, rows.at(i));
        return columns;
    };
    // Whether they have these names, but for the captions in the first one. Titles of tables that stand side
    // by side name fewer.
    const auto areNamed = [&](const QList<int>& columns, const QList<int>& named) {
        return columns.size() > 1 &&
               std::ranges::all_of(columns.mid(1), [&](int col) { return named.contains(col); });
    };
    const auto goesOn = [&](qsizetype begin) {
        // Needs a heading that holds: m_headings.last() is then that one, and its last row has at
        // least two texts.
        const QList<int> columns = columnsFrom(begin),
                         named = columnsWithText(grid, m_headings.last().last());
        return areNamed(columns, named) && columns.size() >= named.size();
    };
    qsizetype holding = 0;
    bool isBelowGap = grid.fixedRows() == 0; // else those name the columns of what comes first
    for (qsizetype i = 0; i < rows.size(); ++i) {
        const QList<int> texts = columnsWithText(grid, rows.at(i));
        if (texts.isEmpty()) {
            isBelowGap = true;
            continue;
        }
        const bool isTitle = texts.size() == 1 && grid.style(texts.first(), rows.at(i)).bold;
        // A title counts as part of the heading, but the search for names starts below it.
        const qsizetype first = isTitle && isBelowGap ? i + 1 : i;
        qsizetype end = first;
        while (isBelowGap && end < rows.size() && namesColumns(grid, rows.at(end)))
            ++end;
        // With a title in row 5, names in row 6 and content from row 7, `first` is 6 and `end` 7.
        // The heading is then rows 5 and 6, and the content must fit the names in row 6.
        if (end > first && end - first <= MostRows && end < rows.size() &&
            !repeatsFixed(grid, rows.at(end - 1)) &&
            areNamed(columnsFrom(end), columnsWithText(grid, rows.at(end - 1)))) {
            m_headings << rows.mid(i, end - i);
            m_tables << Table{rows.at(i), int(end - i)};
            holding = m_headings.size() - 1;
            // The loop goes on with the first row of content. The heading rows keep 0 in m_above,
            // as do empty rows.
            i = end - 1;
        } else {
            if (isBelowGap && holding > 0 && !goesOn(i)) {
                holding = 0;
                m_tables << Table{rows.at(i)};
            } else if (isBelowGap && holding > 0) { // under a title of its own
                // A copy without the title is added, since the rows before the gap still point to
                // the heading with it. The row of names has more than one text and stays.
                m_headings << m_headings.last();
                m_headings.last().removeIf([&](int row) { return columnsWithText(grid, row).size() == 1; });
                holding = m_headings.size() - 1;
            }
            m_above[size_t(i)] = holding;
        }
        isBelowGap = false;
    }
}
