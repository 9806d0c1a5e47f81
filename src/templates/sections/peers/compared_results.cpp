#include "templates/sections/peers/compared_results.h"

namespace {

using Results = ComparedResults;

const ComparedRow Rows[] = {
    {"Net Sales", [](const Results& r) { return r.sales; }},
    {"Materials, Power and Fuel", [](const Results& r) { return r.materials; }},
    {"Sales less Materials", [](const Results& r) { return r.sales - r.materials; }},
    {"Staff, Selling and Administration", [](const Results& r) { return r.staff; }},
    {"Total Cost of Materials and Staff", [](const Results& r) { return r.cost(); }},
    {"Operating Profit before Other Expenses", [](const Results& r) { return r.operatingProfit(); }},
    {"Its Margin (%)", [](const Results& r) { return ratio(r.operatingProfit(), r.sales) * 100; }},
    {"Depreciation", [](const Results& r) { return r.depreciation; }},
    {"Interest", [](const Results& r) { return r.interest; }},
    {"Profit before Other Expenses and Tax", [](const Results& r) { return r.beforeTax(); }},
    {"The same with Other Income", [](const Results& r) { return r.beforeTax() + r.otherIncome; }},
    {"Tax", [](const Results& r) { return r.tax; }},
    {"Net Profit", [](const Results& r) { return r.profit; }},
    {"Net Profit Margin (%)", [](const Results& r) { return r.profit / r.sales * 100; }},
    {"EPS (Rs.)", [](const Results& r) { return r.perShare(r.profit - r.preferred); }},
    {"Cash EPS (Rs.)", [](const Results& r) { return r.perShare(r.profit + r.depreciation); }},
    {"Shares in Millions", [](const Results& r) { return PeriodFigure::ofShares(r.shares, r.factor); }},
};

} // namespace

ComparedResults resultsOfQuarters(CompanyFigures& company, int count, int upTo)
{
    const auto sum = [&](const char* column) {
        return company.lastQuarters(count, "QUARTERLY." + QString(column), upTo);
    };
    if (sum("STOHYL").isMissing())
        return {};
    return {
        .sales = sum("STOHYL"),
        .materials = sum("RMC").whole() + sum("PURTRGDS") + sum("POWER_FUEL") - sum("STOCK_ADJ"),
        .staff = sum("EMC") + sum("SAC"),
        .depreciation = sum("DEPNHYL"),
        .interest = sum("INTHYL"),
        .otherIncome = sum("OINCHYL"),
        .tax = sum("TAXHYL").whole() + sum("FRBENTAX") + sum("DEFTAX"),
        .profit = sum("NPHYL"),
        .preferred = Number::emptyField(),
        .shares = company.at(upTo, "QUARTERLY.EQCHYL") / company.at(upTo, "QUARTERLY.FVHYL") * 10,
        .factor = company.shareFactor(upTo),
    };
}

ComparedResults resultsOfYear(CompanyFigures& company, int year)
{
    const auto at = [&](const char* column) { return company.at(year, column); };
    return {
        .sales = at("AG.STO") - at("AG.EXD"),
        .materials = at("AG.RMC").whole() + at("AG.PFC") - at("AG.STOCK_ADJ"),
        .staff = at("AG.EMC") + at("AG.SAC"),
        .depreciation = at("AG.DEPN"),
        .interest = at("AG.INT"),
        .otherIncome = at("AG.OTHINC"),
        .tax = at("AG.TAX").whole() + at("AG.FBTAX") + at("AG.DEFTAX"),
        .profit = at("AG.NP"),
        .preferred = at("AG.PRDIV"),
        .shares = at("BS1.EQC") / at("BS1.FV") * 10,
        .factor = company.shareFactor(year),
    };
}

std::span<const ComparedRow> comparedRows()
{
    return Rows;
}
