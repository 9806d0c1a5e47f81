#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

// Rows of the template.
constexpr int Profit = 5;
constexpr int OperatingFlow = 17;
constexpr int NetFlow = 29;

Number otherCreditors(const BlockColumn& c)
{
    return c["BS2.OTHSDC"];
}
Number creditors(const BlockColumn& c)
{
    return c["AG.SDC"] - c["AG.DTAXCL"] - c["BS2.OTHSDC"];
}
Number otherLiabilities(const BlockColumn& c)
{
    return c["AG.OLIAB"];
}
Number stocks(const BlockColumn& c)
{
    return c["AG.INVTOTAL"];
}
Number debtors(const BlockColumn& c)
{
    return c["AG.SDB"];
}
Number loansGiven(const BlockColumn& c)
{
    return c["AG.MONEY"] + c["AG.LOANS"] - c["AG.DTAXCA"];
}
Number securedLoans(const BlockColumn& c)
{
    return c["AG.SLOAN"];
}
Number otherLoans(const BlockColumn& c)
{
    return c["AG.TOTOLOAN"];
}
Number investments(const BlockColumn& c)
{
    return c["AG.INVEST"];
}
Number fixedAssets(const BlockColumn& c)
{
    return c["AG.GBL"];
}

const PlacedRow Changes[] = {
    {8, change<otherCreditors>}, {9, change<creditors>},   {10, change<otherLiabilities>},
    {12, change<stocks>},        {13, change<debtors>},    {14, change<loansGiven>},
    {22, change<securedLoans>},  {23, change<otherLoans>}, {26, change<investments>},
    {27, change<fixedAssets>},
};

// Nothing where a row lacks what it has in other years.
Number shownSum(const GridDocument& grid, int column, int firstRow, int lastRow)
{
    const auto isShown = [&grid](int row) {
        for (int column = 1; column < grid.colCount(); ++column) {
            if (grid.number(column, row))
                return true;
        }
        return false;
    };
    Number sum = 0;
    for (int row = firstRow; row <= lastRow; ++row) {
        if (isShown(row))
            sum += grid.number(column, row);
    }
    return sum;
}

// Flows of a year are changes since the year before. The first year on file has none.
void ShowBalanceSheetCashFlowSection(SectionSheet& sheet)
{
    sheet.missing.clear();
    const GridDocument& grid = sheet.grid;
    const QList<int> years = sheet.periods(1, grid.colCount() - 1);
    sheet.fillRows(Changes, years);
    for (int column = 1; column < grid.colCount(); ++column) {
        const int before = sheet.company.yearBefore(years.at(column - 1));
        if (years.at(column - 1) == 0 || before == 0)
            continue;
        const auto sum = [&](int first, int last) { return shownSum(grid, column, first, last); };
        const Number operating = sum(Profit, Profit) + sum(7, 10) - sum(12, 15);
        const Number net = operating + sum(19, 23) - sum(24, 27);
        const Number opening = sheet.company.at(before, "AG.CASH");
        sheet.write(column, OperatingFlow, operating);
        sheet.write(column, NetFlow, net);
        sheet.write(column, 31, opening);
        sheet.write(column, 32, (net - opening).whole());
    }
}

const TemplateSectionFile section("SCHEDULEDETROSKACF", ShowBalanceSheetCashFlowSection);

} // namespace
