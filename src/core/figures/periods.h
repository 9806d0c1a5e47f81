#pragma once

#include <QString>

// Periods end with a month and are written YYYYMM; YYYY means March of that year.

// How often the time between two periods fits into a year, in two decimals; 0 for the same period. February
// has 28 days.
double PeriodFactor(int period, int otherPeriod);
// The time between them in years.
double yearsBetween(int period, int otherPeriod);

int monthsBetween(int earlier, int later);

// "3rd Qtr", "2nd Half", "Full Year"; empty for other numbers.
QString PeriodCaption(int number, const QString& period);

// Segments by product 1, by place 2, mixed 3; 0: no name of a segment screen.
int SegmentKind(const QString& text);
QString SegmentCaption(int kind); // "Segment Product"; empty for other numbers
