#include "templates/full_report/full_report.h"

namespace {

using Column = BlockColumn;

Number assets(const Column& c)
{
    return ((c["AG.FIXASSETS"] + c["AG.INVEST"] + c["AG.ADVAN"] + c["AG.NWCAP"]).whole() + c["AG.LNFUNDS"] +
            c["AG.MEXP"]) *
           Millions;
}

Number minorityInterest(const Column& c)
{
    return c.company().accounts() == Accounts::Consolidated ? c["AG.MININTL"] * Millions : 0;
}

const BlockRow BalanceSheet[] = {
    {"Net Fixed Assets",
     [](auto& c) {
         return ((c["AG.GBL"] - c["AG.ACCDEPN"]).whole() - c["AG.IMPARBS"] + c["AG.LSETADJ"] + c["AG.CWIP"]) *
                Millions;
     }},
    {"Working capital",
     [](auto& c) {
         return ((c["AG.NWCAP"] - c["AG.CASH"]).whole() + c["AG.DTAXCL"] - c["AG.DTAXCA"]) * Millions;
     }},
    {"Cash", [](auto& c) { return c["AG.CASH"] * Millions; }},
    {"Investments", [](auto& c) { return c["AG.INVEST"] * Millions; }},
    {"Others",
     [](auto& c) {
         return assets(c) - c.row("Net Fixed Assets") - c.row("Working capital") - c.row("Cash") -
                c.row("Investments");
     }},
    {"Assets", assets},
    {},
    {"Networth",
     [](auto& c) {
         return ((c["AG.SHARECAP"] + c["AG.RESTOT"]).whole() + c["AG.EQSHWRNT"] + c["AG.EQWRAPMY"]) *
                Millions;
     }},
    {"Gross Debt", [](auto& c) { return (c["AG.SLOAN"] + c["AG.TOTOLOAN"]).whole() * Millions; }},
    {"Minority", minorityInterest},
    {"Other",
     [](auto& c) { return assets(c) - c.row("Networth") - c.row("Gross Debt") - minorityInterest(c); }},
    {"Liablities", assets},
};

// What a row has more than in the year before.
Number increase(const Column& c, const QString& row)
{
    return ::increase(c.row(row), c.before().row(row));
}

// What comes in counts above 0, what goes out below.
const BlockRow CashFlow[] = {
    {"NI-reported excl Minority", [](auto& c) { return c.row("NI-reported"); }},
    {"Depreciation", [](auto& c) { return c.row("Depreciation"); }},
    {"Chg in Wkg cap", [](auto& c) { return -increase(c, "Working capital"); }},
    {"Other", [](auto& c) { return -increase(c, "Others"); }},
    {"CFO",
     [](auto& c) {
         return c.row("NI-reported") + c.row("Depreciation") + c.row("Chg in Wkg cap") + c.row("Other");
     }},
    {"Capex", [](auto& c) { return -increase(c, "Net Fixed Assets") - c.row("Depreciation"); }},
    {"Investment", [](auto& c) { return -increase(c, "Investments"); }},
    {"FCF", [](auto& c) { return c.row("CFO") + c.row("Capex") + c.row("Investment"); }},
    {"Chg in Equity",
     [](auto& c) {
         const Number kept =
             c.row("NI-reported") - c.row("      Dividend") - c.row("      Preference Dividend");
         return increase(c, "Networth") - kept.whole();
     }},
    {"Chg in Debt", [](auto& c) { return increase(c, "Gross Debt"); }},
    {"Minorities & Other", [](auto& c) { return increase(c, "Minority"); }},
    {"Dividend", [](auto& c) { return -c.row("      Dividend") - c.row("      Preference Dividend"); }},
    {"Change in cash", [](auto& c) { return increase(c, "Cash"); }},
    {"Opening cash", [](auto& c) { return c.before().row("Cash"); }},
    {"Closing cash", [](auto& c) { return c.row("Cash"); }},
};

} // namespace

void addBalanceSheet(SectionSheet& sheet, const QList<int>& years)
{
    sheet.addHeading({});
    sheet.addHeading("Balance Sheet");
    addAccounts(sheet, BalanceSheet, years);
}

void addCashFlow(SectionSheet& sheet, const QList<int>& years)
{
    sheet.addHeading({});
    sheet.addHeading("Cash Flow");
    addAccounts(sheet, CashFlow, years);
}
