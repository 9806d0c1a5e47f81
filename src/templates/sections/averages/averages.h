#pragma once

#include "core/figures/company_figures.h"
#include "reports/blocks/section_sheet.h"

constexpr int ShownYears = 5;

// All of them leave out other income.
Number netSales(const BlockColumn& year);
Number operatingProfit(const BlockColumn& year);

// Nothing for a loss, to which a ratio would say nothing.
Number unlessLoss(const Number& figure);

void writeYearlyRatios(SectionSheet& sheet, const QList<int>& years);
void writeLatestQuarters(SectionSheet& sheet);
