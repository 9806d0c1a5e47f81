#pragma once

#include "reports/blocks/section_sheet.h"

// Where the template of the valuation report has what its section reads: years from the second column on,
// quarters further right, both with the newest first, and between them the sum of four quarters.
constexpr int FirstYear = 1;
constexpr int Years = 4;
constexpr int TrailingColumn = 8;
constexpr int FirstQuarter = 9;
constexpr int Quarters = 5;

namespace YearRow {
constexpr int NetSales = 4, Ebitda = 8, Depreciation = 9, NetProfit = 18, Capital = 24, WrittenOff = 26,
              Period = 28;
}

namespace QuarterRow {
constexpr int Period = 3, NetSales = 4, Ebitda = 5, Depreciation = 6, OtherIncome = 8, Interest = 9,
              ProfitBeforeTax = 10, Tax = 11, NetProfit = 14, Eps = 15, ProfitMargin = 18;
}

enum class Rounding { None, AsShown };
Number templateFigure(const SectionSheet& sheet, int column, int row, Rounding rounding = Rounding::None);
// What the latest four quarters add up to; nothing when one of them lacks.
Number trailingFigure(const SectionSheet& sheet, int row, Rounding rounding = Rounding::None);

// The blocks, each in a file of its own.
void fillStandaloneQuarters(SectionSheet& sheet, CompanyFigures& standalone);
void addEnterpriseValue(SectionSheet& sheet);
void addShareValue(SectionSheet& sheet, CompanyFigures& accounts); // that the quarters belong to
void addGrowth(SectionSheet& sheet);
void addDupont(SectionSheet& sheet);
