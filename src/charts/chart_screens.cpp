#include "charts/chart_screens.h"

#include "charts/frm_graph.h"
#include "charts/share_price_data.h"
#include "charts/stock_return.h"
#include "core/database/connection.h"
#include "core/prices/prices.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/own_programs.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QDir>

namespace {

struct Route
{
    const char* screen; // HCHILD
    const char* routine;
};

const Route Routes[] = {
    {"LATEST EQUITY", "ShowLatestEquity"},
    {"BULK DEALS", "ShowDealScreen"},
    {"EQUITY HISTORY", "ShowEquityHistory"},
    {"BONUS HISTORY", "ShowBonusHistory"},
    {"DIVIDEND HISTORY", "ShowDividendHistory"},
    {"VOLUME", "PeriodVolumeSummary"},
    {"TURNOVER", "PeriodTurnoverSummary"},
    {"MCAP", "PeriodMcapSummary"},
    {"DELIVERABLEVOLUME", "PeriodDeliverableVolumeSummary"},
    {"NO OF TRADES", "PeriodTradesSummary"},
    {"CLOSE PRICE", "PeriodClosePriceSummary"},
    {"SHARE PRICE DATA", "ShowSharePriceData"},
    {"SHARE PRICE TOOLS", "ShowSharePriceTools"},
    {"STOCK RETURN", "ShowStockReturn"},
    {"FUND HOLDINGS", "ShowSharePriceFundHoldings"},
    {"BETA ANALYSIS", "ShowBetaAnalysis"},
    {"EVA", "EvaSheet"},
    {"DERIVATIVES", "ShowDerivatives"},
    {"CHART", "ShowPriceChart"},
};

QString sharePriceRoutine(const ScreenRequest& request)
{
    const QString screen = request.hChild.toUpper();
    if (screen == "DELIVERABLE VOLUME")
        return request.hParent == "SHARE PRICE" ? "ShowDealScreen" : "";
    if (screen.contains("SHARE HOLDING PATTERN"))
        return "ShowShareholdingPattern";
    for (const Route& route : Routes) {
        if (screen == QLatin1String(route.screen))
            return route.routine;
    }
    return {};
}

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

} // namespace

void registerChartScreens(ScreenRegistry& registry)
{
    registry.add("ShowSharePriceModule", ShowSharePriceModule, sharePriceRoutine);
    registry.add("ShowMovingAverageModule", ShowMovingAverageModule,
                 [](const ScreenRequest&) { return QString("ShowMovingAverageGrid"); });
    registry.add("ShowSharePriceData", ShowSharePriceData);
    registry.add("ShowDailyPriceSeries", ShowDailyPriceSeries);
    registry.add("ShowWeeklyPriceSeries", ShowWeeklyPriceSeries);
    registry.add("ShowMonthlyPriceSeries", ShowMonthlyPriceSeries);
    registry.add("ShowYearlyPriceSeries", ShowYearlyPriceSeries);
    registry.add("ShowStockReturn", ShowStockReturn);
    registry.add("ShowPriceChart", ShowPriceChart);
}

ScreenResult ShowSharePriceModule(const ScreenRequest& asked, Desk& desk)
{
    ScreenRequest request = asked;
    request.hChild = asked.hChild.toUpper();

    const QString routine = sharePriceRoutine(request);
    if (routine == "ShowShareholdingPattern")
        request.options.insert("columns", request.hChild.contains("NEW") ? "All" : "Both");
    if (request.hChild == "CHART") {
        const int company = request.code.trimmed().toInt();
        if (const QString folder = chartProgramFolder(); !folder.isEmpty() && company > 0)
            return startChartProgram(folder, company);
    }
    return routine.isEmpty() ? ScreenResult::nothing() : desk.run(routine, request);
}

ScreenResult ShowMovingAverageModule(const ScreenRequest& asked, Desk& desk)
{
    ScreenRequest request = asked;
    request.hChild = asked.hChild.toUpper();
    return exchangeNamed(request.hChild) ? desk.run("ShowMovingAverageGrid", request)
                                         : ScreenResult::nothing();
}
