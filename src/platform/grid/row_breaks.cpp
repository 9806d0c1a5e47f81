#include "platform/grid/row_breaks.h"

#include "platform/grid/grid_print.h"

namespace {

constexpr double CostOfPage = 100, Torn = 1000, HeadingAlone = 500, TableCut = 10;
constexpr int Few = 3; // rows that may stand alone

} // namespace

RowBreaks::RowBreaks(const GridDocument& grid, const QList<int>& rows)
    : m_grid(grid), m_rows(rows), m_headings(grid, rows)
{
    for (const int row : rows) {
        m_heights.push_back(grid.rowHeight(row) + 1);
        bool isEmpty = true;
        for (int col = 0; isEmpty && col < grid.colCount(); ++col) {
            isEmpty = grid.colWidth(col) == 0 ||
                      (grid.isEmpty(col, row) && grid.picture(col, row).isNull() &&
                       grid.span(col, row).height() == 1 && grid.check(col, row) == CellCheck::None);
        }
        m_isEmpty.push_back(isEmpty);
    }
    for (qsizetype at = 0; at < rows.size(); ++at)
        m_cuts.push_back(at == 0 ? 0 : costOfCut(at));
}

double RowBreaks::costOfCut(qsizetype at) const
{
    if (m_grid.isJoinedToRowAbove(m_rows.at(at)))
        return Torn;
    if (isHeading(at - 1) || belongsBelow(at))
        return HeadingAlone;
    if (textCount(m_rows.at(at - 1)) == 0 || m_isEmpty[size_t(at)])
        return 0;
    return isLonely(at) ? TableCut + Lonely : TableCut;
}

// Tables may stand side by side: each begins with the captions in its first column.
bool RowBreaks::isLonely(qsizetype at) const
{
    const auto has = [this](int col, qsizetype index) {
        return index >= 0 && index < m_rows.size() && !m_grid.isEmpty(col, m_rows.at(index));
    };
    const auto length = [&](int col, qsizetype from, int step) {
        int rows = 0;
        while (rows < Few && has(col, from + rows * step))
            ++rows;
        return rows;
    };
    int before = -1; // the column shown last
    for (int col = 0; col < m_grid.colCount(); ++col) {
        if (m_grid.colWidth(col) == 0)
            continue;
        const bool isFirst = before < 0 || (!has(before, at) && !has(before, at - 1));
        before = col;
        if (isFirst && has(col, at) && has(col, at - 1) &&
            std::min(length(col, at, 1), length(col, at - 1, -1)) < Few)
            return true;
    }
    return false;
}

// Bold rows at the end of a page that have an empty one above them.
bool RowBreaks::belongsBelow(qsizetype end) const
{
    constexpr qsizetype furthest = 12;
    bool isBelowBold = false, isFound = false;
    for (qsizetype i = end - 1; i >= std::max<qsizetype>(end - furthest, 0); --i) {
        if (textCount(m_rows.at(i)) > 0) {
            if (!isBold(m_rows.at(i)))
                return isFound;
            isBelowBold = true;
        } else if (std::exchange(isBelowBold, false)) {
            isFound = true;
        }
    }
    return false; // there is nothing else
}

// A row with one text above rows with more, or above a picture: the caption of what follows.
bool RowBreaks::isHeading(qsizetype index) const
{
    const int row = m_rows.at(index), next = m_rows.at(index + 1);
    return m_grid.isRowShown(row) && textCount(row) == 1 &&
           (textCount(next) > 1 || hasPicture(next) || !m_grid.isRowShown(next));
}

bool RowBreaks::hasPicture(int row) const
{
    int col = 0;
    while (col < m_grid.colCount() && m_grid.picture(col, row).isNull())
        ++col;
    return col < m_grid.colCount();
}

int RowBreaks::textCount(int row) const
{
    int count = 0;
    for (int col = 0; col < m_grid.colCount() && count < 2; col = m_grid.span(col, row).right() + 1)
        count += m_grid.isColShown(col) && !m_grid.isEmpty(col, row);
    return count;
}

bool RowBreaks::isBold(int row) const
{
    int col = 0;
    while (col < m_grid.colCount() && (!m_grid.isColShown(col) || m_grid.isEmpty(col, row)))
        ++col;
    return m_grid.style(col, row).bold;
}

// The cheapest way from each row to the end, from the last row up.
RowBreaks::Pages RowBreaks::parted(int room) const
{
    const qsizetype count = m_rows.size();
    struct Way
    {
        double cost = 0;
        qsizetype begin = 0, end = 0; // the rows of the first page
    };
    std::vector<Way> ways(size_t(count + 1));
    const auto headingsOf = [&](qsizetype row) {
        const QList<int>& headings = m_headings.above(row);
        return 2 * GridPrinter::heightOf(m_grid, headings) < room ? headings : QList<int>();
    };
    for (qsizetype from = count - 1; from >= 0; --from) {
        Way& way = ways[size_t(from)];
        if (from > 0 && m_isEmpty[size_t(from)]) { // no page begins with a gap
            way = ways[size_t(from + 1)];
            continue;
        }
        const QList<int> headings = from > 0 ? headingsOf(from) : QList<int>();
        const int free = headings.isEmpty() ? room : room - GridPrinter::heightOf(m_grid, headings);
        way = {ways[size_t(from + 1)].cost + CostOfPage * ((m_heights[size_t(from)] + room - 1) / room), from,
               from + 1}; // perhaps higher than a page
        int height = 0;
        for (qsizetype end = from + 1; end <= count; ++end) {
            height += m_heights[size_t(end - 1)];
            if (height > free)
                break;
            constexpr double emptiness = 20, halfEmpty = 25, nearlyEmpty = 0.85;
            const double left = double(free - height) / free;
            double cost = ways[size_t(end)].cost;
            if (ways[size_t(end)].end == 0) { // at most a gap follows
                cost += from > 0 && left > nearlyEmpty ? emptiness : 0;
            } else {
                cost += CostOfPage + m_cuts[size_t(end)] + emptiness * left + (left > 0.5 ? halfEmpty : 0);
            }
            if (end == from + 1 || cost <= way.cost)
                way = {cost, from, end};
        }
    }

    Pages parted;
    parted.cost = count > 0 ? ways.front().cost : 0;
    for (qsizetype from = 0; from < count;) {
        const Way& way = ways[size_t(from)];
        if (way.end == 0) // nothing but a gap is left
            break;
        const int whole = m_heights[size_t(way.begin)];
        if (way.end == way.begin + 1 && whole > room) {
            for (int skipped = 0; skipped < whole; skipped += room)
                parted.pages << Page{{}, {m_rows.at(way.begin)}, skipped};
        } else {
            parted.pages << Page{way.begin > 0 ? headingsOf(way.begin) : QList<int>(),
                                 m_rows.mid(way.begin, way.end - way.begin)};
        }
        from = way.end;
    }
    return parted;
}
