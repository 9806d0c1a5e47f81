/*
 * Gathers values by month in add() and sets a month's mean or sum, with its percentage changes, on
 * a row that the caller inserts.
 */
#include "rows/latest_figures.h"

void MonthlyFigures::add(Date day, double value)
{
    Month& month = months[periodOf(day)];
    month.sum += value;
    ++month.count;
    month.last = std::max(month.last, day);
}

void MonthlyFigures::writeMeans(Table& row, const Columns& columns, Period month) const
{
    write(row, columns, month, [](const Month& one) { return one.sum / one.count; });
}

void MonthlyFigures::writeSums(Table& row, const Columns& columns, Period month) const
{
    write(row, columns, month, [](const Month& one) { return one.sum; });
}

void MonthlyFigures::write(Table& row, const Columns& columns, Period month,
                           double (*figure)(const Month&)) const
{
    // at() throws for a month without values, so ask only for months that add() has met.
    const double now = figure(months.at(month));
    row.set(columns.value, now);
    constexpr std::array ages = {1, 3, 6, 12};
    for (std::size_t i = 0; i < ages.size(); ++i) {
        const auto before = months.find(addMonths(month, -ages[i]));
        // With 110 now and 100 before, the change is 10. An earlier figure of zero leaves its
        // column unset.
        if (before != months.end() && figure(before->second) != 0)
            row.set(columns.changes[i], (now / figure(before->second) - 1) * 100);
    }
}
