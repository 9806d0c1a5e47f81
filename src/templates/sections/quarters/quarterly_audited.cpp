#include "core/prices/prices.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

// Rows of the template. Its own columns show the latest results and the latest accounts.
constexpr int KindRow = 1;
constexpr int PeriodRow = 2;
constexpr int IndexRow = 32;
constexpr int RowHeight = 17; // so that all of them fit on a page

const QString Audited = "AUDITED";

using Column = BlockColumn;

// Profits without other income.
Number quarterlyProfit(const Column& c)
{
    return (c["QUARTERLY.GPHYL"] - c["QUARTERLY.OINCHYL"] - c["QUARTERLY.DEPNHYL"]).whole();
}
Number yearlyProfit(const Column& c)
{
    return (c["AG.GP"] - c["AG.OTHINC"] - c["AG.DEPN"]).whole();
}
Number yearlyOperatingProfit(const Column& c)
{
    return (c["AG.GP"] + c["AG.INT"] - c["AG.OTHINC"]).whole();
}
Number yearlySales(const Column& c)
{
    return c["AG.STO"] - c["AG.EXD"];
}
Number yearlyAdjustments(const Column& c) // what results call so
{
    return c["AG.PYADJ"] + c["AG.EXTRAITEM"];
}
Number dividend(const Column& c) // for each share
{
    return c["AG.DIVR"] / c["BS1.EQC"] * c["BS1.FV"];
}

const PlacedRow QuarterRows[] = {
    {3, [](auto& c) { return c["QUARTERLY.GROSS_STO"]; }},
    {4, [](auto& c) { return c["QUARTERLY.EXCIS_DUTY"]; }},
    {5, [](auto& c) { return c["QUARTERLY.STOHYL"]; }},
    {6, [](auto& c) { return c["QUARTERLY.TOTEXPHYL"]; }},
    {7, [](auto& c) { return c["QUARTERLY.OPHYL"] - c["QUARTERLY.OINCHYL"]; }},
    {8, [](auto& c) { return c["QUARTERLY.INTHYL"]; }},
    {9, [](auto& c) { return c["QUARTERLY.GPHYL"] - c["QUARTERLY.OINCHYL"]; }},
    {10, [](auto& c) { return c["QUARTERLY.DEPNHYL"]; }},
    {11, quarterlyProfit},
    {12, [](auto& c) { return c["QUARTERLY.OINCHYL"]; }},
    {13, [](auto& c) { return quarterlyProfit(c) + c["QUARTERLY.OINCHYL"]; }},
    {14, [](auto& c) { return c["QUARTERLY.TAXHYL"]; }},
    {15, [](auto& c) { return c["QUARTERLY.DEFTAX"]; }},
    {16, [](auto& c) { return c["QUARTERLY.NPHYL"]; }},
    {17, [](auto& c) { return c["QUARTERLY.PYADJHYL"]; }},
    {18, [](auto& c) { return c["QUARTERLY.NPHYL"] - c["QUARTERLY.PYADJHYL"]; }},
    {19,
     [](auto& c) {
         return (c["QUARTERLY.OPHYL"] - c["QUARTERLY.OINCHYL"]).whole() / c["QUARTERLY.STOHYL"] * 100;
     }},
    {20, [](auto& c) { return quarterlyProfit(c) / c["QUARTERLY.STOHYL"] * 100; }},
    {21,
     [](auto& c) {
         return (c["QUARTERLY.TAXHYL"] + c["QUARTERLY.DEFTAX"]).whole() /
                (quarterlyProfit(c) + c["QUARTERLY.OINCHYL"]) * 100;
     }},
    {23, [](auto& c) { return c.perShare("QUARTERLY.EPSHYL").reported(); }},
    {30, [](auto& c) { return c.perShare("QUARTERLY.BVHYL").reported(); }},
};

const PlacedRow YearRows[] = {
    {3, [](auto& c) { return c["AG.STO"]; }},
    {4, [](auto& c) { return c["AG.EXD"]; }},
    {5, yearlySales},
    {6, [](auto& c) { return c["AG.VALUE"] + c["AG.RMC"] - c["AG.EXPCAP"]; }},
    {7, yearlyOperatingProfit},
    {8, [](auto& c) { return c["AG.INT"]; }},
    {9, [](auto& c) { return c["AG.GP"] - c["AG.OTHINC"]; }},
    {10, [](auto& c) { return c["AG.DEPN"]; }},
    {11, yearlyProfit},
    {12, [](auto& c) { return c["AG.OTHINC"]; }},
    {13, [](auto& c) { return yearlyProfit(c) + c["AG.OTHINC"]; }},
    {14, [](auto& c) { return c["AG.TAX"]; }},
    {15, [](auto& c) { return c["AG.DEFTAX"]; }},
    {16, [](auto& c) { return c["AG.NP"]; }},
    {17, yearlyAdjustments},
    {18, [](auto& c) { return c["AG.NP"] - yearlyAdjustments(c); }},
    {19, [](auto& c) { return yearlyOperatingProfit(c) / yearlySales(c) * 100; }},
    {20, [](auto& c) { return yearlyProfit(c) / yearlySales(c) * 100; }},
    {21,
     [](auto& c) {
         return (c["AG.TAX"] + c["AG.DEFTAX"]).whole() / (yearlyProfit(c) + c["AG.OTHINC"]) * 100;
     }},
    {23, [](auto& c) { return c.perShare("AG.EPS").reported(); }},
    {24, dividend},
    {25, [](auto& c) { return c.perShare("AG.EPS").reported() - dividend(c); }},
    {30, [](auto& c) { return c.perShare("AG.BV").reported(); }},
};

