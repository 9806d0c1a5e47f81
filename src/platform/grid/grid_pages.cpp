#include "platform/grid/grid_print.h"

#include <QPaintDevice>

// How a grid is parted into pages.

int GridPrinter::widthOf(const GridDocument& grid, const QList<int>& cols)
{
    int width = 1;
    for (const int col : cols)
        width += grid.colWidth(col) + 1;
    return width;
}

int GridPrinter::heightOf(const GridDocument& grid, const QList<int>& rows)
{
    int height = 1;
    for (const int row : rows)
        height += grid.rowHeight(row) + 1;
    return height;
}

GridPrinter::GridPrinter(const GridDocument& grid, const QPaintDevice& device,
                         const GridPrintOptions& options)
    : m_grid(grid), m_options(options), m_unit(device.logicalDpiX() / ScreenDpi),
      m_page(device.width() / m_unit, device.height() / m_unit)
{
    m_body = frame(1, 1).body();
    const QRect all(0, 0, grid.colCount(), grid.rowCount());
    const QRect cells = options.cells.isEmpty() ? all : options.cells & all;
    split(cells, 1);
    if (hasFewLeftOver())
        squeeze(cells);
    keepHeadingsWhole();
    findPages();
}

// Makes everything a little smaller when that saves pages.
void GridPrinter::squeeze(const QRect& cells)
{
    constexpr double step = 0.01, most = 0.15;
    const double before = m_scale;
    const double least = std::max(m_options.smallestScale, before - most);
    const auto pages = [this] { return m_colPages.size() * m_rowPages.size(); };
    const qsizetype unsqueezed = pages();
    for (double scale = before - step; scale > least && pages() == unsqueezed; scale -= step)
        split(cells, scale);
    if (pages() >= unsqueezed)
        split(cells, before);
}

void GridPrinter::split(const QRect& cells, double largestScale)
{
    const int fixedCols =
        cells.right() >= m_grid.fixedCols() && m_options.repeatFixedCols ? m_grid.fixedCols() : 0;
    const int fixedRows =
        cells.bottom() >= m_grid.fixedRows() && m_options.repeatFixedRows ? m_grid.fixedRows() : 0;
    splitCols(shownCols(0, fixedCols - 1), shownCols(std::max(cells.left(), fixedCols), cells.right()),
              largestScale);
    m_room = int(m_body.height() / m_scale);
    splitRows(shownRows(0, fixedRows - 1), shownRows(std::max(cells.top(), fixedRows), cells.bottom()));
}

QList<int> GridPrinter::shownCols(int first, int last) const
{
    QList<int> cols;
    for (int col = first; col <= last; ++col) {
        if (m_grid.colWidth(col) > 0)
            cols.append(col);
    }
    return cols;
}

QList<int> GridPrinter::shownRows(int first, int last) const
{
    QList<int> rows;
    for (int row = first; row <= last; ++row) {
        if (m_grid.rowHeight(row) > 0)
            rows.append(row);
    }
    return rows;
}

void GridPrinter::splitCols(QList<int> fixed, const QList<int>& cols, double largestScale)
{
    QList<int> body = cols;
    if (widthOf(m_grid, fixed) > m_page.width() / 2) { // repeated they would leave no room for the rest
        body = fixed + body;
        fixed.clear();
    }
    m_scale = largestScale;
    // Without fixed columns, nothing would name the rows on further pages.
    constexpr double unnamed = 0.65;
    const double smallest =
        fixed.isEmpty() ? std::min(unnamed, m_options.smallestScale) : m_options.smallestScale;
    const double whole = m_page.width() / widthOf(m_grid, fixed + body);
    if (whole < largestScale && whole >= smallest)
        m_scale = whole;
    for (const int col : body)
        m_scale = std::min(m_scale, m_page.width() / widthOf(m_grid, fixed + QList<int>{col}));

    constexpr double rounding = 0.5;
    const double room = m_page.width() / m_scale + rounding;
    m_fixedCols = fixed;
    m_colPages = {fixed};
    for (const int col : body) {
        if (m_colPages.last().size() > fixed.size() &&
            widthOf(m_grid, m_colPages.last() + QList<int>{col}) > room)
            m_colPages.append(fixed);
        m_colPages.last().append(col);
    }
}

// A heading above several columns that would be cut goes to the next page, if there is room for all of them.
void GridPrinter::keepHeadingsWhole()
{
    const qsizetype fixed = m_fixedCols.size();
    for (qsizetype page = m_colPages.size() - 2; page >= 0; --page) {
        QList<int>&here = m_colPages[page], &next = m_colPages[page + 1];
        const int cut = next.value(fixed);
        int begin = 0;
        for (int row = 0; row < m_grid.fixedRows(); ++row) {
            if (const int left = m_grid.span(cut, row).left(); left < cut)
                begin = std::max(begin, left);
        }
        const qsizetype kept = std::lower_bound(here.begin() + fixed, here.end(), begin) - here.begin();
        const QList<int> together = m_fixedCols + here.mid(kept) + next.mid(fixed);
        const bool isHalfFull = 2 * (kept - fixed) >= here.size() - fixed;
        if (begin > 0 && isHalfFull && widthOf(m_grid, together) * m_scale <= m_page.width()) {
            next = together;
            here.resize(kept);
        }
    }
}

