#include "templates/sections/template_section.h"
#include "templates/sections/years/trailing_columns.h"

namespace {

using Column = BlockColumn;

Number income(const Column& year)
{
    return year["AG.STO"] + year["AG.OTHINC"];
}

Number profit(const Column& year)
{
    return year["AG.NP"];
}

Number advances(const Column& year)
{
    return year["AG.ADVAN"];
}

Number loans(const Column& year)
{
    return year["AG.TOTOLOAN"];
}

Number securedLoans(const Column& year)
{
    return year["AG.SLOAN"];
}

// From and to nothing there is no growth.
template <Number (*value)(const Column&)>
Number yearly(const Column& c)
{
    return value(c).value() == 0 ? Number() : growth(value(c), value(c.before()));
}

template <Number (*value)(const Column&)>
Number threeYears(const Column& c)
{
    return value(c).value() == 0 ? Number() : growthOfThreeYears(c, value);
}

const PlacedRow Years[] = {
    {4, threeYears<income>},
    {15, threeYears<profit>},
    {18, adjustedEps},
    {19, [](auto& c) { return growth(adjustedEps(c), adjustedEps(c.before())); }},
    {20, [](auto& c) { return growthOfThreeYears(c, adjustedEps); }},
    {28, threeYears<advances>},
    {35, threeYears<loans>},
    {39, threeYears<securedLoans>},
    {60, [](auto& c) { return c["HILOW.CLOSE"]; }, "0.000"},
};

// The template compares the later years itself.
const PlacedRow FirstYear[] = {
    {3, yearly<income>}, {14, yearly<profit>},       {27, yearly<advances>},
    {34, yearly<loans>}, {38, yearly<securedLoans>},
};

// Of the twelve months up to a quarter.
Number allIncome(const Column& c)
{
    return trailing(c, "QUARTERLY.TOTINCHYL");
}

Number sales(const Column& c)
{
    return trailing(c, "QUARTERLY.STOHYL");
}

Number interest(const Column& c)
{
    return trailing(c, "QUARTERLY.INTHYL");
}

Number beforeTax(const Column& c)
{
    return trailing(c, "QUARTERLY.GPHYL") - trailing(c, "QUARTERLY.DEPNHYL");
}

Number netProfit(const Column& c)
{
    return trailing(c, "QUARTERLY.NPHYL");
}

const PlacedRow TwelveMonths[] = {
    {2, [](auto& c) { return allIncome(c) * Millions; }}, // the rest in crores
    {5, sales},
    {6, [](auto& c) { return trailingRatio(sales(c), allIncome(c)); }},
    {7, interest},
    {8, [](auto& c) { return trailingRatio(interest(c), allIncome(c)); }},
    {9, [](auto& c) { return trailingRatio(interest(c), sales(c)); }},
    {11, beforeTax},
    {12, [](auto& c) { return trailingRatio(beforeTax(c), allIncome(c)); }},
    {13, netProfit},
    {14, [](auto& c) { return trailingRatio(netProfit(c), allIncome(c)); }},
};

void ShowFinanceEpsGrowthTtmSection(SectionSheet& sheet)
{
    sheet.missing.clear();
    const QList<int> years = sheet.periods(1, YearColumns);
    sheet.fillRows(Years, years);
    sheet.fillRows(FirstYear, years.mid(0, 1));
    addTrailingColumns(sheet, TwelveMonths);
}

const TemplateSectionFile section("SCHEDULEDETVOLKF", ShowFinanceEpsGrowthTtmSection);

} // namespace
