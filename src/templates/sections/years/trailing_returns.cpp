#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int FigureRow = 15; // of the template, for eight quarters
constexpr int Quarters = 8;
constexpr int FirstResult = 5; // column, in the last row

// Of the template's row, over the twelve months up to a quarter.
Number shownSum(const SectionSheet& sheet, int upTo)
{
    Number sum = 0;
    for (int column = 1; column <= Quarters; ++column) {
        const int quarter = sheet.period(column);
        if (quarter <= upTo && quarter > monthsEarlier(upTo, 12))
            sum += sheet.grid.number(column, FigureRow);
    }
    return sum;
}

// What part of the profit the row takes, and what the profit is of the net worth: for the latest twelve
// months and those before.
void ShowTrailingReturnSection(SectionSheet& sheet)
{
    sheet.missing.clear();
    CompanyFigures& company = sheet.company;
    const int latest = company.quarters().value(0);
    if (latest == 0)
        return;
    const int row = sheet.grid.rowCount() - 1;
    const Number netWorth = (company.latest("LATESTEQC.LATEQC") + company.latest("LATESTEQC.LATRES")).whole();
    int column = FirstResult;
    for (const int upTo : {latest, monthsEarlier(latest, 12)}) {
        const auto sum = [&company, upTo](const char* name) {
            return company.lastQuarters(4, name, upTo, true);
        };
        const Number profit = (sum("QUARTERLY.GPHYL") - sum("QUARTERLY.DEPNHYL")).whole();
        const Number earned = sum("QUARTERLY.NPHYL").whole() - sum("QUARTERLY.PYADJHYL");
        sheet.write(column, row, shownSum(sheet, upTo) / profit * 100);
        sheet.write(column + 2, row, returnOnEquity(earned, netWorth));
        ++column;
    }
}

const TemplateSectionFile section("SCHEDULEDETOBRINTA", ShowTrailingReturnSection);

} // namespace
