#include "templates/sections/banks/profile_blocks.h"

namespace {

constexpr int Years = 3;

Number equity(const BlockColumn& c)
{
    return c["AG.SHARECAP"] - c["BS1.PRNCPD"];
}
Number premium(const BlockColumn& c)
{
    return c["BS1.SHRPRM"];
}
Number debts(const BlockColumn& c)
{
    return c["AG.SLOAN"] + c["AG.TOTOLOAN"] + c["BS1.PRNCPD"];
}
Number fixedAssets(const BlockColumn& c)
{
    return c["AG.GBL"] - c["AG.ACCDEPN"] - c["AG.IMPARBS"];
}
Number subsidiaries(const BlockColumn& c)
{
    return c["BS1.INVSUB"] + c["BS1.INVGROUP"];
}
Number investments(const BlockColumn& c)
{
    return c["AG.INVEST"] - subsidiaries(c);
}
Number otherAssets(const BlockColumn& c)
{
    return c["AG.CWIP"] + c["AG.NWCAP"] + c["AG.MEXP"];
}

const BlockRow Details[] = {
    {"PAT", [](auto& c) { return c["AG.NP"]; }},
    {"Increase in Capital (Equity)", change<equity>},
    {"increase in Capital (Share Premium)", change<premium>},
    {"Increase in Total Debts", change<debts>},
    {"Total", [](auto& c) { return c["AG.NP"] + change<equity>(c) + change<premium>(c) + change<debts>(c); }},
    {},
    {"Increase in Fixed Assets", change<fixedAssets>},
    {"Increase in Investment", change<investments>},
    {"Increase in Investment in Subsidiaries", change<subsidiaries>},
    {"Other Assets", change<otherAssets>},
    {"Total",
     [](auto& c) {
         return change<fixedAssets>(c) + change<investments>(c) + change<subsidiaries>(c) +
                change<otherAssets>(c);
     }},
};

BlockRow stored(const QString& caption, const QString& column)
{
    return {"    " + caption, [column](const BlockColumn& c) { return c["FUNDFLOW." + column]; }};
}

BlockRow total(const QString& caption)
{
    return {caption, [](const BlockColumn& c) { return c.total(); }};
}

const BlockRow Sources[] = {
    stored("Cash profit", "CASHPROFIT"),
    stored("Increase in equity", "INCEQTY"),
    stored("Increase in other networth", "INCOTHNET"),
    stored("Increase in loan funds", "INCLOAN"),
    stored("Decrease in gross block", "DECGBL"),
    stored("Decrease in investments", "DECINVEST"),
    stored("Decrease in working capital", "DECWCAP"),
    stored("Others", "OTHSFUND"),
    total("Total Inflow"),
};

const BlockRow Applications[] = {
    stored("Cash loss", "CASHLOSS"),
    stored("Decrease in networth", "DECOTHNET"),
    stored("Decrease in loan funds", "DECLOAN"),
    stored("Increase in gross block", "INCGBL"),
    stored("Increase in investments", "INCINVEST"),
    stored("Increase in working capital", "INCWCAP"),
    stored("Dividend", "DIVIDEND"),
    stored("Others", "OTHAFUND"),
    total("Total Outflow"),
};

} // namespace

void addFundDetails(SectionSheet& sheet)
{
    const QList<int> years = sheet.company.years().mid(0, Years);
    sheet.addRows(1);
    sheet.addHeading("Details Required for Fund Flow");
    sheet.addRows(1);
    sheet.addPeriods("Particulars", years);
    sheet.addRows(1);
    sheet.addBlock(Details, years);
}

void addFundFlow(SectionSheet& sheet)
{
    const QList<int> years = sheet.company.years().mid(0, Years);
    sheet.addRows(1);
    sheet.addHeading("Fund Flow Statement");
    sheet.addPeriods({}, years);
    sheet.addRows(1);
    sheet.addBlock(Sources, years);
    sheet.addRows(1);
    sheet.addBlock(std::array{BlockRow{"Application of funds"}, BlockRow{}}, years);
    sheet.addBlock(Applications, years);
}
