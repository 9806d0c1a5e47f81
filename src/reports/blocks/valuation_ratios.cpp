#include "reports/blocks/valuation_ratios.h"

#include "core/figures/company_figures.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/section_sheet.h"

namespace {

constexpr int CaptionWidth = 250;

struct Valuation
{
    Number price;
    Number marketValue;
    // As if all splits and bonuses had been before, like the price.
    Number eps = {};
    Number bookValue = {};
    Number cashEps = {};
    Number loans = {};  // less cash
    Number profit = {}; // before interest, depreciation and tax
    Number sales = {};
};

const struct
{
    QString caption;
    Number (*of)(const Valuation& valuation);
} Ratios[] = {
    {"Price Earning (P/E)", [](auto& v) { return v.price / v.eps; }},
    {"Price to Book Value ( P/BV)", [](auto& v) { return v.price / v.bookValue; }},
    {"Price/Cash EPS (P/CEPS)", [](auto& v) { return v.price / v.cashEps; }},
    {"EV/EBIDTA",
     [](auto& v) { return v.marketValue ? (v.marketValue + v.loans) / v.profit : v.marketValue; }},
    {"Market Cap/Sales", [](auto& v) { return v.marketValue / v.sales; }},
};

// On the last trading day of a month. Without one, the cells that need it stay empty.
Number monthEnd(CompanyFigures& company, int month, const char* column)
{
    const Number last = company.prices(monthsEarlier(month, 1), month, column).last;
    return last ? last : Number::emptyField();
}

Valuation marketOf(CompanyFigures& company, int month)
{
    return {.price = monthEnd(company, month, "DLYPRICEBSE.CLOSE"),
            .marketValue = monthEnd(company, month, "DLYPRICEBSE.DMCAP")};
}

Number loansOf(CompanyFigures& company, int year)
{
    const auto of = [&](const char* column) { return company.at(year, column); };
    return (of("AG.SLOAN") + of("AG.TOTOLOAN") - of("AG.CASH")).whole();
}

Valuation ofYear(CompanyFigures& company, int year)
{
    const auto adjusted = [&](const char* column) { return company.perShare(year, column).adjusted(); };
    Valuation valuation = marketOf(company, year);
    valuation.eps = adjusted("AG.EPS1");
    valuation.bookValue = adjusted("AG.BV");
    valuation.cashEps = adjusted("FINVIEW.CEPS");
    valuation.loans = loansOf(company, year);
    valuation.profit = company.at(year, "FINVIEW.PBIDT");
    valuation.sales = company.at(year, "FINVIEW.NETSTO");
    return valuation;
}

// Shares and reserves are those of the latest accounts.
Valuation ofTwelveMonths(CompanyFigures& company, int quarter)
{
    const auto sum = [&](const char* column) { return company.lastQuarters(4, column, quarter); };
    const QList<int>& years = company.years();
    const auto latest =
        std::ranges::find_if(years, [&](int year) { return company.quarters().contains(year); });
    const int year = latest == years.end() ? 0 : *latest;
    const Number equity = company.at(year, "QUARTERLY.EQCHYL");
    const auto perShare = [&](const Number& amount) {
        return company.perShare(year, amount / equity * company.at(year, "BS1.FV")).adjusted();
    };
    const Number profit =
        sum("QUARTERLY.NPAMI") - company.lastQuarters(4, "QUARTERLY.PYADJHYL", quarter, true);

    Valuation valuation = marketOf(company, quarter);
    valuation.eps = perShare(profit);
    valuation.bookValue = perShare((equity + company.at(year, "BS1.RES")).whole());
    valuation.cashEps = perShare(profit + sum("QUARTERLY.DEPNHYL"));
    valuation.loans = loansOf(company, company.years().value(0));
    valuation.profit = sum("QUARTERLY.OPHYL");
    valuation.sales = sum("QUARTERLY.GROSS_STO");
    return valuation;
}

void showRatios(SectionSheet& sheet, const QString& caption, const QList<int>& periods,
                Valuation (*valuationOf)(CompanyFigures& company, int period))
{
    GridDocument& grid = sheet.grid;
    const GridDocument::Batch batch(grid);
    grid.setRowCount(0);
    sheet.addPeriods(caption, periods);
    grid.setAlign(0, 0, Qt::AlignHCenter);
    grid.setColWidth(0, CaptionWidth);
    const int first = sheet.addRows(int(std::size(Ratios)));
    for (int i = 0; i < int(std::size(Ratios)); ++i) {
        grid.setText(0, first + i, Ratios[i].caption);
        grid.setBold(0, first + i);
    }
    sheet.missing = "NA";
    for (int column = 1; column <= periods.size(); ++column) {
        const Valuation valuation = valuationOf(sheet.company, periods.at(column - 1));
        for (int i = 0; i < int(std::size(Ratios)); ++i)
            sheet.write(column, first + i, Ratios[i].of(valuation));
    }
}

} // namespace

void ShowTtmValuationSection(SectionSheet& sheet)
{
    showRatios(sheet, "TTM Val. Rat.", sheet.company.quarters().mid(0, 1), ofTwelveMonths);
}

void ShowValuationRatioSection(SectionSheet& sheet)
{
    CompanyFigures& company = sheet.company;
    QList<int> years = company.years();
    years.removeIf([&company](int year) { return !monthEnd(company, year, "DLYPRICEBSE.CLOSE"); });
    showRatios(sheet, "Valutaion Ratio", years, ofYear);
}