// Over the months up to the end of a period, as they were paid then: so they go with its earnings.
PriceRange paid(const Column& c, int months)
{
    return c.company().pricesPaid(monthsEarlier(c.period(), months), c.period(), "DLYPRICENSE.CLOSE");
}
Number close(const Column& c)
{
    return paid(c, 1).last;
}

constexpr int QuarterMonths = 3;
constexpr int YearMonths = 13; // with the last one of the year before

const PlacedRow QuarterPrices[] = {
    {26, close},
    {27, [](auto& c) { return paid(c, QuarterMonths).high; }},
    {28, [](auto& c) { return paid(c, QuarterMonths).low; }},
    {29, [](auto& c) { return close(c) / c.perShare("QUARTERLY.EPSHYL").reported(); }},
    {31, [](auto& c) { return close(c) / c.perShare("QUARTERLY.BVHYL").reported(); }},
};

const PlacedRow YearPrices[] = {
    {26, close},
    {27, [](auto& c) { return paid(c, YearMonths).high; }},
    {28, [](auto& c) { return paid(c, YearMonths).low; }},
    {29,
     [](auto& c) {
         const Number kept =
             close(c) / (c.perShare("AG.EPS").reported() - dividend(c)); // by what the company has kept
         return kept ? kept : close(c) / c.perShare("AG.EPS").reported();
     }},
    {31,
     [](auto& c) {
         const Number ratio = close(c) / c.perShare("AG.BV").reported();
         return ratio ? ratio : c["RATIOS.PBV"];
     }},
};

struct Shown
{
    int period;
    bool isAudited;
};

// What the template doesn't show itself: older quarters, also those that lack, and older accounts, each year
// behind the quarter that it ends with.
QList<Shown> olderPeriods(CompanyFigures& company, int quarter, int year)
{
    QList<Shown> older;
    const QList<int>& quarters = company.quarters();
    for (int each = quarters.value(0); !quarters.isEmpty() && each >= quarters.last();
         each = monthsEarlier(each, QuarterMonths)) {
        if (each < quarter)
            older << Shown{each, false};
    }
    for (const int each : company.years()) {
        if (each < year)
            older << Shown{each, true};
    }
    std::ranges::stable_sort(older, std::greater<>(), &Shown::period);
    return older;
}

void ShowQuarterlyAuditedSection(SectionSheet& sheet)
{
    GridDocument& grid = sheet.grid;
    sheet.missing.clear();
    const auto period = [&grid](int column) { return grid.text(column, PeriodRow).toInt(); };
    const auto isAudited = [&grid](int column) { return grid.text(column, KindRow).toUpper() == Audited; };

    constexpr int none = 999999;
    int quarter = none, year = none;
    for (int column = 1; column < grid.colCount(); ++column) {
        if (period(column) != 0)
            (isAudited(column) ? year : quarter) = period(column);
    }
    for (const Shown& older : olderPeriods(sheet.company, quarter, year)) {
        const int column = grid.colCount();
        grid.setColCount(column + 1);
        grid.setText(column, PeriodRow, QString::number(older.period));
        grid.setFormat(column, PeriodRow, {.bold = true, .align = Qt::AlignRight});
        if (older.isAudited) {
            grid.setText(column, KindRow, Audited);
            grid.setBold(column, KindRow);
        }
        sheet.fillRows(older.isAudited ? std::span<const PlacedRow>(YearRows) : QuarterRows, {older.period},
                       column);
    }

    grid.setFixedRows(PeriodRow + 1);
    grid.setFixedCols(1);
    grid.setDefaultRowHeight(RowHeight);

    CompanyFigures index(sheet.company.database(), NiftyCode);
    for (int column = 1; column < grid.colCount(); ++column) {
        if (period(column) == 0)
            continue;
        const int months = isAudited(column) ? YearMonths : QuarterMonths;
        sheet.fillRows(isAudited(column) ? std::span<const PlacedRow>(YearPrices) : QuarterPrices,
                       {period(column)}, column);
        sheet.write(
            column, IndexRow,
            index.prices(monthsEarlier(period(column), months), period(column), "DLYPRICENSE.CLOSE").last);
    }
}

const TemplateSectionFile section("SCHEDULEDETDORVQT", ShowQuarterlyAuditedSection);

} // namespace
