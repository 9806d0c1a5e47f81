#pragma once

#include "core/figures/company_figures.h"
#include "reports/blocks/section_sheet.h"

// What a template shows besides its tables. It stands at the end of its file, and nothing else names it:
//
//     const TemplateSectionFile section("SCHEDULEDETROSKACF", addCashFlow);
//
// A template has one section, told by the name of its table of cells in any letter case.
class TemplateSectionFile
{
public:
    using Writer = void (*)(SectionSheet& sheet);

    TemplateSectionFile(const char* detailTable, Writer write, Accounts accounts = Accounts::Standalone);
};

// Writes the section of a template, if it has one, and gives its charts. What stops it is logged; what it
// wrote before stays.
QList<PlacedChart> writeTemplateSection(const QString& detailTable, TFIBXConnection& database, int company,
                                        GridDocument& grid);
