#include "core/figures/company_figures.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/valuation/valuation_grid.h"

namespace {

using Column = BlockColumn;

Number sales(const Column& c)
{
    return c["QUARTERLY.STOHYL"];
}

Number ebitda(const Column& c)
{
    return c["QUARTERLY.OPHYL"];
}

Number beforeTax(const Column& c)
{
    return c["QUARTERLY.GPHYL"] - c["QUARTERLY.DEPNHYL"];
}

Number tax(const Column& c)
{
    return c["QUARTERLY.TAXHYL"] + c["QUARTERLY.FRBENTAX"] + c["QUARTERLY.DEFTAX"];
}

Number profit(const Column& c)
{
    return c["QUARTERLY.NPHYL"] - c["QUARTERLY.PYADJHYL"];
}

Number eps(const Column& c)
{
    const auto latest = [&c](const char* column) { return c.company().latest(column); };
    return profit(c) / latest("LATESTEQC.LATEQC") * latest("LATESTEQC.FV");
}

// Over the quarter before. Between loss and profit there is none.
template <Number (*value)(const Column&)>
Number change(const Column& c)
{
    const Number now = value(c), before = value(c.quartersBefore(1));
    return now.value() * before.value() < 0 ? Number() : growth(now, before);
}

const PlacedRow Rows[] = {
    {QuarterRow::NetSales, sales},
    {QuarterRow::Ebitda, ebitda},
    {QuarterRow::Depreciation, [](auto& c) { return c["QUARTERLY.DEPNHYL"]; }},
    {7, [](auto& c) { return c["QUARTERLY.OPHYL"] - c["QUARTERLY.DEPNHYL"]; }},
    {QuarterRow::OtherIncome, [](auto& c) { return c["QUARTERLY.OINCHYL"]; }},
    {QuarterRow::Interest, [](auto& c) { return c["QUARTERLY.INTHYL"]; }},
    {QuarterRow::ProfitBeforeTax, beforeTax},
    {QuarterRow::Tax, tax},
    {12, [](auto& c) { return c["QUARTERLY.NPHYL"]; }},
    {13, [](auto& c) { return c["QUARTERLY.PYADJHYL"]; }},
    {QuarterRow::NetProfit, profit},
    {QuarterRow::Eps, eps},
    {16, [](auto& c) { return (ebitda(c) - c["QUARTERLY.OINCHYL"]) / sales(c) * 100; }},
    {17, [](auto& c) { return tax(c) / beforeTax(c) * 100; }},
    {QuarterRow::ProfitMargin, [](auto& c) { return profit(c) / sales(c) * 100; }},
    {19, change<sales>},
    {20, change<ebitda>},
    {21, change<beforeTax>},
    {22, change<profit>},
};

} // namespace

// In place of the consolidated ones that a group doesn't publish.
void fillStandaloneQuarters(SectionSheet& sheet, CompanyFigures& standalone)
{
    GridDocument& grid = sheet.grid;
    const QList<int> quarters = standalone.quarters().mid(0, Quarters);
    grid.setText(7, 2, "Quarterly  Results (Rs Cr) - Standalone");
    grid.setText(7, 24, "TTM  Valuations:(Standalone)");
    grid.setText(7, 31, "TTM Margin:(Stan.)");
    for (int i = 0; i < quarters.size(); ++i) {
        const int column = FirstQuarter + i;
        ColumnData data = grid.colData(column);
        data.period = quarters.at(i);
        grid.setColData(column, data);
        grid.setText(column, QuarterRow::Period, QString::number(quarters.at(i)));
        grid.setFormat(column, QuarterRow::Period, {.bold = true, .align = Qt::AlignRight});
    }
    SectionSheet results(grid, standalone);
    results.missing = "NA";
    results.fillRows(Rows, quarters, FirstQuarter);
}
