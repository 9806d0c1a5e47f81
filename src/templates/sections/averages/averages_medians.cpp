#include "core/database/connection.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/averages/averages.h"
#include "templates/sections/month_label.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int PeriodRows[] = {2, 26, 46, 73};

constexpr int ValuationCaptions = 45;
constexpr int FirstValuation = 47;
constexpr int LastValuation = 51;
constexpr int AverageColumn = ShownYears + 1;
constexpr int MedianColumn = AverageColumn + 1;
constexpr int TrailingColumn = MedianColumn + 1;

Number todaysPrice(CompanyFigures& company)
{
    return quoted(company, "LATESTEQC.DLYPRICE");
}
Number priceBy(const BlockColumn& year, const char* column)
{
    return todaysPrice(year.company()) / unlessLoss(year.perShare(column).today());
}
Number marketValue(const BlockColumn& year)
{
    return quoted(year.company(), "LATESTEQC.MCAP");
}
Number enterprise(const BlockColumn& year)
{
    return enterpriseValue(year.company(), year.period());
}

// Of the latest accounts at today's price.
const PlacedRow Latest[] = {
    {47, [](auto& c) { return priceBy(c, "AG.EPS"); }},
    {48, [](auto& c) { return priceBy(c, "FINVIEW.CEPS"); }},
    {49, [](auto& c) { return enterprise(c) / netSales(c); }},
    {50, [](auto& c) { return enterprise(c) / unlessLoss(operatingProfit(c)); }},
    {51, [](auto& c) { return marketValue(c) / (c["AG.STO"] + c["AG.OTHINC"]).whole(); }},
};

Number trailing(const BlockColumn& year, const char* column)
{
    return year.company().lastQuarters(4, column);
}
Number priceToProfit(const BlockColumn& year, const Number& profit)
{
    CompanyFigures& company = year.company();
    const Number perShare = profit / company.latest("LATESTEQC.LATEQC") * company.latest("LATESTEQC.FV");
    return todaysPrice(company) / unlessLoss(perShare);
}

// Of the latest twelve months.
const PlacedRow Trailing[] = {
    {47, [](auto& c) { return priceToProfit(c, trailing(c, "QUARTERLY.NPHYL")); }},
    {48,
     [](auto& c) {
         return priceToProfit(c, trailing(c, "QUARTERLY.NPHYL") + trailing(c, "QUARTERLY.DEPNHYL"));
     }},
    {49, [](auto& c) { return enterprise(c) / trailing(c, "QUARTERLY.STOHYL"); }},
    {50,
     [](auto& c) {
         return enterprise(c) / unlessLoss(trailing(c, "QUARTERLY.OPHYL") - trailing(c, "QUARTERLY.OINCHYL"));
     }},
    {51, [](auto& c) { return marketValue(c) / trailing(c, "QUARTERLY.TOTINCHYL"); }},
};

void writeAverages(SectionSheet& sheet)
{
    for (int row = FirstValuation; row <= LastValuation; ++row) {
        QList<double> ratios;
        for (int column = 1; column <= ShownYears; ++column) {
            if (const std::optional<double> ratio = sheet.grid.number(column, row))
                ratios << *ratio;
        }
        if (ratios.size() < ShownYears)
            continue;
        std::ranges::sort(ratios);
        sheet.write(AverageColumn, row, std::accumulate(ratios.begin(), ratios.end(), 0.0) / ShownYears);
        sheet.write(MedianColumn, row, ratios.at(ShownYears / 2));
    }
}

void writeValuation(SectionSheet& sheet, const QList<int>& years)
{
    GridDocument& grid = sheet.grid;
    grid.setColCount(std::max(grid.colCount(), TrailingColumn + 1));
    const std::pair<int, const char*> captions[] = {
        {AverageColumn, "Average"}, {MedianColumn, "Median"}, {TrailingColumn, "TTM"}};
    for (const auto& [column, caption] : captions) {
        grid.setText(column, ValuationCaptions, caption);
        grid.setFormat(column, ValuationCaptions, {.bold = true, .align = Qt::AlignRight});
    }
    sheet.fillRows(Latest, years.mid(0, 1));
    sheet.fillRows(Trailing, years.mid(0, 1), TrailingColumn);
    writeAverages(sheet);
}

void ShowAverageMedianSection(SectionSheet& sheet)
{
    GridDocument& grid = sheet.grid;
    CompanyFigures& company = sheet.company;
    sheet.missing.clear();
    grid.setText(0, 0,
                 company.database()
                     .selectValue("SELECT CO_NAME FROM MASTER WHERE CO_CODE = ?", {company.company()})
                     .toString()
                     .trimmed());
    for (const int row : PeriodRows) {
        for (int column = 1; column <= ShownYears; ++column)
            grid.setText(column, row, monthLabel(grid.text(column, row)));
    }
    const QList<int> years = company.years().mid(0, ShownYears);
    writeYearlyRatios(sheet, years);
    writeValuation(sheet, years);
    writeLatestQuarters(sheet);
}

const TemplateSectionFile section("SCHEDULEDETWELKRA", ShowAverageMedianSection);

} // namespace
