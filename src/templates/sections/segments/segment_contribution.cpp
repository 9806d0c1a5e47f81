#include "core/figures/segment_figures.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int HeadingRow = 2; // of the template

const SegmentItem Sales = segmentItem("STOSEG", "STO");
const SegmentItem Results = segmentItem("PBTSEG", "PBT");
const SegmentItem Capital = segmentItem("CAPSEG", "CAP");

using Value = std::function<Number(const QString& segment, int period)>;

class SegmentContribution
{
public:
    explicit SegmentContribution(SectionSheet& sheet)
        : m_sheet(sheet), m_periods(sheet.periods(1, sheet.grid.colCount() - 1)),
          m_figures(sheet.company.database(), sheet.company.company(),
                    {.name = sheet.company.accounts() == Accounts::Consolidated ? "CONSEGMENTRESULT"
                                                                                : "SEGMENTRESULT",
                     .results = "Q"})
    {
    }

    void write()
    {
        const Value sales = of(Sales), results = of(Results), capital = of(Capital);
        const auto perCent = [](const Value& part, const Value& whole) {
            return [part, whole](const QString& segment, int period) {
                const Number base = whole(segment, period);
                return base && base.value() == 0 ? Number(0) : ratio(part(segment, period), base) * 100;
            };
        };
        const BlockRow total{"Total", [](auto& c) { return c.total(); }, "0.00", true};

        const int first = m_sheet.addHeading("Segmental Break-up") + 1;
        addList("Segment Revenues", Sales, sales,
                {total,
                 {"Less: Inter-Seg revenue", [this](auto& c) { return ofCompany("ISR", c.period()); }},
                 {"Total", [](auto& c) { return c.row("Total") - c.row("Less: Inter-Seg revenue"); }, "0.00",
                  true},
                 {}});
        addList("Segment EBIT", Results, results,
                {total,
                 {"Unallocated Exp", [this](auto& c) { return ofCompany("OTHEXP", c.period()); }},
                 {"% of VoP",
                  [](auto& c) {
                      const Number production = c["CONQUARTERLY.STO"] + c["CONQUARTERLY.STOCK_ADJ"];
                      return ratio(c.row("Unallocated Exp"), production * Millions) * 100;
                  },
                  "0.00", true},
                 {}});
        addList("Capital Employed", Capital, capital, {total});
        addList("EBIT Margin %", Sales, perCent(results, sales));
        addList("EBIT/Capital Employed", Capital, perCent(results, capital),
                {{"Total",
                  [this, whole = perCent(totalOf(Results), totalOf(Capital))](auto& c) {
                      return m_figures.has(c.period()) ? whole({}, c.period()) : Number::emptyField();
                  },
                  "0.00", true}});
        addList("Segment Revenue Contribution", Sales, perCent(sales, totalOf(Sales)));
        addList("Segment EBIT Contribution", Results, perCent(results, totalOf(Results)));
        for (int column = 3; column < m_sheet.grid.colCount(); ++column) {
            if (m_sheet.grid.text(column, HeadingRow) == "Change (%)")
                addChange(column, first);
        }
    }

private:
    Value of(const SegmentItem& item)
    {
        return [this, item](const QString& segment, int period) {
            return m_figures.figure(item, segment, period) * Millions;
        };
    }
    Value totalOf(const SegmentItem& item)
    {
        return [this, item](const QString&, int period) { return m_figures.total(item, period) * Millions; };
    }
    Number ofCompany(const char* column, int period)
    {
        if (!m_figures.has(period))
            return Number::emptyField();
        return (m_figures.figure(column, period) + 0) * Millions;
    }

    void addList(const QString& caption, const SegmentItem& item, const Value& value,
                 const QList<BlockRow>& below = {})
    {
        QList<BlockRow> rows;
        for (const QString& segment : m_figures.names(item, m_periods))
            rows << BlockRow{segment, [this, value, segment](auto& c) {
                                 return m_figures.has(c.period()) ? value(segment, c.period())
                                                                  : Number::emptyField();
                             }};
        m_sheet.addHeading(caption);
        m_sheet.addBlock(rows + below, m_periods);
    }

    // Of the period two columns before against that of the column between.
    void addChange(int column, int firstRow)
    {
        for (int row = firstRow; row < m_sheet.grid.rowCount(); ++row) {
            const Number change = growth(m_sheet.shown(column - 2, row), m_sheet.shown(column - 1, row));
            if (change)
                m_sheet.write(column, row, change);
        }
    }

    SectionSheet& m_sheet;
    QList<int> m_periods;
    SegmentFigures m_figures;
};

void ShowSegmentContributionSection(SectionSheet& sheet)
{
    SegmentContribution(sheet).write();
}

const TemplateSectionFile standalone("SCHEDULEDETKELVANES", ShowSegmentContributionSection);
const TemplateSectionFile consolidated("SCHEDULEDETKELVANE", ShowSegmentContributionSection,
                                       Accounts::Consolidated);

} // namespace
