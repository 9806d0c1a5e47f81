#include "reports/tools/grid_work.h"

#include "platform/grid/grid_formula.h"
#include "platform/grid/prof_grid.h"
#include "reports/tools/grid_commands.h"
#include "reports/tools/grid_statistics.h"
#include "reports/tools/subtotals.h"

#include <QHash>

namespace {

const QString RowNumber = QStringLiteral("#"); // field of the column

// Typed by the user, or open for him to do so.
bool isOwn(const GridDocument& grid, int column, int row)
{
    return grid.format(column, row).readOnly == false;
}

// What tells the lines of a report apart, wherever they stand. Some are called alike.
struct LineName
{
    QString text; // empty: a line of the user's own
    int number = 0;
};

// Names rows from top to bottom: by what they say before their figures, and by the rows and the heading that
// they belong to.
class RowNames
{
public:
    LineName next(const GridDocument& grid, int row)
    {
        const RowData data = grid.rowData(row);
        if (data.tags.contains(InsertedByUser))
            return {};
        const int level = grid.rowLevel(row);
        m_parents.resize(std::min<qsizetype>(m_parents.size(), level));
        QStringList parts{m_parents.value(level - 1), data.key, data.field};
        if (!data.isSummary)
            parts << m_heading;
        bool hasFigures = false;
        for (int column = 0; column < grid.colCount() && !hasFigures; ++column) {
            if (isOwn(grid, column, row) || grid.colData(column).field == RowNumber)
                continue;
            const QString text = grid.text(column, row);
            const bool isPlaced = grid.style(column, row).align & Qt::AlignRight; // as figures are, or "UD"
            hasFigures = column > 0 && (text == "NA" || text == "-" || grid.isFigure(column, row) ||
                                        !grid.formula(column, row).isEmpty() ||
                                        (!data.isSummary && (isPlaced || grid.isNumber(column, row))));
            if (!hasFigures && !text.isEmpty())
                parts << text;
        }
        const LineName name{parts.join('\n'), m_times[parts.join('\n')]++};
        if (data.isSummary && !hasFigures)
            m_heading = name.text;
        while (m_parents.size() <= level)
            m_parents << name.text + '\n' + QString::number(name.number);
        return name;
    }

private:
    QStringList m_parents;
    QString m_heading;
    QHash<QString, int> m_times;
};

// Whether there is nothing but what the user has typed or pasted.
bool isAllOwn(const GridDocument& grid, const QRect& cells)
{
    bool isTyped = false;
    for (int row = cells.top(); row <= cells.bottom(); ++row) {
        for (int column = cells.left(); column <= cells.right(); ++column) {
            if (grid.isEmpty(column, row))
                continue;
            if (!isOwn(grid, column, row))
                return false;
            isTyped = true;
        }
    }
    return isTyped;
}

using LineNames = std::vector<LineName>;

LineNames rowNames(const GridDocument& grid)
{
    int end = grid.rowCount(); // of the report; pasting adds rows below it
    while (end > 0 && grid.rowData(end - 1) == RowData() &&
           isAllOwn(grid, QRect(0, end - 1, grid.colCount(), 1)))
        --end;
    RowNames names;
    LineNames all;
    for (int row = 0; row < end; ++row)
        all.push_back(names.next(grid, row));
    all.resize(std::size_t(grid.rowCount()));
    return all;
}

LineNames columnNames(const GridDocument& grid)
{
    int end = grid.colCount();
    while (end > 0 && grid.colData(end - 1) == ColumnData() &&
           isAllOwn(grid, QRect(end - 1, 0, 1, grid.rowCount())))
        --end;
    QHash<QString, int> times;
    LineNames all;
    for (int column = 0; column < end; ++column) {
        const ColumnData data = grid.colData(column);
        QStringList parts{data.key, data.field, QString::number(data.period)};
        for (int row = 0; row < grid.fixedRows() && column > 0; ++row) {
            if (!grid.rowData(row).isSummary)
                parts << grid.text(column, row);
        }
        const QString name = column == 0 ? QStringLiteral("captions") : parts.join('\n');
        const bool isOwnLine = data.tags.contains(InsertedByUser);
        all.push_back(isOwnLine ? LineName() : LineName{name, times[name]++});
    }
    all.resize(std::size_t(grid.colCount()));
    return all;
}

// Where each line stands now; -1: it is gone, or nobody can tell it from others. The user's own are inserted
// after the line that they followed.
std::vector<int> placesOf(const LineNames& before, const LineNames& now, bool isSorted,
                          const std::function<void(int at, int line)>& insert)
{
    QHash<QString, int> times;
    QHash<QString, QList<int>> lines;
    for (const LineName& name : before)
        ++times[name.text];
    for (std::size_t i = 0; i < now.size(); ++i)
        lines[now[i].text] << int(i);

    std::vector<int> places;
    for (const LineName& name : before) {
        const QList<int> found = lines.value(name.text);
        const bool isClear = !name.text.isEmpty() && found.size() == times.value(name.text) &&
                             (found.size() == 1 || !isSorted);
        places.push_back(isClear ? found.at(name.number) : -1);
    }
    for (std::size_t i = 0; i < before.size(); ++i) {
        if (!before[i].text.isEmpty())
            continue;
        int at = 0;
        for (std::size_t above = i; above > 0 && at == 0; --above)
            at = places[above - 1] + 1;
        for (int& place : places)
            place += place >= at;
        places[i] = at;
        insert(at, int(i));
    }
    return places;
}

void toggleRows(const GridDocument& grid, const GridDocument& before, const GridWork::Toggle& toggle)
{
    const auto key = [](const LineName& name) { return std::pair(name.text, name.number); };
    const LineNames names = rowNames(before);
    QHash<std::pair<QString, int>, bool> wasOpen;
    for (int row = 0; row < before.rowCount(); ++row)
        wasOpen.insert(key(names[std::size_t(row)]), before.rowData(row).open);

    RowNames now;
    for (int row = 0; row < grid.rowCount(); ++row) { // also those that come in between
        const bool isOpen = grid.rowData(row).open;
        if (wasOpen.value(key(now.next(grid, row)), isOpen) == isOpen)
            continue;
        int column = 0;
        while (column < grid.colCount() &&
               grid.mark(column, row) != (isOpen ? CellMark::Minus : CellMark::Plus))
            ++column;
        if (column < grid.colCount())
            toggle(column, row);
    }
}

} // namespace

