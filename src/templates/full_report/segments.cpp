#include "core/figures/segment_figures.h"
#include "templates/full_report/full_report.h"

namespace {

const SegmentItem Sales = segmentItem("STOSEG", "STO");
const SegmentItem Results = segmentItem("STOSEG", "PBIT");
const QString Total = "TOTAL";

class Segments
{
public:
    explicit Segments(CompanyFigures& company)
        : m_table(company.accounts() == Accounts::Consolidated ? "CONSEG" : "FINSEG"),
          m_products(company.database(), company.company(), {.name = m_table}), m_company(m_products)
    {
        if (!m_products.periods().isEmpty())
            return;
        // Some tell their segments by place alone, and the company's own figures beside them.
        const int kind = segmentKinds(company.database(), company.company(), m_table).value(0);
        m_company = SegmentFigures(company.database(), company.company(), {.name = m_table, .kind = kind});
    }

    QStringList names(const QList<int>& years)
    {
        QStringList names = m_products.names(Sales, years);
        return names.isEmpty() ? names : names << Total;
    }
    Number sales(const QString& segment, int year) { return of(Sales, segment, year); }
    Number result(const QString& segment, int year) { return of(Results, segment, year); }
    Number margin(const QString& segment, int year)
    {
        return ratio(result(segment, year), sales(segment, year)) * 100;
    }
    Number ofCompany(const QString& column, int year) { return m_company.figure(column, year) * Millions; }

private:
    Number of(const SegmentItem& item, const QString& segment, int year)
    {
        return Millions *
               (segment == Total ? m_products.total(item, year) : m_products.figure(item, segment, year));
    }

    QString m_table;
    SegmentFigures m_products;
    SegmentFigures m_company;
};

} // namespace

void addSegments(SectionSheet& sheet, const QList<int>& years)
{
    Segments segments(sheet.company);
    const QStringList names = segments.names(years);
    const auto addList = [&](Number (Segments::*value)(const QString&, int)) {
        QList<BlockRow> rows;
        for (const QString& name : names)
            rows << BlockRow{
                name, [&segments, value, name](auto& c) { return (segments.*value)(name, c.period()); }};
        sheet.addBlock(rows, years);
    };
    const auto ofCompany = [&segments](const char* column) {
        return [&segments, column](auto& c) { return segments.ofCompany(column, c.period()); };
    };
    const BlockRow toProfit[] = {
        {"Less : Interest Expense", ofCompany("INT")},
        {"Other unalllocable income/(expense)",
         [&](auto& c) {
             const auto of = [&](const char* column) { return segments.ofCompany(column, c.period()); };
             return (of("OTHEXP") + of("PLOINC")).whole();
         }},
        {"Extraordinary items", ofCompany("EOIE")},
        {"PBT",
         [](auto& c) {
             return c.row(Total).whole() - c.row("Less : Interest Expense") +
                    c.row("Other unalllocable income/(expense)") + c.row("Extraordinary items");
         }},
        {"Tax", [&](auto& c) { return c.row("PBT") - segments.ofCompany("NP", c.period()); }},
        {"PAT", ofCompany("NP")},
    };

    sheet.addHeading("Segmental Break-up");
    sheet.addHeading("Revenues");
    addList(&Segments::sales);
    sheet.addHeading("PBIT");
    addList(&Segments::result);
    sheet.addBlock(toProfit, years);
    sheet.addHeading("Margins");
    sheet.missing = "-";
    addList(&Segments::margin);
    sheet.missing.clear();
}
