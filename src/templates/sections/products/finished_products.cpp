#include "core/database/connection.h"
#include "platform/grid/grid_document.h"
#include "reports/list/list_screen.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int NameWidth = 175;

const QString LatestProducts =
    "SELECT YRC, PRNAME, UOM, PRODN / NULLIF(INST, 0) * 100 AS UTILISED, INST, SALEQTY FROM FINPROD "
    "WHERE CO_CODE = ? AND YRC = (SELECT MAX(L.YRC) FROM FINPROD L WHERE L.CO_CODE = ?) "
    "ORDER BY PER_SALE DESC";
const ListScreen ProductList{.fields = {
                                 {.heading = "YEAR END", .column = "YRC", .align = Qt::AlignLeft},
                                 {"Product NAME", "PRNAME"},
                                 {.heading = "Unit Of Measurement", .column = "UOM", .align = Qt::AlignRight},
                                 {"Capacity Utilised %", "UTILISED", "0.00"},
                                 {"Installed Capacity", "INST", "0.00"},
                                 {"Sales Quantity", "SALEQTY", "0"},
                             }};

using Column = BlockColumn;

// The market's highest and lowest value of the company since the accounts before.
PriceRange marketValue(const Column& c)
{
    const int before = c.company().yearBefore(c.period());
    return c.company().prices(before != 0 ? before : monthsEarlier(c.period(), 12), c.period(),
                              "DLYPRICEBSE.DMCAP");
}

Number earnings(const Column& c)
{
    return c["AG.NP"] - c["PL2.DIVTAX"];
}

Number fixedAssets(const Column& c)
{
    return c["AG.GBL"] + c["AG.CWIP"];
}

Number workingCapital(const Column& c)
{
    return c["AG.NWCAP"] + c["AG.DTAXCL"] - c["AG.DTAXCA"] - c["AG.CASH"];
}

// Operating profit after tax, less what went into assets during the year.
Number freeCashFlow(const Column& c)
{
    const Number operating = c["AG.GP"] + c["AG.INT"] - c["AG.OTHINC"] - c["AG.DEPN"];
    const Number taxRate = (c["AG.TAX"] + c["AG.FBTAX"] + c["AG.DEFTAX"]) / (c["AG.GP"] - c["AG.DEPN"]);
    const Number flow = operating * (Number(1) - taxRate) + c["AG.DEPN"];
    return flow.whole() - change<fixedAssets>(c) - change<workingCapital>(c);
}

const BlockRow Valuation[] = {
    {"High PE", [](auto& c) { return marketValue(c).high / earnings(c); }},
    {"Low PE", [](auto& c) { return marketValue(c).low / earnings(c); }},
    {"High PB", [](auto& c) { return marketValue(c).high / c["FINVIEW.NETWORTH"]; }},
    {"Low PB", [](auto& c) { return marketValue(c).low / c["FINVIEW.NETWORTH"]; }},
    {"FCF", freeCashFlow},
};

void ShowFinishedProductsSection(SectionSheet& sheet)
{
    GridDocument& grid = sheet.grid;
    sheet.missing.clear();
    const QList<int> years = sheet.periods(1, grid.colCount() - 1);
    for (int row = 1; row < grid.rowCount(); ++row) {
        for (const BlockRow& valuation : Valuation) {
            if (grid.text(0, row).trimmed().compare(valuation.caption, Qt::CaseInsensitive) == 0)
                sheet.fillRow(row, {{}, valuation.value}, years);
        }
    }

    const int company = sheet.company.company();
    const TRecordSet products = sheet.company.database().select(LatestProducts, {company, company});
    if (products.Eof())
        return;
    sheet.addRows(1);
    sheet.addHeading("Finished Product");
    grid.setAlign(0, sheet.addList(ProductList, products), Qt::AlignLeft);
    grid.setColWidth(1, NameWidth);
}

const TemplateSectionFile section("SCHEDULEDETBORDANEMUM", ShowFinishedProductsSection);

} // namespace
