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

struct TemplateReport;

// Writes the section of a template, if it has one. What stops it stands below what it wrote before.
void writeTemplateSection(const QString& detailTable, TFIBXConnection& database, int company,
                          TemplateReport& report);
