#pragma once

#include "core/figures/company_figures.h"
#include "reports/blocks/section_sheet.h"

// The blocks of the full company report, from top to bottom, with all money in millions. Later ones read rows
// of those above. They are the same for standalone and consolidated accounts.
void addSegments(SectionSheet& sheet, const QList<int>& years);
void addProfitAndLoss(SectionSheet& sheet, const QList<int>& years);
void addBalanceSheet(SectionSheet& sheet, const QList<int>& years);
void addCashFlow(SectionSheet& sheet, const QList<int>& years);
void addRatios(SectionSheet& sheet, const QList<int>& years);
void addValuation(SectionSheet& sheet, const QList<int>& years);

// Captions and figures of the accounts. What others hold of subsidiaries is left out where there are none.
void addAccounts(SectionSheet& sheet, std::span<const BlockRow> rows, const QList<int>& years);
