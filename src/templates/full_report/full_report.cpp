#include "templates/full_report/full_report.h"

#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/desk.h"
#include "templates/window/open_template.h"

namespace {

constexpr int Years = 7;

struct Report
{
    Accounts accounts;
    QString title; // after the company's name
};

TemplateReport fill(const Report& report, const ScreenRequest& request)
{
    TemplateReport filled;
    GridDocument& grid = filled.grid;
    CompanyFigures company(*g_Connection, request.code.trimmed().toInt(), report.accounts);
    SectionSheet sheet(grid, company);
    sheet.missing.clear();
    const QList<int> shown = company.years().mid(0, Years);
    const QList<int> years = company.years().mid(0, Years + 1); // one more to compare with
    grid.setRowCount(0);
    grid.setColCount(Years + 2);

    sheet.addHeading(request.coName + report.title);
    sheet.addPeriods({}, shown);
    grid.setFixedRows(2);
    for (int i = 0; i < shown.size(); ++i)
        grid.setColData(i + 1, {.period = shown.at(i)});
    const struct
    {
        const char* name;
        void (*add)(SectionSheet& sheet, const QList<int>& years);
        const QList<int>& years;
    } parts[] = {{"Segmental Break-up", addSegments, shown},
                 {"Profit and Loss Account", addProfitAndLoss, years},
                 {"Balance Sheet", addBalanceSheet, years},
                 {"Cash Flow", addCashFlow, years},
                 {"Ratios", addRatios, years},
                 {"Valuation", addValuation, shown}};
    for (const auto& part : parts)
        sheet.addPart(part.name, [&] { part.add(sheet, part.years); });

    grid.setColCount(int(shown.size()) + 1);
    return filled;
}

ScreenRegistry::Opener fullReport(const Report& report)
{
    return [report](const ScreenRequest& request, Desk& desk) {
        const bool isAnew = request.rebuild || !request.currency.isEmpty();
        if (auto* open = isAnew ? nullptr : desk.findWindow<TfrmFinTemplate>(request))
            return open->upToDate();
        TfrmFinTemplate* window = openTemplate(request, desk, fill(report, request));
        window->stayInRupees("Mn.");
        return ScreenResult::window(window);
    };
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowStandaloneFullReport",
                 fullReport({Accounts::Standalone, " - Standalone ( Rs. In Million) "}));
    registry.add("ShowConsolidatedFullReport",
                 fullReport({Accounts::Consolidated, " - Consoildated ( Rs. In Million) "}));
});

} // namespace

void addAccounts(SectionSheet& sheet, std::span<const BlockRow> rows, const QList<int>& years)
{
    QList<BlockRow> shown(rows.begin(), rows.end());
    if (sheet.company.accounts() == Accounts::Standalone)
        shown.removeIf([](const BlockRow& row) { return row.caption.startsWith("Minorit"); });
    sheet.addBlock(shown, years);
}
