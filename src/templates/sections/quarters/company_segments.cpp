#include "core/figures/segment_years.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/section_sheet.h"
#include "templates/sections/quarters/company_profile.h"

namespace {

constexpr int Years = 5;
const QString Indent = "      ";

} // namespace

void addSegmentFinance(SectionSheet& sheet)
{
    SegmentYears segments(sheet.company.database(), sheet.company.company());
    const QList<BookPeriod> latest = segments.latest(Years);
    if (latest.isEmpty())
        return;
    QList<int> years;
    for (const BookPeriod& year : latest)
        years << year.period;

    QList<BlockRow> rows;
    const auto add = [&](const QString& caption, const LayoutRow& row) {
        rows << BlockRow{caption, [&segments, row](auto& c) { return segments.figure(row, c.period()); }};
        if (row.field.isEmpty())
            rows.last().value = {};
    };
    for (const LayoutRow& row : segments.rows()) {
        add(row.opens ? row.caption : Indent + row.caption, row);
        if (!row.opens)
            continue;
        QList<LayoutRow> items = segments.subItems(row, years);
        std::ranges::reverse(items); // the last segment comes first here
        for (const LayoutRow& item : std::as_const(items))
            add(Indent + item.caption, item);
    }
    sheet.addRows(1);
    sheet.addHeading("Segment Finance");
    const int header = sheet.addPeriods({}, years);
    for (int i = 0; i < latest.size(); ++i)
        sheet.grid.setText(i + 1, header,
                           QString("%1(%2)").arg(latest.at(i).period).arg(latest.at(i).months));
    sheet.missing.clear();
    sheet.addBlock(rows, years);
}
