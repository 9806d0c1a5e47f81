#include "platform/grid/grid_document.h"
#include "templates/sections/averages/averages.h"

namespace {

constexpr int Days = 365;

Number debt(const BlockColumn& c)
{
    return (c["AG.SLOAN"] + c["AG.TOTOLOAN"]).whole();
}
Number capitalEmployed(const BlockColumn& c)
{
    return (c["AG.SHARECAP"] + c["AG.RESTOT"]).whole() + debt(c) + c["AG.EQSHWRNT"] + c["AG.EQWRAPMY"];
}
Number assets(const BlockColumn& c)
{
    return (c["AG.FIXASSETS"] + c["AG.INVEST"] + c["AG.ADVAN"] + c["AG.NWCAP"]).whole() + c["AG.LNFUNDS"] +
           c["AG.MEXP"];
}
Number netWorth(const BlockColumn& c)
{
    return c["FINVIEW.NETWORTH"];
}
Number workingCapital(const BlockColumn& c)
{
    return c["AG.TOTCASSET"] - c["AG.DTAXCA"] - c["AG.CASH"] - (c["AG.TOTCLIAB"] - c["AG.DTAXCL"]);
}
Number grossAssets(const BlockColumn& c)
{
    return c["AG.GBL"] + c["AG.CWIP"];
}
Number inventories(const BlockColumn& c)
{
    return c["AG.INVTOTAL"];
}
Number otherCreditors(const BlockColumn& c)
{
    return c["BS2.OTHSDC"];
}
Number productionCost(const BlockColumn& c)
{
    return (c["AG.RMC"] + c["AG.PFC"] + c["AG.EMC"] + c["AG.DEPN"]).whole() + c["PL2.DIRREM"] +
           c["PL2.OTHMFGEXP"] - c["PL1.CSTKWIP"] + c["PL1.OSTKWIP"] + c["PL2.INSURE"];
}
Number netProfit(const BlockColumn& c)
{
    return (c["AG.NP"] - c["AG.OTHINC"]).whole();
}

// As if all splits and bonuses had been before that year.
Number earningsPerShare(const BlockColumn& c)
{
    return c.perShare(netProfit(c) / c["BS1.EQC"] * c["BS1.FV"]).today();
}

// Of the beginning and the end of a year.
template <Number (*figure)(const BlockColumn&)>
Number mean(const BlockColumn& year)
{
    const Number now = figure(year), before = figure(year.before());
    return now && before ? (now + before) / 2 : Number();
}

// Five years with the first and the last.
template <Number (*figure)(const BlockColumn&)>
Number growthOfFiveYears(const BlockColumn& year)
{
    const BlockColumn first = year.quartersBefore(4 * (ShownYears - 1));
    return compoundGrowth(figure(year), figure(first), ShownYears);
}

template <Number (*figure)(const BlockColumn&)>
Number changeInMillions(const BlockColumn& year)
{
    return change<figure>(year) * Millions;
}

Number returnOnCapital(const BlockColumn& year)
{
    return operatingProfit(year) / mean<capitalEmployed>(year) * 100;
}

const PlacedRow Ratios[] = {
    {18, growthOfFiveYears<netSales>},
    {19, growthOfFiveYears<earningsPerShare>},
    {57, [](auto& c) { return mean<debt>(c) / unlessLoss(operatingProfit(c)); }},
    {60,
     [](auto& c) {
         const Number owed = mean<debt>(c);
         return owed && owed.value() == 0 ? Number(0) : operatingProfit(c) / owed * 100;
     }},
    {62, [](auto& c) { return mean<otherCreditors>(c) / netSales(c) * Days; }},
    {63, [](auto& c) { return mean<otherCreditors>(c) / productionCost(c) * Days; }},
    {64, [](auto& c) { return mean<inventories>(c) / netSales(c) * Days; }},
    {68, [](auto& c) { return netSales(c) / mean<assets>(c); }},
    {69, returnOnCapital},
    {70, [](auto& c) { return netProfit(c) / unlessLoss(mean<netWorth>(c)) * 100; }},
    {74, returnOnCapital},
    {75, changeInMillions<workingCapital>},
    {77, changeInMillions<grossAssets>},
    {79, changeInMillions<debt>},
    {84, changeInMillions<workingCapital>},
    {85, changeInMillions<grossAssets>},
};

} // namespace

Number netSales(const BlockColumn& year)
{
    return year["AG.STO"] - year["AG.EXD"];
}

Number operatingProfit(const BlockColumn& year)
{
    return (year["AG.GP"] + year["AG.INT"] - year["AG.OTHINC"]).whole();
}

Number unlessLoss(const Number& figure)
{
    return figure.value() > 0 ? figure : Number();
}

void writeYearlyRatios(SectionSheet& sheet, const QList<int>& years)
{
    sheet.fillRows(Ratios, years);
    for (int column = 1; column <= years.size(); ++column) {
        const auto shown = [&](int row) { return Number(sheet.grid.number(column, row)); };
        const Number cashFlow = shown(82) - shown(83) - shown(84) - shown(85);
        sheet.write(column, 86, cashFlow);
        sheet.write(column, 67, cashFlow / unlessLoss(shown(8)));
    }
}
