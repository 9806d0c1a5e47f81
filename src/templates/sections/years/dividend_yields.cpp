#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int Years = 5; // from the first column on, the newest first

// Rows of the latest figures. Negative ones count from the end.
constexpr struct
{
    int row;
    const char* column;
} Latest[] = {{1, "DLYPRICE"},   {2, "MCAP"},      {3, "DLYPERAT"}, {-24, "DLYPRICE"},
              {-23, "DLYPERAT"}, {-2, "DLYPRICE"}, {-1, "DIVYIELD"}};

constexpr int YearEndPrice = -5;
constexpr int Yield = -3;

void ShowDividendHistorySection(SectionSheet& sheet)
{
    sheet.missing.clear();
    const int rows = sheet.grid.rowCount();
    for (const auto& [row, column] : Latest)
        sheet.write(1, row < 0 ? rows + row : row, quoted(sheet.company, QString("LATESTEQC.") + column));

    // A year without a price has no yield either.
    const auto price = [](const BlockColumn& year) {
        const Number close = year["HILOW.CLOSE"];
        return close.value() == 0 ? Number() : close;
    };
    const PlacedRow years[] = {
        {rows + YearEndPrice, price},
        {rows + Yield, [=](auto& c) { return c["AG.ANNDIVP"] * c["BS1.FV"] / price(c); }},
    };
    sheet.fillRows(years, sheet.periods(1, Years));
}

const TemplateSectionFile section("SCHEDULEDETVESKA", ShowDividendHistorySection);

} // namespace
