#pragma once

#include "database.h"

#include <array>
#include <map>

// The figures of a series by month, from which its latest one and the changes since earlier months follow.
class MonthlyFigures
{
public:
    void add(Date day, double value);

    // Columns for the changes since one, three, six and twelve months before. Where one of the two months
    // lacks, there is no change.
    struct Columns
    {
        const char* value;
        std::array<const char*, 4> changes;
    };
    void writeMeans(Table& row, const Columns& columns, Period month) const;
    void writeSums(Table& row, const Columns& columns, Period month) const;

    Period latest() const { return months.rbegin()->first; }
    Date lastDay(Period month) const { return months.at(month).last; }

private:
    struct Month
    {
        double sum = 0;
        int count = 0;
        Date last;
    };
    void write(Table& row, const Columns& columns, Period month, double (*figure)(const Month&)) const;

    std::map<Period, Month> months;
};
