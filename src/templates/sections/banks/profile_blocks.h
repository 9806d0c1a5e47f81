#pragma once

#include "core/figures/company_figures.h"
#include "reports/blocks/section_sheet.h"

// Earnings per share of a year, in rupees; 0 without equity.
Number annualEps(const BlockColumn& year);

constexpr int TextColumns = 5; // up to which a long text goes

void writeHeading(GridDocument& grid, int column, int row, const QString& text);

// What the profile of a bank shows below its template, in this order.
Number addShareholding(SectionSheet& sheet); // gives the number of shares
void addFundDetails(SectionSheet& sheet);
void addFundFlow(SectionSheet& sheet);
void addSharePrice(SectionSheet& sheet, const Number& shares);
void addHolders(SectionSheet& sheet);
QString addActivities(SectionSheet& sheet); // gives the name of the industry
void addManagement(SectionSheet& sheet);
void addCompetitors(SectionSheet& sheet, const QString& industry);
