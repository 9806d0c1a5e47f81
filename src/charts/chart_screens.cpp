#include "core/database/connection.h"
#include "core/groups/group_list.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/own_programs.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QDir>

namespace {

const ScreenNode Nodes[] = {
    {"", "SHARE PRICE", "DELIVERABLE VOLUME", "ShowDealScreen"},
    {"", "", "SHARE HOLDING PATTERN*", "ShowShareholdingPattern"},
    {"", "", "LATEST EQUITY", "ShowLatestEquity"},
    {"", "", "BULK DEALS", "ShowDealScreen"},
    {"", "", "EQUITY HISTORY", "ShowEquityHistory"},
    {"", "", "BONUS HISTORY", "ShowBonusHistory"},
    {"", "", "DIVIDEND HISTORY", "ShowDividendHistory"},
    {"", "", "VOLUME", "PeriodVolumeSummary"},
    {"", "", "TURNOVER", "PeriodTurnoverSummary"},
    {"", "", "MCAP", "PeriodMcapSummary"},
    {"", "", "DELIVERABLEVOLUME", "PeriodDeliverableVolumeSummary"},
    {"", "", "NO OF TRADES", "PeriodTradesSummary"},
    {"", "", "CLOSE PRICE", "PeriodClosePriceSummary"},
    {"", "", "SHARE PRICE DATA", "ShowSharePriceData"},
    {"", "", "SHARE PRICE TOOLS", "ShowSharePriceTools"},
    {"", "", "STOCK RETURN", "ShowStockReturn"},
    {"", "", "FUND HOLDINGS", "ShowSharePriceFundHoldings"},
    {"", "", "BETA ANALYSIS", "ShowBetaAnalysis"},
    {"", "", "EVA", "EvaSheet"},
    {"", "", "DERIVATIVES", "ShowDerivatives"},
    {"", "", "CHART", "ShowPriceChart"},
};
const ScreenNode MovingAverageNodes[] = {{"", "", "BSE|NSE", "ShowMovingAverageGrid"}};
const ScreenNode ToolNodes[] = {{"", "", "DCF ANALYSIS", "ShowDCFAnalysis"}};

// The folder of the separate chart program, where the installation has one.
QString chartProgramFolder()
{
    const bool isActive = !g_Connection
                               ->selectValue("SELECT TPCID FROM TPCMAS WHERE UPPER(TPCEXE) = 'QUORINCHARTS' "
                                             "AND ACTIVE = 'T'")
                               .isNull();
    return isActive ? GetRegistryValue("Quorincharts") : QString();
}

ScreenResult startChartProgram(const QString& folder, int company)
{
    static QPointer<OwnPrograms> programs = new OwnPrograms(qApp);
    const QString failure = programs->start(QDir(folder).filePath("Quorincharts.exe"),
                                            {"BSE" + QString::number(company)}, folder);
    return failure.isEmpty() ? ScreenResult::nothing() : ScreenResult::message(failure);
}

// The tool button of the program: always this one, where the tree's node may also show the program's own
// chart.
ScreenResult TlBtnQuorinChartClick(const ScreenRequest&, Desk& desk)
{
    const Selection company = desk.selection();
    const int code = GroupList::isCompany(company.module) ? company.code.toInt() : 0;
    if (code <= 0)
        return ScreenResult::message("Select a Company");
    const QString folder = chartProgramFolder();
    return folder.isEmpty() ? ScreenResult::message("QuorinCharts Exe not found at the specific Path")
                            : startChartProgram(folder, code);
}

// Where the installation has the chart program, that shows the chart of a company.
std::optional<ScreenResult> startChart(ScreenRequest& request, Desk&)
{
    const int company = request.code.trimmed().toInt();
    if (request.hChild != "CHART" || company <= 0)
        return std::nullopt;
    const QString folder = chartProgramFolder();
    return folder.isEmpty() ? std::nullopt : std::optional(startChartProgram(folder, company));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSharePriceModule",
                 {"EQUITY|SHARE PRICE|SHAREHOLDING PATTERN|AVERAGES", Nodes, startChart});
    registry.add("ShowMovingAverageModule", {"MOVING AVERAGE", MovingAverageNodes});
    registry.add({"QX ANALYTICAL TOOL", ToolNodes});
    registry.add("TlBtnQuorinChartClick", TlBtnQuorinChartClick);
});

} // namespace
