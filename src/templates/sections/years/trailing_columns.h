#pragma once

#include "reports/blocks/section_sheet.h"

// What templates of three years share: the oldest year stands in the first column.
constexpr int YearColumns = 3;
constexpr int YearRow = 1;

// Earnings per share as if all splits and bonuses had been before that year.
Number adjustedEps(const BlockColumn& year);
// Of each of the three years up to a column's own, in per cent.
Number growthOfThreeYears(const BlockColumn& year, Number (*value)(const BlockColumn&));

// The sum of a column of the results over the twelve months up to a period, of fewer quarters where one
// lacks.
Number trailing(const BlockColumn& quarter, const QString& column);
// In per cent; nothing where one of them is 0.
Number trailingRatio(const Number& part, const Number& whole);

// Two columns more: the latest twelve months, and those before.
void addTrailingColumns(SectionSheet& sheet, std::span<const PlacedRow> rows);
