#include "core/prices/prices.h"
#include "platform/text/date_format.h"
#include "reports/list/chained_choices.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

namespace {

// What was traded of a share, or what it cost: in all, and on average a day. Each table has a row for a
// company, and in it a column for each figure of each period and exchange: WBSUMVOL, WNSUMVOL, FBSUMVOL, ...
struct Measure
{
    const char* routine;
    const char* table;
    const char* ending; // of the columns
    const char* total;  // headings
    const char* average;
    const char* pattern;
    enum { Module, Node, Exchange } caption; // what it begins with or names besides
    const char* rupees = nullptr;            // their unit; null: no money
};
const Measure Measures[] = {
    {"PeriodVolumeSummary", "AVGVOL", "VOL", "Total Volume", "Avg Volume", "0", Measure::Exchange},
    {"PeriodClosePriceSummary", "AVGCLSMCP", "CLOS", "Total Close Price", "Avg Close Price", "0.00",
     Measure::Node, ""},
    {"PeriodDeliverableVolumeSummary", "AVGDELVOL", "DELV", "Total Del.Volume", "Avg Del.Volume", "0",
     Measure::Module},
    {"PeriodTradesSummary", "AVGTRDTVR", "TRD", "Total No. of Trades", "Avg. No. of  Trades", "0",
     Measure::Node},
    {"PeriodTurnoverSummary", "AVGTRDTVR", "VAL", "Total Turnover", "Avg. Turnover", "0", Measure::Node, ""},
    {"PeriodMcapSummary", "AVGCLSMCP", "MCAP", "Total MCap", "Avg.Mcap", "0.00", Measure::Module, "Cr."},
};

// Each ends on the latest trading day.
const QList<ListLine> Periods{{"W", "Weekly"},    {"F", "Fornightly"},  {"M", "Monthly"},
                              {"Q", "Quarterly"}, {"H", "Half Yearly"}, {"Y", "Yearly"}};

QString sqlFor(const Measure& measure, Exchange exchange)
{
    const QString ending = measure.ending;
    const bool isVolume = ending == "VOL"; // whose table has names of its own
    const QString infix = exchange == Exchange::Nse ? "N" : isVolume ? "B" : "";
    QString sql = "SELECT \"DATE\"";
    for (const ListLine& period : Periods) {
        const QString average = isVolume && period.key == "Y" ? "AVGM" : "AVG";
        const std::pair<QString, QString> columns[] = {
            {"SUM" + ending, "TOTAL"}, {average + ending, "AVERAGE"}, {isVolume ? "NODAYS" : "DAY", "DAYS"}};
        for (const auto& [column, name] : columns)
            sql += ", COALESCE(" + period.key + infix + column + ", 0) AS " + period.key + name;
    }
    return sql + " FROM " + measure.table + " WHERE CO_CODE = :CODE";
}

void setCaption(TfrmSharePrice& window, const Measure& measure, const QString& exchange, const QDate& day)
{
    const ScreenRequest& shown = window.identity();
    const QString node = " " + shown.hParent + "  >>  " + shown.hChild + " >> ";
    if (measure.caption == Measure::Node)
        window.setViewCaption(node + shown.coName + " ");
    else if (measure.caption == Measure::Exchange)
        window.setViewCaption(node + exchange + " >> " + shown.coName + " as on (" +
                              formatDate(day, u"dd/MM/yyyy") + ")");
}

// Options: "exchange". The window's identity also has the day of the figures, "asOn".
ScreenResult showSummary(const Measure& measure, const ScreenRequest& asked, Desk& desk)
{
    const int company = asked.code.trimmed().toInt();
    const Exchange exchange = exchangeNamed(asked.options.value("exchange").toString())
                                  .value_or(GetStockExchange(company).value_or(Exchange::Nse));
    const TRecordSet figures = readList(sqlFor(measure, exchange), asked);
    if (figures.RecordCount() == 0)
        return ScreenResult::noData();
    ScreenRequest request = asked;
    request.options.insert("exchange", exchangeName(exchange));
    request.options.insert("asOn", figures.FieldByNameAsDate("DATE"));

    const ListScreen list{.fields = {{},
                                     {measure.total, "*TOTAL", measure.pattern},
                                     {measure.average, "*AVERAGE", measure.pattern},
                                     {"No. Of Days", "*DAYS", "0"}},
                          .lines = Periods};
    GridDocument grid = listGrid(list, request, figures);
    grid.setColumnFormat(0, {.bold = true});
    auto* window = openGrid<TfrmSharePrice>(request, desk, grid);
    if (measure.rupees)
        window->stayInRupees(measure.rupees);
    setCaption(*window, measure, exchangeName(exchange), figures.FieldByNameAsDate("DATE"));
    showChoices(
        *window,
        {{.list = "cmbAdjustment", .option = "exchange", .entries = ChoiceEntries{{"BSE", "NSE"}}.always()}},
        "BtnGo2");
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    for (const Measure& measure : Measures) {
        registry.add(measure.routine, [&measure](const ScreenRequest& request, Desk& desk) {
            return showSummary(measure, request, desk);
        });
    }
});

} // namespace
