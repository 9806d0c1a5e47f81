#pragma once

#include <chrono>
#include <vector>

using Date = std::chrono::sys_days;

// Periods are named YYYYMM, the month in which they end.
using Period = int;

Date date(int year, unsigned month, unsigned day);
Date lastDay(Period period);
Period periodOf(Date day);
Period addMonths(Period period, int months);
Date weekday(Date day); // on weekends the Monday after

// The days on which the exchanges trade: no weekends, no holidays.
std::vector<Date> tradingDays(Date first, Date last);
