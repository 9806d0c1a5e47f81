#include "core/figures/segment_figures.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/growth_rows.h"
#include "templates/sections/template_section.h"

namespace {

const QString Total = "TOTAL";

// Columns of the template, and where their segments stand.
struct Columns
{
    int first;
    int count;
    SegmentTable table;
    SegmentItem sales;
    SegmentItem results;
};

struct BreakUp
{
    QString sales;
    QString results;
    QString margins;
    double unit; // 1: in crores
    QList<Columns> columns;
};

class Source
{
public:
    Source(SectionSheet& sheet, const Columns& columns, double unit)
        : periods(sheet.periods(columns.first, columns.count)), columns(columns), m_unit(unit),
          m_figures(sheet.company.database(), sheet.company.company(), columns.table)
    {
    }

    QStringList names() { return m_figures.names(columns.sales, periods); }
    Number sales(const QString& segment, int period) { return figure(columns.sales, segment, period); }
    Number results(const QString& segment, int period) { return figure(columns.results, segment, period); }
    Number share(const QString& segment, int period)
    {
        return ratio(sales(segment, period), sales(Total, period)) * 100;
    }
    Number margin(const QString& segment, int period)
    {
        return ratio(results(segment, period), sales(segment, period)) * 100;
    }

    const QList<int> periods;
    const Columns columns;

private:
    Number figure(const SegmentItem& item, const QString& segment, int period)
    {
        if (!m_figures.has(period))
            return Number::emptyField();
        return m_unit *
               (segment == Total ? m_figures.total(item, period) : m_figures.figure(item, segment, period));
    }

    double m_unit;
    SegmentFigures m_figures;
};

// Four lists of the same segments, each with its total.
void addBreakUp(SectionSheet& sheet, const BreakUp& breakUp)
{
    std::vector<Source> sources;
    QStringList segments;
    for (const Columns& columns : breakUp.columns) {
        sources.emplace_back(sheet, columns, breakUp.unit);
        for (const QString& name : sources.back().names()) {
            if (!segments.contains(name, Qt::CaseInsensitive))
                segments << name;
        }
    }
    if (segments.isEmpty())
        return;
    segments << Total;

    const std::pair<QString, Number (Source::*)(const QString&, int)> lists[] = {
        {breakUp.sales, &Source::sales},
        {"% to total", &Source::share},
        {breakUp.results, &Source::results},
        {breakUp.margins, &Source::margin},
    };
    sheet.addHeading({});
    sheet.addHeading("Segmental Break-up");
    for (const auto& [caption, value] : lists) {
        if (caption != breakUp.sales)
            sheet.addHeading({});
        sheet.addHeading(caption);
        const int first = sheet.addRows(int(segments.size()));
        for (Source& source : sources) {
            QList<BlockRow> rows;
            for (const QString& segment : std::as_const(segments))
                rows << BlockRow{segment, [&source, value, segment](auto& c) {
                                     return (source.*value)(segment, c.period());
                                 }};
            sheet.fillBlock(first, rows, source.periods, source.columns.first);
        }
    }
}

const SegmentItem Sales = segmentItem("STOSEG", "STO");
const SegmentItem Results = segmentItem("PBTSEG", "PBT");

void ShowQuarterlyTrendSegmentSection(SectionSheet& sheet)
{
    addBreakUp(sheet, {"Segment Revenues",
                       "Segment EBIT",
                       "EBIT Margins",
                       Millions,
                       {{1, 8, {.name = "SEGMENTRESULT", .results = "Q"}, Sales, Results},
                        {9, 1, {.name = "SEGMENTRESULT", .results = "F"}, Sales, Results}}});
    StyleGrowthRows(sheet.grid);
}

void ShowConsolidatedSegmentSection(SectionSheet& sheet)
{
    sheet.grid.setRowHeight(sheet.grid.rowCount() - 1, 0);
    addBreakUp(sheet, {"Revenues",
                       "PBIT",
                       "Margins",
                       1,
                       {{1, 3, {.name = "CONSEG"}, Sales, segmentItem("STOSEG", "PBIT")},
                        {6, 4, {.name = "CONSEGMENTRESULT", .results = "Q"}, Sales, Results}}});
}

const TemplateSectionFile trend("SCHEDULEDETQTRLYTREND", ShowQuarterlyTrendSegmentSection);
const TemplateSectionFile consolidated("SCHEDULEDETQUISTRAL", ShowConsolidatedSegmentSection,
                                       Accounts::Consolidated);

} // namespace
