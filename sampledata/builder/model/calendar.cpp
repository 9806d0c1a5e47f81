#include "model/calendar.h"

#include <set>

using namespace std::chrono;

Date date(int year, unsigned month, unsigned day)
{
    return sys_days(std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day));
}

Date lastDay(Period period)
{
    return sys_days(year(period / 100) / month(unsigned(period % 100)) / last);
}

Period periodOf(Date day)
{
    const year_month_day parts(day);
    return int(parts.year()) * 100 + int(unsigned(parts.month()));
}

Period addMonths(Period period, int months)
{
    const int count = period / 100 * 12 + period % 100 - 1 + months;
    return count / 12 * 100 + count % 12 + 1;
}

Date weekday(Date day)
{
    while (std::chrono::weekday(day) == Saturday || std::chrono::weekday(day) == Sunday)
        day += days(1);
    return day;
}

std::vector<Date> tradingDays(Date first, Date last)
{
    static const std::set<std::pair<unsigned, unsigned>> everyYear = {{1, 26}, {4, 14}, {5, 1},
                                                                      {8, 15}, {10, 2}, {12, 25}};
    std::vector<Date> days;
    for (Date day = first; day <= last; day += std::chrono::days(1)) {
        const year_month_day parts(day);
        const std::chrono::weekday of(day);
        if (of == Saturday || of == Sunday ||
            everyYear.contains({unsigned(parts.month()), unsigned(parts.day())}))
            continue;
        // The feasts that follow the moon fall on other days each year.
        const int year = int(parts.year());
        const Date holi = date(year, 3, 8) + std::chrono::days(year * 19 % 17);
        const Date diwali = date(year, 10, 22) + std::chrono::days(year * 11 % 21);
        if (day == holi || day == diwali || day == diwali + std::chrono::days(1))
            continue;
        days.push_back(day);
    }
    return days;
}