// How many pages each row and those after it take, when every page is filled.
std::vector<int> GridPrinter::pagesFrom(const QList<int>& rows, int room) const
{
    std::vector<int> pages(rows.size() + 1);
    qsizetype end = rows.size();
    int height = 0;
    for (qsizetype row = rows.size() - 1; row >= 0; --row) {
        height += m_grid.rowHeight(rows.at(row)) + 1;
        while (height > room && end > row + 1)
            height -= m_grid.rowHeight(rows.at(--end)) + 1;
        pages[row] = pages[end] + (height + room - 1) / room;
    }
    return pages;
}

void GridPrinter::splitRows(QList<int> fixed, const QList<int>& rows)
{
    QList<int> body = rows;
    if (heightOf(m_grid, fixed) > m_room / 2) {
        body = fixed + body;
        fixed.clear();
    }
    const int room = std::max(m_room - heightOf(m_grid, fixed), 1);
    m_fixedRows = fixed;
    m_rowPages = {};
    const std::vector<int> pages = pagesFrom(body, room);
    qsizetype begin = 0;
    while (begin < body.size()) {
        qsizetype end = begin;
        int height = 0;
        while (end < body.size() && height + m_grid.rowHeight(body.at(end)) + 1 <= room)
            height += m_grid.rowHeight(body.at(end++)) + 1;
        if (end == begin) { // higher than a page: goes on over the next ones
            const int whole = m_grid.rowHeight(body.at(begin)) + 1;
            for (int skipped = 0; skipped < whole; skipped += room)
                m_rowPages.append({{body.at(begin)}, skipped});
            ++begin;
            continue;
        }
        if (end < body.size()) {
            end = withoutHeadings(body, begin, end);
            // A page that would stay half empty isn't worth it.
            for (qsizetype block = end; block > begin + 1; --block) {
                if (2 * heightOf(m_grid, body.mid(begin, block - begin)) < room)
                    break;
                if (isBlockEnd(body.at(block - 1), body.at(block - 2)) && 1 + pages[block] <= pages[begin] &&
                    withoutHeadings(body, begin, block) == block) {
                    end = block;
                    break;
                }
            }
            qsizetype better = end;
            while (better > begin && (m_grid.isJoinedToRowAbove(body.at(better)) ||
                                      isHeading(body.at(better - 1), body.at(better))))
                --better;
            if (better > begin)
                end = better;
        }
        m_rowPages.append({body.mid(begin, end - begin), 0});
        begin = end;
    }
    if (m_rowPages.isEmpty())
        m_rowPages.append(RowPage());
}

// Whether the last page across or down holds so little that it should be spared.
bool GridPrinter::hasFewLeftOver() const
{
    constexpr double few = 0.3;
    const double across = widthOf(m_grid, m_colPages.last()) - widthOf(m_grid, m_fixedCols);
    const double down = heightOf(m_grid, m_rowPages.last().rows);
    return (m_colPages.size() > 1 && across * m_scale < few * m_page.width()) ||
           (m_rowPages.size() > 1 && down < few * m_room);
}

// Down first, then across. Where wide rows stand above narrow ones, some pages would have nothing but
// captions.
void GridPrinter::findPages()
{
    m_pages = {};
    for (qsizetype cols = 0; cols < m_colPages.size(); ++cols) {
        const QList<int> own = m_colPages.at(cols).mid(cols == 0 ? 0 : m_fixedCols.size());
        for (qsizetype rows = 0; rows < m_rowPages.size(); ++rows) {
            if (m_pages.isEmpty() || hasContents(own, m_rowPages.at(rows).rows))
                m_pages.append({cols, rows});
        }
    }
}

bool GridPrinter::hasContents(const QList<int>& cols, const QList<int>& rows) const
{
    return std::ranges::any_of(rows, [&](int row) {
        return std::ranges::any_of(cols, [&](int col) {
            const bool beginsHere = m_grid.span(col, row).left() >= cols.first();
            return beginsHere && (!m_grid.isEmpty(col, row) || !m_grid.picture(col, row).isNull() ||
                                  m_grid.check(col, row) != CellCheck::None);
        });
    });
}

// A row with one text above rows with more: the caption of what follows.
bool GridPrinter::isHeading(int row, int next) const
{
    return m_grid.isRowShown(row) && textCount(row) == 1 && (textCount(next) > 1 || !m_grid.isRowShown(next));
}

// Whether an empty row ends what stands above. Beside a chart it doesn't.
bool GridPrinter::isBlockEnd(int row, int above) const
{
    return textCount(row) == 0 && textCount(above) > 0 && !m_grid.isJoinedToRowAbove(row);
}

// Without bold rows at the end that have an empty one above them: they belong to what follows.
qsizetype GridPrinter::withoutHeadings(const QList<int>& rows, qsizetype begin, qsizetype end) const
{
    qsizetype last = end;
    bool isBelowBold = false;
    for (qsizetype i = end - 1; i >= begin; --i) {
        if (textCount(rows.at(i)) > 0) {
            if (!isBold(rows.at(i)))
                return last;
            isBelowBold = true;
        } else if (std::exchange(isBelowBold, false)) {
            last = i + 1;
        }
    }
    return end; // there is nothing else
}

bool GridPrinter::isBold(int row) const
{
    int col = 0;
    while (col < m_grid.colCount() && (!m_grid.isColShown(col) || m_grid.isEmpty(col, row)))
        ++col;
    return m_grid.style(col, row).bold;
}

int GridPrinter::textCount(int row) const
{
    int count = 0;
    for (int col = 0; col < m_grid.colCount() && count < 2; col = m_grid.span(col, row).right() + 1)
        count += m_grid.isColShown(col) && !m_grid.isEmpty(col, row);
    return count;
}
