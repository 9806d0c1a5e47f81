#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "platform/grid/grid_fit.h"
#include "templates/sections/banks/profile_blocks.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int ResultColumn = 1; // nine months, and those of the year before
constexpr int YearColumn = 3;
constexpr int Years = 8;

// Rows of the template.
constexpr int Periods = 1;
constexpr int Eps = 53;
constexpr int GroupHeading = 55;
constexpr int GroupPeriods = 56;
constexpr int GroupEps = 108;

Number nineMonths(const BlockColumn& c, const QString& column)
{
    return c.company().lastQuarters(3, "QUARTERLY." + column, c.period());
}
Number sales(const BlockColumn& c)
{
    return nineMonths(c, "STOHYL");
}
Number netProfit(const BlockColumn& c)
{
    return nineMonths(c, "NPHYL");
}

// What belongs to the holders of the company's own shares.
Number earnings(const BlockColumn& c)
{
    const bool isGroup = c.company().accounts() == Accounts::Consolidated;
    return isGroup ? nineMonths(c, "NPAMI") : netProfit(c);
}

// Of the latest months alone.
template <Number (*figure)(const BlockColumn&)>
Number growthOverYear(const BlockColumn& c)
{
    return c.isFirst() ? growth(figure(c), figure(c.quartersBefore(4))) : Number();
}

PlacedRow sum(int row, const QString& column)
{
    return {row, [column](const BlockColumn& c) { return nineMonths(c, column); }};
}

// Standalone and consolidated accounts begin alike.
QList<PlacedRow> firstRows(int periods)
{
    return {{periods + 2, sales},
            {periods + 3, growthOverYear<sales>},
            sum(periods + 4, "OINCHYL"),
            sum(periods + 6, "TOTINCHYL"),
            sum(periods + 7, "OPHYL"),
            {periods + 8, [](auto& c) { return nineMonths(c, "OPHYL") / sales(c) * 100; }},
            sum(periods + 9, "INTHYL"),
            sum(periods + 10, "DEPNHYL"),
            {periods + 11, netProfit}};
}

const QList<PlacedRow> Results =
    firstRows(Periods) + QList<PlacedRow>{
                             {13, growthOverYear<netProfit>},
                             {14, [](auto& c) { return netProfit(c) / sales(c) * 100; }},
                             sum(15, "PYADJHYL"),
                             sum(16, "EXSAHYL"),
                             sum(17, "EXSIHYL"),
                             sum(18, "EXFOREXHYL"),
                             sum(19, "VRSADJHYL"),
                             {20, [](auto& c) { return netProfit(c) - nineMonths(c, "PYADJHYL"); }},
                             {21, [](auto& c) { return c["QUARTERLY.EQCHYL"]; }},
                         };

Number beforeAdjustments(const BlockColumn& c)
{
    return nineMonths(c, "NPAMI") - nineMonths(c, "PYADJHYL");
}

const QList<PlacedRow> GroupResults =
    firstRows(GroupPeriods) + QList<PlacedRow>{
                                  sum(68, "MININT2"),
                                  sum(69, "NPAMI"),
                                  sum(70, "PYADJHYL"),
                                  sum(71, "EXSAHYL"),
                                  sum(72, "EXSIHYL"),
                                  sum(73, "EXFOREXHYL"),
                                  sum(74, "VRSADJHYL"),
                                  {75, beforeAdjustments},
                                  sum(76, "VRSADJHYL"),
                                  {77, beforeAdjustments},
                                  {78, [](auto& c) { return c["QUARTERLY.EQCHYL"]; }},
                              };

void writeCaption(SectionSheet& sheet)
{
    const TRecordSet company = sheet.company.database().select(
        "SELECT M.CO_NAME, C.YRC_MTH FROM MASTER M LEFT JOIN COMPDATA C ON C.CO_CODE = M.CO_CODE "
        "WHERE M.CO_CODE = ?",
        {sheet.company.company()});
    if (!company.Eof())
        sheet.grid.setText(
            0, 0, company.FieldAsString(0).trimmed() + "-(" + company.FieldAsString(1).trimmed() + ")");
}

// The latest nine months, and those of the year before.
QList<int> resultPeriods(CompanyFigures& company)
{
    const int latest = company.quarters().value(0);
    return latest == 0 ? QList<int>() : QList<int>{latest, monthsEarlier(latest, 12)};
}

