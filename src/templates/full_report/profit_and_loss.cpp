#include "templates/full_report/full_report.h"

namespace {

// What is left of a group's profit for those who hold the company's own shares.
Number netIncome(const BlockColumn& c)
{
    const bool isGroup = c.company().accounts() == Accounts::Consolidated;
    return isGroup ? c.row("PAT") - c.row("Minorities") : c.row("PAT");
}

const BlockRow Rows[] = {
    {"Net Sales", [](auto& c) { return (c["AG.STO"] - c["AG.EXD"]) * Millions; }},
    {"YoY", [](auto& c) { return growth(c.row("Net Sales"), c.before().row("Net Sales")); }},
    {"Operating expenses",
     [](auto& c) {
         return ((c["AG.VALUE"] + c["AG.RMC"]).whole() - c["AG.EXPCAP"] - c["AG.STOCK_ADJ"]) * Millions;
     }},
    {"EBITDA", [](auto& c) { return c.row("Net Sales") - c.row("Operating expenses"); }},
    {"Margin", [](auto& c) { return ratio(c.row("EBITDA"), c.row("Net Sales")) * 100; }},
    {"Depreciation", [](auto& c) { return c["AG.DEPN"] * Millions; }},
    {"EBIT", [](auto& c) { return c.row("EBITDA") - c.row("Depreciation"); }},
    {"Other Income", [](auto& c) { return c["AG.OTHINC"] * Millions; }},
    {"Interest", [](auto& c) { return c["AG.INT"] * Millions; }},
    {"PBT", [](auto& c) { return c.row("EBIT") + c.row("Other Income") - c.row("Interest"); }},
    {"Tax", [](auto& c) { return (c["AG.TAX"].whole() + c["AG.FBTAX"] + c["AG.DEFTAX"]) * Millions; }},
    {"Tax rate", [](auto& c) { return ratio(c.row("Tax"), c.row("PBT")) * 100; }},
    {"PAT", [](auto& c) { return c.row("PBT") - c.row("Tax"); }},
    {"Minorities", [](auto& c) { return c["AG.MININTP2"] * Millions; }},
    {"NI", netIncome},
    {"Adjustments", [](auto& c) { return (c["AG.PYADJ"] + c["AG.EXTRAITEM"]) * Millions; }},
    {"NI-reported", [](auto& c) { return c.row("NI") + c.row("Adjustments"); }},
    // With "Asset Turn" and "Leverage" it multiplies to the return on equity in per cent.
    {"Net Margin", [](auto& c) { return c.row("NI-reported") / c.row("Net Sales") * 10; }},
    {"YoY", [](auto& c) { return growth(c.row("Net Margin"), c.before().row("Net Margin")); }},
    {"No of shares-Basic"},
    {"No of shares-Diluted", [](auto& c) { return c["BS1.EQC"] * Millions / c["BS1.FV"]; }},
    {"EPS-basic"},
    {"EPS-diluted", [](auto& c) { return c.row("NI-reported") / c.row("No of shares-Diluted"); }},
    {"      Dividend", [](auto& c) { return c["AG.DIVR"] * Millions; }},
    {"      Preference Dividend", [](auto& c) { return c["AG.PRDIV"] * Millions; }},
};

} // namespace

void addProfitAndLoss(SectionSheet& sheet, const QList<int>& years)
{
    sheet.addHeading({});
    sheet.addPeriods("P/L ACCOUNT", years);
    addAccounts(sheet, Rows, years);
}
