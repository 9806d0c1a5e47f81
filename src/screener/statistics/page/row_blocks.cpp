/*
 * Finds the rows that are summed up together and brings them next to each other. Both functions
 * put the old row numbers into a new order, cut that list into blocks and move the rows of the
 * grid at most once. The row numbers in a block are those after the move. What was looked up
 * before it, such as the companies in RowsByCompany, stays indexed by the old number less one, as
 * row 0 is the heading.
 */
#include "screener/statistics/page/row_blocks.h"

#include "platform/grid/grid_sort.h"

#include <numeric>

namespace {

// For each row below the heading which company it is of, counted in the order in which they come.
struct RowsByCompany
{
    // Codes A, B, A give 0, 1, 0.
    std::vector<int> companies;
    QStringList names;

    explicit RowsByCompany(const GridDocument& output)
    {
        QHash<QString, int> known;
        for (int row = 1; row < output.rowCount(); ++row) {
            const auto company = known.constFind(output.text(codeColumn, row));
            companies.push_back(company == known.cend() ? int(names.size()) : *company);
            if (company != known.cend())
                continue;
            known.insert(output.text(codeColumn, row), int(names.size()));
            names << output.text(nameColumn, row);
        }
    }
};

std::vector<int> allRows(const GridDocument& output)
{
    std::vector<int> rows(output.rowCount() - 1);
    std::iota(rows.begin(), rows.end(), 1);
    return rows;
}

void setOrder(GridDocument& output, const std::vector<int>& rows)
{
    if (!std::ranges::is_sorted(rows))
        output.reorderRows(1, rows);
}

template <class IsSame>
QList<RowBlock> blocksOf(const std::vector<int>& rows, IsSame isSame)
{
    // Compares neighbours only, so equal rows must already stand together. The order 1, 3, 2 with
    // 1 and 3 alike gives the blocks 1 to 2 and 3 to 3.
    QList<RowBlock> blocks;
    for (int i = 0; i < int(rows.size()); ++i) {
        if (i > 0 && isSame(rows[i - 1], rows[i]))
            blocks.last().last = i + 1;
        else
            blocks << RowBlock{i + 1, i + 1};
    }
    return blocks;
}

// How many months back from the newest day, each ending on the same day of its month.
int monthsBack(const QDate& newest, const QDate& day)
{
    const int months = (newest.year() - day.year()) * 12 + newest.month() - day.month();
    // From 20 May, 20 April is 1 month back but 21 April is 0. addMonths stops at the end of
    // shorter months: from 31 March it reaches the last day of February.
    return day > newest.addMonths(-months) ? months - 1 : months;
}

} // namespace

QList<RowBlock> gatherCompanies(GridDocument& output)
{
    const RowsByCompany known(output);
    const auto company = [&](int row) { return known.companies[row - 1]; };
    std::vector<int> rows = allRows(output);
    std::ranges::stable_sort(rows, {}, company);
    setOrder(output, rows);
    return blocksOf(rows, [&](int a, int b) { return company(a) == company(b); });
}

QList<RowBlock> gatherPeriods(GridDocument& output, int dateColumn, const StatisticsChoice& choice,
                              bool lastOnTop)
{
    const RowsByCompany known(output);
    std::vector<int> byName(known.names.size());
    std::iota(byName.begin(), byName.end(), 0);
    std::ranges::stable_sort(
        byName, [&](int a, int b) { return compareCellTexts(known.names[a], known.names[b]) < 0; });
    // The inverse of byName: for the names C, A, B that is 1, 2, 0, and places becomes 2, 0, 1.
    // Companies with equal names still have places of their own.
    std::vector<int> places(byName.size());
    for (int i = 0; i < int(byName.size()); ++i)
        places[byName[i]] = i;

    struct Day
    {
        int company; // its place among the names
        QDate date;
        int period = 0;
    };
    std::vector<Day> days;
    OutputDates dates;
    std::vector<QDate> newest(places.size());
    for (int row = 1; row < output.rowCount(); ++row) {
        const QDate date = dates.read(output.text(dateColumn, row));
        const int company = places[known.companies[row - 1]];
        newest[company] = std::max(newest[company], date);
        days.push_back({company, date});
    }
    for (Day& day : days) {
        const QDate& last = newest[day.company];
        // Rows without a date form a period of their own, -1, which the others can't reach as they
        // start from 0. In weeks, 0 to 6 days before the newest are period 0 and 7 days are period
        // 1.
        day.period = !day.date.isValid()                                  ? -1
                     : choice.periods == StatisticsChoice::Periods::Weeks ? int(day.date.daysTo(last)) / 7
                                                                          : monthsBack(last, day.date);
    }

    std::vector<int> rows = allRows(output);
    std::ranges::stable_sort(rows, [&](int a, int b) {
        const Day& first = days[(choice.oldestFirst ? a : b) - 1];
        const Day& second = days[(choice.oldestFirst ? b : a) - 1];
        return std::tie(first.company, first.date) < std::tie(second.company, second.date);
    });
    const QList<RowBlock> blocks = blocksOf(rows, [&](int a, int b) {
        return days[a - 1].company == days[b - 1].company && days[a - 1].period == days[b - 1].period;
    });
    // Rows 5, 6, 7 become 7, 5, 6, and the block keeps its bounds.
    for (const RowBlock& block : blocks) {
        if (lastOnTop)
            std::rotate(rows.begin() + block.first - 1, rows.begin() + block.last - 1,
                        rows.begin() + block.last);
    }
    setOrder(output, rows);
    return blocks;
}
