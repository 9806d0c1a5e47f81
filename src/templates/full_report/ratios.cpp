#include "templates/full_report/full_report.h"

namespace {

using Column = BlockColumn;

// Of the beginning and the end of the year.
Number average(const Column& c, const QString& row)
{
    const Number now = c.row(row), before = c.before().row(row);
    return now && before ? (now + before) / 2 : Number();
}

// A loss on less than nothing is no return.
Number returnOnEquity(const Column& c)
{
    const Number equity = average(c, "Networth");
    return equity.value() > 0 ? c.row("NI-reported") / equity * 100 : Number();
}

const BlockRow Ratios[] = {
    {"ROE", returnOnEquity},
    {"Net margin", [](auto& c) { return c.row("Net Margin"); }},
    {"Asset Turn ", [](auto& c) { return c.row("Net Sales") / average(c, "Assets") * 10; }},
    {"Leverage", [](auto& c) { return average(c, "Assets") / average(c, "Networth"); }},
    {"ROCE", [](auto& c) { return (c.row("PBT") + c.row("Interest")) / average(c, "Assets") * 100; }},
    {"ROIC",
     [](auto& c) {
         return (c.row("PBT") + c.row("Interest") - c.row("Other Income")) /
                (average(c, "Assets") - average(c, "Investments")) * 100;
     }},
    {"Gearing", [](auto& c) { return (c.row("Gross Debt") + c.row("Cash")) / c.row("Networth"); }},
    {"Interest coverage", [](auto& c) { return c.row("EBITDA") / c.row("Interest"); }},
    {"BVPS", [](auto& c) { return c.row("Networth") / c.row("No of shares-Diluted"); }},
};

using Price = Number PriceRange::*;

// The prices of each year up to its end, as they were paid for the shares of that time.
class YearPrices
{
public:
    YearPrices(CompanyFigures& company, const QList<int>& years)
    {
        for (const int year : years) {
            const int before = company.yearBefore(year);
            m_prices.insert(year, company.pricesPaid(before ? before : monthsEarlier(year, 12), year));
        }
    }
    Number at(const Column& c, Price price) const { return m_prices.value(c.period()).*price; }

private:
    QHash<int, PriceRange> m_prices;
};

} // namespace

void addRatios(SectionSheet& sheet, const QList<int>& years)
{
    sheet.addHeading({});
    sheet.addHeading("Ratios");
    addAccounts(sheet, Ratios, years);
}

void addValuation(SectionSheet& sheet, const QList<int>& years)
{
    const YearPrices prices(sheet.company, years);
    const auto toEarnings = [&prices](Price price) {
        return [&prices, price](auto& c) { return prices.at(c, price) / c.row("EPS-diluted"); };
    };
    const auto toProfit = [&prices](Price price) {
        return [&prices, price](auto& c) {
            const Number marketValue = c.row("No of shares-Diluted").whole() * prices.at(c, price);
            return (marketValue + c.row("Gross Debt") - c.row("Cash") - c.row("Investments")) /
                   c.row("EBITDA");
        };
    };
    const auto toBookValue = [&prices](Price price) {
        return [&prices, price](auto& c) { return prices.at(c, price) / c.row("BVPS"); };
    };
    const BlockRow rows[] = {
        {"P/E-High", toEarnings(&PriceRange::high)},       {"P/E-Median", toEarnings(&PriceRange::mean)},
        {"P/E-Low", toEarnings(&PriceRange::low)},         {"EV/EBITDA-high", toProfit(&PriceRange::high)},
        {"EV/EBITDA-Median", toProfit(&PriceRange::mean)}, {"EV/EBITDA-Low", toProfit(&PriceRange::low)},
        {"P/B-high", toBookValue(&PriceRange::high)},      {"P/B-Median", toBookValue(&PriceRange::mean)},
        {"P/B-Low", toBookValue(&PriceRange::low)},
    };
    sheet.addHeading({});
    sheet.addPeriods("Valuation", years);
    sheet.addBlock(rows, years);
}
