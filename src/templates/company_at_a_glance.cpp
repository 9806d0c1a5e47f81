#include "core/prices/risk.h"
#include "core/session/session.h"
#include "reports/screen_registry.h"
#include "templates/window/open_template.h"

namespace {

const TemplateKey Key{"SCHEDULEFMT", "SCHEDULEDET"};
constexpr int LogoRows = 4;

// Names and addresses in the middle, notes on the left, figures on the right.
Qt::Alignment alignmentOf(const QString& table)
{
    return table == "BONUS"                           ? Qt::AlignLeft
           : table == "COMPDATA" || table == "MASTER" ? Qt::AlignHCenter
                                                      : Qt::AlignRight;
}

// A long name leaves its house to a second line.
void breakName(GridDocument& grid)
{
    constexpr int nameRow = 5;
    constexpr int longest = 30; // in a line
    const QString name = grid.text(0, nameRow);
    const qsizetype house = name.indexOf("HOUSE");
    if (name.size() <= longest || house <= 0)
        return;
    grid.setText(0, nameRow, name.first(house).trimmed() + "\n" + name.sliced(house));
}

// Over the year up to the latest price, beside its caption.
void writeBeta(GridDocument& grid, int company)
{
    for (int column = 0; column + 1 < grid.colCount(); ++column) {
        const int row = grid.findRow(u"Beta-Sensex", column);
        if (row < 0)
            continue;
        const DateRange year = daysUpToLastPrice(Exchange::Bse, company);
        grid.setText(column + 1, row, riskText(CalcBeta(Exchange::Bse, SensexCode, company, year)));
        grid.setAlign(column + 1, row, Qt::AlignRight);
    }
}

ScreenResult ShowCompanyAtAGlance(const ScreenRequest& request, Desk& desk)
{
    TemplateOptions options;
    options.followsMoney = true;
    TemplateLayout layout = readTemplate(*g_Connection, Key, options);
    for (TemplateField& field : layout.fields)
        field.align = alignmentOf(field.table);
    const int company = request.code.trimmed().toInt();
    TemplateReport report = fillTemplate(*g_Connection, layout, company);
    writeBeta(report.grid, company);
    report.grid.setColWidth(0, 120);
    breakName(report.grid);

    report.header = {.logo = QRect(0, 0, 1, LogoRows), .hasMessage = true, .hasComment = true};
    return ScreenResult::window(openTemplate(request, desk, std::move(report)));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyAtAGlance", ShowCompanyAtAGlance);
});

} // namespace
