#include "templates/sections/template_section.h"
#include "templates/sections/years/trailing_columns.h"

namespace {

using Column = BlockColumn;

Number netSales(const Column& year)
{
    return year["AG.STO"] - year["AG.EXD"];
}

Number profit(const Column& year)
{
    return year["AG.NP"];
}

const PlacedRow Years[] = {
    {4, [](auto& c) { return growthOfThreeYears(c, netSales); }, "0.000"},
    {19, adjustedEps, "0.000"},
    {20, [](auto& c) { return growth(adjustedEps(c), adjustedEps(c.before())); }, "0.000"},
    {21, [](auto& c) { return growthOfThreeYears(c, adjustedEps); }, "0.000"},
    {45, [](auto& c) { return c["HILOW.CLOSE"]; }, "0.000"},
};

const PlacedRow LaterYears[] = {{16, [](auto& c) { return growthOfThreeYears(c, profit); }, "0.000"}};

// Of the twelve months up to a quarter.
Number sales(const Column& c)
{
    return trailing(c, "QUARTERLY.STOHYL");
}

Number beforeTax(const Column& c)
{
    return trailing(c, "QUARTERLY.NPHYL") + trailing(c, "QUARTERLY.TAXHYL") +
           trailing(c, "QUARTERLY.FRBENTAX") + trailing(c, "QUARTERLY.DEFTAX");
}

const PlacedRow TwelveMonths[] = {
    {2, [](auto& c) { return sales(c) * Millions; }, "0.000"}, // the rest in crores
    {5, [](auto& c) { return trailing(c, "QUARTERLY.OPHYL"); }, "0.000"},
    {6, [](auto& c) { return trailingRatio(trailing(c, "QUARTERLY.OPHYL"), sales(c)); }, "0.000"},
    {7, [](auto& c) { return trailing(c, "QUARTERLY.DEPNHYL"); }, "0.000"},
    {8, [](auto& c) { return trailingRatio(trailing(c, "QUARTERLY.DEPNHYL"), sales(c)); }, "0.000"},
    {11, beforeTax, "0.000"},
    {12, [](auto& c) { return trailingRatio(beforeTax(c), sales(c)); }, "0.000"},
    {13, [](auto& c) { return trailing(c, "QUARTERLY.NPHYL"); }, "0.000"},
    {14, [](auto& c) { return trailingRatio(trailing(c, "QUARTERLY.NPHYL"), sales(c)); }, "0.000"},
};

void ShowEpsGrowthTtmSection(SectionSheet& sheet)
{
    sheet.missing.clear();
    const QList<int> years = sheet.periods(1, YearColumns);
    sheet.fillRows(Years, years);
    sheet.fillRows(LaterYears, years.mid(1), 2);
    addTrailingColumns(sheet, TwelveMonths);
}

const TemplateSectionFile section("SCHEDULEDETVOLK", ShowEpsGrowthTtmSection);

} // namespace
