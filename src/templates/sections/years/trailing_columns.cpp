#include "templates/sections/years/trailing_columns.h"

#include "core/figures/company_figures.h"
#include "platform/grid/grid_document.h"

Number adjustedEps(const BlockColumn& year)
{
    return year.perShare("AG.EPS").adjusted();
}

Number growthOfThreeYears(const BlockColumn& year, Number (*value)(const BlockColumn&))
{
    constexpr int years = 3;
    return compoundGrowth(value(year), value(year.quartersBefore(4 * years)), years);
}

Number trailing(const BlockColumn& quarter, const QString& column)
{
    const Number sum = quarter.company().lastQuarters(4, column, quarter.period(), true);
    return sum ? sum : Number(0).withGaps(sum.gaps());
}

Number trailingRatio(const Number& part, const Number& whole)
{
    return part.value() == 0 ? Number() : ratio(part, whole) * 100;
}

void addTrailingColumns(SectionSheet& sheet, std::span<const PlacedRow> rows)
{
    GridDocument& grid = sheet.grid;
    const int first = grid.colCount();
    grid.setColCount(first + 2);
    grid.merge(first, 0, first + 1, 0);
    grid.setText(first, 0, "TTM Financial");
    grid.setBold(first, 0);

    const QList<int>& quarters = sheet.company.quarters();
    const int latest = quarters.isEmpty() ? sheet.company.years().value(0) : quarters.first();
    if (latest == 0)
        return;
    const QList<int> ends{latest, monthsEarlier(latest, 12)};
    for (int i = 0; i < ends.size(); ++i) {
        // The newest quarter that is in the column.
        const auto newest =
            std::ranges::find_if(quarters, [&](int quarter) { return quarter <= ends.at(i); });
        if (newest != quarters.end() && *newest > monthsEarlier(ends.at(i), 12))
            grid.setText(first + i, YearRow, QString::number(*newest));
        grid.setFormat(first + i, YearRow, {.bold = true, .align = Qt::AlignRight});
    }
    sheet.fillRows(rows, ends, first);
}