void writeResults(SectionSheet& sheet, int periodRow, const QList<PlacedRow>& rows)
{
    GridDocument& grid = sheet.grid;
    const QList<int> periods = resultPeriods(sheet.company);
    for (int i = 0; i < periods.size(); ++i) {
        const int column = ResultColumn + i;
        if (!grid.isEmpty(column, periodRow))
            grid.setText(column, periodRow,
                         grid.text(column, periodRow) + " " + QString::number(periods.at(i)));
        grid.setAlign(column, periodRow, Qt::AlignRight);
    }
    sheet.fillRows(rows, periods, ResultColumn);
}

void writeEps(SectionSheet& sheet, int row)
{
    const auto ofResults = [](const BlockColumn& c) {
        constexpr double crore = 1e7;
        return earnings(c) / c["NEWSHPA.NGRTOTAL"] * crore;
    };
    sheet.grid.setText(0, row, "EPS");
    sheet.grid.setBold(0, row);
    sheet.fillRow(row, {{}, ofResults}, resultPeriods(sheet.company), ResultColumn);
    sheet.fillRow(row, {{}, annualEps}, sheet.company.years().mid(0, Years), YearColumn);
}

void writeAccounts(SectionSheet& sheet, int periodRow, const QList<PlacedRow>& rows, int epsRow)
{
    const int first = periodRow + 1;
    sheet.fillPart("Results", {ResultColumn, first, 2, rows.last().row - first + 1},
                   [&] { writeResults(sheet, periodRow, rows); });
    sheet.fillPart("EPS", {ResultColumn, epsRow, 2 + Years, 1}, [&] { writeEps(sheet, epsRow); });
}

// Columns are as wide as their figures need; names take several lines.
void fitToFigures(GridDocument& grid)
{
    constexpr int usualWidth = 88;
    const QFont font = userColours().gridScheme().font;
    for (int column = 1; column < grid.colCount(); ++column) {
        grid.setColWidth(column, usualWidth);
        for (int row = Periods; row < grid.rowCount(); ++row) {
            if (!grid.isFigure(column, row) && !grid.isMerged(column, row) && !grid.isEmpty(column, row))
                grid.setFormat(column, row, {.wrap = true});
        }
        fitColumn(grid, column, font);
        grid.setColWidth(column, std::max(usualWidth, grid.colWidth(column)));
    }
    fitRows(grid, Periods, grid.rowCount() - 1, font);
}

void ShowBankProfileSection(SectionSheet& sheet)
{
    CompanyFigures group(sheet.company.database(), sheet.company.company(), Accounts::Consolidated);
    SectionSheet groupSheet(sheet.grid, group);
    sheet.missing.clear();
    groupSheet.missing.clear();

    sheet.fillPart("Company", {0, 0, 1, 1}, [&] { writeCaption(sheet); });
    writeAccounts(sheet, Periods, Results, Eps);
    writeAccounts(groupSheet, GroupPeriods, GroupResults, GroupEps);
    sheet.fillPart("Consolidated Accounts", {0, GroupHeading, 1, 1}, [&] {
        if (!group.years().isEmpty() || !group.quarters().isEmpty())
            return;
        for (int row = GroupHeading; row <= GroupEps; ++row)
            sheet.grid.setRowHeight(row, 0);
    });
    Number shares;
    QString industry;
    sheet.addPart("Share Holding Pattern", [&] { shares = addShareholding(sheet); });
    sheet.addPart("Details Required for Fund Flow", [&] { addFundDetails(sheet); });
    sheet.addPart("Fund Flow Statement", [&] { addFundFlow(sheet); });
    addSharePrice(sheet, shares);
    sheet.addPart("Shareholding more than 1%", [&] { addHolders(sheet); });
    sheet.addPart("General Information", [&] { industry = addActivities(sheet); });
    sheet.addPart("Top Management", [&] { addManagement(sheet); });
    sheet.addPart("Competitors Analysis", [&] { addCompetitors(sheet, industry); });
    fitToFigures(sheet.grid);
    sheet.grid.setFixedCols(1);
}

const TemplateSectionFile section("SCHEDULEDETTIVANE", ShowBankProfileSection);

} // namespace

Number annualEps(const BlockColumn& year)
{
    const Number equity = year["BS1.EQC"] * year["BS1.FV"];
    const bool isGroup = year.company().accounts() == Accounts::Consolidated;
    const Number profit = year[isGroup ? "AG.NPAMI" : "AG.NP"];
    return equity && equity.value() == 0 ? Number(0) : profit / year["BS1.EQC"] * year["BS1.FV"];
}

void writeHeading(GridDocument& grid, int column, int row, const QString& text)
{
    grid.setText(column, row, text);
    grid.setFormat(column, row, {.bold = true, .align = Qt::AlignRight, .wrap = true});
}
