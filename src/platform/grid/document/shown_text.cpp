/*
 * Turns the visible part of the grid into plain text, for dump() as a readable listing and for
 * copyText() as tab-separated lines. Both pass callbacks to forShownCells(), which walks the area
 * row by row, skips hidden rows and columns and gives the text of merged cells once.
 */
#include "platform/grid/document/grid_storage.h"
#include "platform/grid/grid_document.h"

#include <algorithm>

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
            // The first shown cell of a merged area gives its text and the others give an empty
            // one, which keeps the columns aligned. inRow is enough within a row; given is needed
            // for areas that go on in later rows.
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
            // A flag is needed because line may still be empty after an empty first cell, and the
            // tab must be added even then.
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
            // Line breaks within a cell become a single \n, so they differ from the \r\n between
            // rows.
            text.replace(QStringLiteral("\r\n"), QStringLiteral("\n")).replace(u'\r', u'\n');
            // Quotes are doubled only in a text that gets quoted itself: 5" stays as it is, while
            // "a" becomes """a""".
            if (text.contains(u'\n') || text.contains(u'\t') || text.startsWith(u'"'))
                text = u'"' + text.replace(u'"', QStringLiteral("\"\"")) + u'"';
            texts.append(text);
        },
        [&] { lines.append(std::exchange(texts, {}).join(u'\t')); });
    return lines.join(QStringLiteral("\r\n"));
}
