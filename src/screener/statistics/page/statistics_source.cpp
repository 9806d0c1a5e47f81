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

int columnOf(const GridDocument& grid, const QString& field, int otherwise)
{
    for (int column = 1; column < grid.colCount(); ++column) {
        if (grid.colData(column).field == field)
            return column;
    }
    return otherwise;
}

} // namespace

ScreenerSheet statisticsSource(ScreenerSheet output)
{
    GridDocument& grid = output.grid;
    removeSubtotals(grid);
    removeStatistics(grid);
    grid.moveCol(columnOf(grid, "1", codeColumn), codeColumn);
    grid.moveCol(columnOf(grid, "2", nameColumn), nameColumn);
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
        const QString caption = source.text(column, 0).section('[', 0, 0).trimmed();
        fields << StatisticsField{"[" + caption + "]->Col" + QString::number(column + 1), column,
                                  kindOf(source, column)};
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
        if (++days[source.grid.text(codeColumn, row)] == fewest)
            return true;
    }
    return false;
}

int dateColumn(const GridDocument& grid)
{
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
    return known != m_known.cend() ? *known
                                   : *m_known.insert(text, parseDate(text, u"dd/MM/yyyy").value_or(QDate()));
}