GridWork::GridWork(const TProfGrid& grid, bool hasTyped)
    : m_before(grid.document()), m_hasTyped(hasTyped), m_sortColumn(grid.sortColumn()),
      m_isDescending(grid.isSortDescending())
{
}

bool GridWork::repeat(TProfGrid& shown, const Toggle& toggle) const
{
    GridDocument& grid = shown.document();
    const GridDocument::Batch batch(grid);
    if (toggle)
        toggleRows(grid, m_before, toggle);
    if (const int row = statisticsRow(m_before); row >= 0)
        addStatistics(grid, row, m_before.background(0, row));

    const std::vector<int> columns =
        placesOf(columnNames(m_before), columnNames(grid), false, [&](int at, int column) {
            grid.insertCols(at);
            grid.setColData(at, m_before.colData(column));
            grid.setColWidth(at, m_before.colWidth(column));
        });
    const std::vector<int> rows =
        placesOf(rowNames(m_before), rowNames(grid), m_sortColumn >= 0, [&](int at, int row) {
            grid.insertRows(at);
            grid.setRowData(at, m_before.rowData(row));
        });
    for (int column = 0; column < m_before.colCount(); ++column) {
        const int place = columns[std::size_t(column)];
        if (place >= 0 && m_before.colData(column).tags.contains(HiddenByUser))
            setColumnHidden(grid, place, true);
        for (int row = 0; row < m_before.rowCount(); ++row) {
            if (std::min(place, rows[std::size_t(row)]) >= 0)
                repeatCell(grid, {column, row}, columns, rows);
            else if (m_hasTyped && isOwn(m_before, column, row) && !m_before.isEmpty(column, row))
                return false;
        }
    }
    const int sorted = m_sortColumn < 0 ? -1 : columns[std::size_t(m_sortColumn)];
    if (sorted >= 0 && (shown.sortColumn() != sorted || shown.isSortDescending() != m_isDescending))
        shown.sort({SortColumn{sorted, m_isDescending}});
    repeatSubtotals(grid, m_before, columns);
    return true;
}

void GridWork::repeatCell(GridDocument& grid, const QPoint& cell, const std::vector<int>& columns,
                          const std::vector<int>& rows) const
{
    const int column = columns[std::size_t(cell.x())], row = rows[std::size_t(cell.y())];
    if (const CellCheck check = m_before.check(cell.x(), cell.y()); check != CellCheck::None) {
        if (grid.check(column, row) != CellCheck::None)
            grid.setCheck(column, row, check);
        return;
    }
    if (!m_hasTyped || !isOwn(m_before, cell.x(), cell.y()))
        return;
    grid.copyCell(m_before, cell.x(), cell.y(), column, row);
    const QString formula = m_before.formula(cell.x(), cell.y());
    if (formula.isEmpty())
        return;
    const auto moved = [](const std::vector<int>& places) {
        return [&places](int line) { return line < int(places.size()) ? places[std::size_t(line)] : -1; };
    };
    grid.setFormula(column, row, movedFormula(formula, m_before.formulaNames(), moved(columns), moved(rows)),
                    m_before.numberPattern(cell.x(), cell.y()).value_or(QString()));
}
