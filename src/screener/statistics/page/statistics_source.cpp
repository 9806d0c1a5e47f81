/*
 * Prepares an output for statistics and answers questions about its columns. statisticsSource
 * takes out earlier subtotals and statistics and puts code and name into fixed columns, which the
 * other functions count on when they read codes or start at firstField.
 */
#include "screener/statistics/page/statistics_source.h"

#include "platform/text/date_format.h"
#include "reports/tools/grid_statistics.h"
#include "reports/tools/subtotals.h"

namespace {

std::optional<QDate> dateIn(const GridDocument& grid, int column, int row)
{
    return parseDate(grid.text(column, row), u"dd/MM/yyyy");
}

StatisticsField::Kind kindOf(const GridDocument& grid, int column)
{
    using enum StatisticsField::Kind;
    // One cell that is neither missing nor a number settles it: 12, NA, 7.5 make a Number column,
    // 12 and then 05/03/2024 a Date column. With nothing but missing cells it is Text.
    bool hasNumber = false;
    for (int row = 1; row < grid.rowCount(); ++row) {
        if (isMissing(grid.text(column, row)))
            continue;
        if (!grid.isNumber(column, row))
            return dateIn(grid, column, row) ? Date : Text;
        hasNumber = true;
    }
    return hasNumber ? Number : Text;
}

// Edited statements may leave it out, and users delete it.
void place(GridDocument& grid, const QString& field, const QString& heading, int at)
{
    int column = 1;
    while (column < grid.colCount() && grid.colData(column).field != field)
        ++column;
    if (column < grid.colCount()) {
        grid.moveCol(column, at);
    } else if (grid.text(at, 0).compare(heading, Qt::CaseInsensitive) != 0) { // of an older document
        grid.insertCols(at);
        grid.setText(at, 0, heading);
        grid.setColData(at, {.field = field});
    }
}

} // namespace

ScreenerSheet statisticsSource(ScreenerSheet output)
{
    GridDocument& grid = output.grid;
    removeSubtotals(grid);
    removeStatistics(grid);
    place(grid, "1", "Co_Code", codeColumn);
    place(grid, "2", "Co_Name", nameColumn);
    // From the bottom up, as removing a row shifts those below it.
    for (int row = grid.rowCount() - 1; row > 0; --row) {
        if (grid.isEmpty(codeColumn, row)) // the user's own
            grid.removeRows(row);
    }
    return output;
}

QList<StatisticsField> statisticsFields(const GridDocument& source)
{
    QList<StatisticsField> fields;
    for (int column = firstField; column < source.colCount(); ++column) {
        // A heading "Price [HK$]" in column 4 becomes "[Price]->Col5", as the columns are counted
        // from 1 there.
        const QString caption = source.text(column, 0).section('[', 0, 0).trimmed();
        fields << StatisticsField{"[" + caption + "]->Col" + QString::number(column + 1), column,
                                  kindOf(source, column), source.colData(column).field + " " + caption};
    }
    return fields;
}

bool hasPeriods(const ScreenerSheet& source)
{
    constexpr int fewest = 4; // days of a company
    if (dateColumn(source.grid) < 0 ||
        std::ranges::none_of(source.screen.columns, [](const ScreenerColumn& column) {
            return column.display && column.header.contains("DAILY PRICE", Qt::CaseInsensitive);
        }))
        return false;
    QHash<QString, int> days;
    for (int row = 1; row < source.grid.rowCount(); ++row) {
        // Rows are counted, whatever their dates; the fourth row of one company is enough and ends
        // the search.
        if (++days[source.grid.text(codeColumn, row)] == fewest)
            return true;
    }
    return false;
}

int dateColumn(const GridDocument& grid)
{
    // Looks at the first row below the heading only, so a column whose date is missing there isn't
    // found.
    for (int column = firstField; column < grid.colCount(); ++column) {
        if (dateIn(grid, column, 1))
            return column;
    }
    return -1;
}

bool isMissing(const QString& text)
{
    return text.isEmpty() || text == Missing || text == "NA";
}

QDate OutputDates::read(const QString& text)
{
    const auto known = m_known.constFind(text);
    // An unreadable text is kept too, as an invalid date, so it is parsed just once like the
    // others.
    return known != m_known.cend() ? *known
                                   : *m_known.insert(text, parseDate(text, u"dd/MM/yyyy").value_or(QDate()));
}
