#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int Years = 9; // in the last columns; quarters in those before
constexpr int PeriodRow = 8;

// Of the twelve months up to a quarter; nothing when one of them lacks.
Number trailing(const BlockColumn& quarter, const char* column)
{
    return quarter.company().lastQuarters(4, column, quarter.period()) * Millions;
}

Number afterDepreciation(const BlockColumn& quarter)
{
    return trailing(quarter, "QUARTERLY.OPHYL") - trailing(quarter, "QUARTERLY.DEPNHYL");
}

const PlacedRow Sums[] = {
    {18, [](auto& c) { return trailing(c, "QUARTERLY.GROSS_STO"); }},
    {23, [](auto& c) { return trailing(c, "QUARTERLY.GPHYL"); }},
    {28, [](auto& c) { return trailing(c, "QUARTERLY.OPHYL"); }},
    {34, afterDepreciation},
    {40, afterDepreciation},
    {53, [](auto& c) { return trailing(c, "QUARTERLY.NPHYL"); }},
};

const PlacedRow Share[] = {
    {68, [](auto& c) { return c["HILOW.CLOSE"]; }, "0.000"},
    {70, [](auto& c) { return c["HILOW.MCAP"] * Millions; }, "0.000"},
    {69, [](auto& c) { return c["NEWSHPA.NGRTOTAL"]; }, "0.000"},
};

void writeDate(GridDocument& grid, int column, int period)
{
    const QDate month(period / 100, period % 100, 1);
    const QString date = QString("%1-%2-%3").arg(month.daysInMonth()).arg(month.month()).arg(month.year());
    grid.setNumber(column, 9, month.month(), {});
    grid.setNumber(column, 10, month.daysInMonth(), {});
    grid.setText(column, 11, date);
    grid.setText(column, 13, date);
    for (const int row : {PeriodRow, 9, 10, 11, 13})
        grid.setAlign(column, row, Qt::AlignRight);
}

// The oldest first, so that the newest stands in the last of these columns.
QList<int> inColumns(const QList<int>& newestFirst, int columns)
{
    QList<int> periods(columns, 0);
    for (int i = 0; i < std::min(columns, int(newestFirst.size())); ++i)
        periods[columns - 1 - i] = newestFirst.at(i);
    return periods;
}

void ShowTrailingSeriesSection(SectionSheet& sheet)
{
    GridDocument& grid = sheet.grid;
    const int quarterColumns = grid.colCount() - 1 - Years;
    if (quarterColumns < 1)
        return;
    sheet.missing.clear();
    const QList<int> quarters = inColumns(sheet.company.quarters(), quarterColumns);
    const QList<int> years = inColumns(sheet.company.years(), Years);
    const QList<int> all = quarters + years;
    for (int i = 0; i < all.size(); ++i) {
        if (all.at(i) == 0)
            continue;
        grid.setText(i + 1, PeriodRow, QString::number(i < quarterColumns ? all.at(i) / 100 : all.at(i)));
        writeDate(grid, i + 1, all.at(i));
    }
    sheet.fillRows(Sums, quarters);
    sheet.fillRows(Share, quarters);
    sheet.fillRows(Share, years, quarterColumns + 1);
    grid.setFixedCols(1);
}

const TemplateSectionFile section("SCHEDULEDETXANDOL", ShowTrailingSeriesSection);

} // namespace
