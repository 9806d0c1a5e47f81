#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "templates/engine/proximity_returns.h"
#include "templates/engine/years_in_millions.h"
#include "templates/sections/template_section.h"
#include "templates/window/open_template.h"

namespace {

// Templates that are no tables of sections and cells, or not these alone.
constexpr struct
{
    const char* format;
    const char* routine;
} OwnRoutines[] = {{"SCHEDULEFMTPELMORA", "ShowProfileTemplate"},
                   {"SCHEDULEFMTNOSTREL", "ShowStandaloneFullReport"},
                   {"CONSCHEDULEFMTNOSTREL", "ShowConsolidatedFullReport"}};

const char* const Delivery = "DisplayCustomScreendelivery";

// Which routine serves a node below "Customised Screens".
QString customScreenRoutine(const ScreenRequest& request)
{
    const QString format = request.hChild.section('~', 0, 0).trimmed();
    if (request.dChild.toUpper() == "CONSOLIDATED SNAPSHOT" || format.toUpper() == "CONSOLIDATEDSNAPSHOT")
        return "ShowConsolidatedSnapshot";
    if (request.dChild == "DELIVERY DETAILS")
        return Delivery;
    if (!request.hChild.contains('~'))
        return request.module == "COMPANY" ? "ShowCustomLayout" : "RunCustomScreen";
    for (const auto& own : OwnRoutines) {
        if (format == QLatin1String(own.format))
            return own.routine;
    }
    return "ShowTemplateReport";
}

ScreenResult ShowCustomScreen(const ScreenRequest& request, Desk& desk)
{
    return desk.run(customScreenRoutine(request), request);
}

QString displayType(int company)
{
    const QString type =
        g_Connection->selectValue("SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?", {company})
            .toString()
            .trimmed()
            .toUpper();
    return type == "BANK" ? type : "GEN";
}

void finish(GridDocument& grid, const TemplateLayout& layout)
{
    constexpr int totals = 2;
    constexpr int shadedEach = 5;
    if (layout.options.roundsTotals) {
        for (int column = 1; column < grid.colCount(); ++column) {
            if (const std::optional<double> figure = grid.number(column, totals))
                grid.setNumber(column, totals, *figure, "0");
        }
    }
    for (int column = 0; layout.options.shadesCaptions && column < grid.colCount(); column += shadedEach)
        grid.setColumnFormat(column, {.background = QColor(0xFFF3EC)});
}

const char* const AreReturnsShown = "areReturnsShown"; // the user asks for them by Go
const QString Proximity = "proximity";                 // option of the request: for how many days he did

void showProximity(TfrmFinTemplate& window, const TemplateLayout& layout)
{
    if (!markProximityReturns(layout, window.document()))
        return;
    OptionBar& bar = *window.pnlBottom;
    auto* range = bar.get<ListCombo>("CmbProximity");
    if (!bar.control("LblProxmity")) {
        constexpr int mostDays = 20;
        QStringList days;
        for (int day = 0; day <= mostDays; ++day)
            days << QString::number(day);
        range->setEntries(days);
        range->selectText(days.first());
        bar.addLabel("LblProxmity", "Set the Proximity Range");
    }
    const auto go = [&window, range] {
        fillProximityReturns(*g_Connection, window.identity().code.trimmed().toInt(), range->index(),
                             window.document());
        range->setProperty(AreReturnsShown, true);
        window.setChosen(Proximity, range->currentText());
        return ScreenResult::nothing();
    };
    const QString asked = window.request().options.value(Proximity).toString();
    if ((!asked.isEmpty() && range->selectText(asked)) || range->property(AreReturnsShown).toBool())
        go();
    window.setGo(go, "Btproximity");
    bar.showControls({"LblProxmity", "CmbProximity", "Btproximity"});
}

// A company's report as two tables lay it out, with the section that its template has besides.
TfrmFinTemplate* showReport(const TemplateKey& key, const ScreenRequest& request, Desk& desk)
{
    const int company = request.code.trimmed().toInt();
    const TemplateOptions options = templateOptions(key);
    const TemplateLayout layout =
        readTemplate(*g_Connection, key, options, options.byDisplayType ? displayType(company) : QString());
    TemplateReport report = fillTemplate(*g_Connection, layout, company);
    finish(report.grid, layout);
    writeTemplateSection(key.detail, *g_Connection, company, report);
    if (options.inMillions)
        ApplyCurrOptColumn(report.grid, layout);

    TfrmFinTemplate* window = openTemplate(request, desk, std::move(report));
    window->stayInRupees(options.inMillions || options.tellsMillions ? "Mn." : "Cr.");
    showProximity(*window, layout);
    return window;
}

const ScreenNode Nodes[] = {{"", "", "", "ShowCustomScreen"}}; // whatever the data have

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add({"CUSTOMISED SCREENS", Nodes});
    registry.add("ShowCustomScreen", ShowCustomScreen, customScreenRoutine);
    registry.add("ShowTemplateReport", templateScreen(showReport));
});

} // namespace
