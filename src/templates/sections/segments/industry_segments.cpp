#include "core/figures/segment_figures.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int Quarters = 8; // from the first column on, the oldest first

const SegmentItem Sales = segmentItem("STOSEG", "STO");
const SegmentItem Results = segmentItem("PBTSEG", "PBT");
const SegmentItem Capital = segmentItem("CAPSEG", "CAP");

using Value = std::function<Number(const BlockColumn&)>;

// A figure in all columns, with the rows that say how it has changed.
QList<BlockRow> withChanges(const BlockRow& row)
{
    const Value value = row.value;
    return {row,
            {"% change (YoY)", [value](auto& c) { return growth(value(c), value(c.quartersBefore(4))); }},
            {"% change (QoQ)", [value](auto& c) {
                 return c.isFirst() ? Number::emptyField() : growth(value(c), value(c.quartersBefore(1)));
             }}};
}

class IndustrySegments
{
public:
    explicit IndustrySegments(SectionSheet& sheet)
        : m_sheet(sheet), m_quarters(sheet.periods(1, Quarters)),
          m_figures(sheet.company.database(), sheet.company.company(),
                    {.name = sheet.company.accounts() == Accounts::Consolidated ? "CONSEGMENTRESULT"
                                                                                : "SEGMENTRESULT",
                     .results = "Q"}),
          m_segments(m_figures.names(Sales, m_quarters))
    {
    }

    void write()
    {
        if (m_segments.isEmpty())
            return;
        addNames("Sales Volume");
        addNames("Gross Realisations");
        m_sheet.addHeading({});
        m_sheet.addHeading("Segmental Break-up");
        m_sheet.addHeading({});
        addSales();
        addResults();
        addCapital();
    }

private:
    Value of(const SegmentItem& item, const QString& segment)
    {
        return [this, item, segment](const BlockColumn& c) {
            return m_figures.figure(item, segment, c.period()) * Millions;
        };
    }
    Value total(const SegmentItem& item)
    {
        return [this, item](const BlockColumn& c) { return m_figures.total(item, c.period()) * Millions; };
    }
    // Between the segments; nothing told is nothing sold.
    Number sold(const BlockColumn& c) { return (m_figures.figure("ISR", c.period()) + 0) * Millions; }

    void addNames(const QString& caption) // for figures that the database doesn't have
    {
        m_sheet.addHeading(caption);
        QList<BlockRow> rows;
        for (const QString& segment : std::as_const(m_segments))
            rows << BlockRow{segment};
        m_sheet.addBlock(rows << BlockRow{}, m_quarters);
    }

    void addSales()
    {
        const Value gross = total(Sales);
        const Value net = [this, gross](auto& c) { return gross(c) - sold(c); };
        QList<BlockRow> rows;
        for (const QString& segment : std::as_const(m_segments)) {
            const Value sales = of(Sales, segment);
            rows << withChanges({segment, sales})
                 << BlockRow{"Revenue Mix  (%)", [=](auto& c) { return ratio(sales(c), gross(c)) * 100; }}
                 << BlockRow{};
        }
        rows.removeLast();
        rows << withChanges({"Gross total revenues", gross}) << BlockRow{}
             << BlockRow{"Inter Segmental Revenue", [this](auto& c) { return sold(c); }} << BlockRow{}
             << withChanges({"Net total reveunues", net}) << BlockRow{} << BlockRow{};
        m_sheet.addHeading("Segment Revenues");
        m_sheet.addBlock(rows, m_quarters);
    }

    void addResults()
    {
        QList<BlockRow> rows;
        for (const QString& segment : m_figures.names(Results, m_quarters)) {
            const Value sales = of(Sales, segment), results = of(Results, segment);
            rows << BlockRow{segment, results}
                 << BlockRow{"Margins (%)", [=](auto& c) { return ratio(results(c), sales(c)) * 100; }}
                 << BlockRow{};
        }
        const Value sales = total(Sales), results = total(Results);
        rows << BlockRow{"Total profits", results}
             << BlockRow{"Margins (%)",
                         [=, this](auto& c) { return ratio(results(c), sales(c) - sold(c)) * 100; }}
             << BlockRow{} << BlockRow{};
        m_sheet.addHeading("Segmental results");
        m_sheet.addBlock(rows, m_quarters);
    }

    void addCapital()
    {
        QList<BlockRow> rows;
        for (const QString& segment : m_figures.names(Capital, m_quarters))
            rows << withChanges({segment, of(Capital, segment)}) << BlockRow{};
        rows << withChanges({"Total Capital Employed", total(Capital), "0.00", true});
        m_sheet.addHeading("Capital Employed");
        m_sheet.addBlock(rows, m_quarters);
    }

    SectionSheet& m_sheet;
    QList<int> m_quarters;
    SegmentFigures m_figures;
    QStringList m_segments;
};

void ShowIndustrySegmentSection(SectionSheet& sheet)
{
    IndustrySegments(sheet).write();
}

const TemplateSectionFile standalone("SCHEDULEDETINDSEC", ShowIndustrySegmentSection);
const TemplateSectionFile consolidated("SCHEDULEDETINDSECCONS", ShowIndustrySegmentSection,
                                       Accounts::Consolidated);

} // namespace
