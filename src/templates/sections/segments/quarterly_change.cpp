#include "core/figures/segment_figures.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

// Rows of the template.
constexpr int HeadingRow = 2;
constexpr int EpsRow = 28;
constexpr int RowsWithoutFigures[] = {25, 29, 30, 37};

constexpr int Kinds = 3; // of segments
constexpr int Products = 1;

// A figure of 0 tells no change.
Number change(const SectionSheet& sheet, int row, int column, int before)
{
    const auto figure = [&](int column) {
        const Number shown =
            Number(sheet.grid.baseNumber(column, row)).withGaps(sheet.shown(column, row).gaps());
        return row == EpsRow ? PeriodFigure(sheet.company.perShare(sheet.period(column), shown)) : shown;
    };
    const PeriodFigure now = figure(column);
    return now.shown.isZero() ? Number() : growth(now, figure(before));
}

int columnOf(const SectionSheet& sheet, int period)
{
    for (int column = 1; column < sheet.grid.colCount(); ++column) {
        if (sheet.period(column) == period)
            return column;
    }
    return -1;
}

void addSales(SectionSheet& sheet, const QList<int>& quarters)
{
    // A company that tells no segments by product still tells the totals, with others.
    std::optional<SegmentFigures> found;
    int kind = 0;
    const auto isThere = [&found](int quarter) { return found && found->has(quarter); };
    while (std::ranges::none_of(quarters, isThere)) {
        if (++kind > Kinds)
            return;
        found.emplace(sheet.company.database(), sheet.company.company(),
                      SegmentTable{.name = "SEGMENTRESULT", .kind = kind, .results = "Q"});
    }
    SegmentFigures& segments = *found;
    const SegmentItem sales = segmentItem("STOSEG", "STO");
    sheet.addPeriods({}, quarters);
    QList<BlockRow> rows;
    for (const QString& name : kind == Products ? segments.names(sales, quarters) : QStringList())
        rows << BlockRow{name, [&, name](auto& c) {
                             return segments.has(c.period()) ? segments.figure(sales, name, c.period())
                                                             : Number::emptyField();
                         }};
    if (!rows.isEmpty())
        rows << BlockRow{"TOTAL", [](auto& c) { return c.total(); }};
    const auto ofCompany = [&segments](const char* column) {
        return [&segments, column](const BlockColumn& c) {
            return segments.has(c.period()) ? segments.figure(column, c.period()) : Number::emptyField();
        };
    };
    rows << BlockRow{"Less : Inter Segment Revenues ", ofCompany("ISR"), "0.00", true}
         << BlockRow{"Total Segment Revenue", ofCompany("NSTO"), "0.00", true};
    sheet.addBlock(rows, quarters);
}

void addChanges(SectionSheet& sheet, int latest, int firstHeading)
{
    GridDocument& grid = sheet.grid;
    const int added = grid.colCount();
    grid.setColCount(added + 2);
    const struct
    {
        const char* caption;
        int months;
    } changes[] = {{"Q on Q % ", 3}, {"Y on Y % ", 12}};
    for (int i = 0; i < 2; ++i) {
        const int column = added + i;
        grid.setText(column, HeadingRow, changes[i].caption);
        grid.setFormat(column, HeadingRow, {.bold = true, .align = Qt::AlignHCenter});
        if (latest == 0)
            continue;
        const int before = columnOf(sheet, monthsEarlier(latest, changes[i].months));
        for (int row = HeadingRow + 1; row < grid.rowCount(); ++row) {
            const bool isHeading = row >= firstHeading && row < firstHeading + 3;
            if (!isHeading && std::ranges::find(RowsWithoutFigures, row) == std::end(RowsWithoutFigures))
                sheet.write(column, row, change(sheet, row, columnOf(sheet, latest), before));
        }
    }
}

// Sales of segments below the results of eight quarters, and what has changed in the latest of them.
void ShowQuarterlyChangeSection(SectionSheet& sheet)
{
    const QList<int> quarters = sheet.periods(1, sheet.grid.colCount() - 1);
    const int firstHeading = sheet.addHeading("Segmental Break-up");
    sheet.addHeading("Revenues");
    addSales(sheet, quarters);
    addChanges(sheet, *std::ranges::max_element(quarters), firstHeading);
}

const TemplateSectionFile section("SCHEDULEDETROSKAQT", ShowQuarterlyChangeSection);

} // namespace
