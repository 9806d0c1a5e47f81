#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/list_combo.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"
#include "reports/column_headings.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

#include <span>

namespace {

// Each price table has a procedure for each kind of period: DAILY_DLYPRICEBSE, ...
struct Period
{
    const char* name;
    const char* procedure;
    const char* display;    // layout of the headings
    const char* dateFormat; // of the first column; empty: the procedure names the year
};
const Period Periods[] = {{"Daily", "DAILY_", "D", "dd/MM/yyyy"},
                          {"Weekly", "WEEKLY_", "W", "dd/MM/yyyy"},
                          {"Monthly", "MONTHLY_", "W", "yyyyMM"},
                          {"Yearly", "YEARLY_", "W", ""}};

struct Column
{
    const char* field;
    const char* pattern;
    double divisor = 1;
    bool emptyWhenZero = false;
};
const Column PeriodColumns[] = {{"OFIRST_OF_OPEN", "0.00"},
                                {"OMAX_OF_HIGH", "0.00"},
                                {"OMIN_OF_LOW", "0.00"},
                                {"OLAST_OF_CLOSE", "0.00"},
                                {"OSUM_OF_VOLUME", "0"},
                                {"OSUM_OF_TRADES", "0"},
                                {"OSUM_OF_NET_TURNOVER", "0.00", 1000, true},
                                {"OLAST_OF_DMCAP", "0.00"},
                                {"OAVG_OF_CLOSE", "0.00"},
                                {"OAVG_OF_VOLUME", "0.00"},
                                {"OAVG_OF_NET_TURNOVER", "0.00", 1000, true}};
constexpr int DailyColumns = 8; // a day has no averages

struct MarketIndex
{
    QString name;
    QString code;
};

QList<MarketIndex> marketIndices()
{
    QList<MarketIndex> indices;
    for (TRecordSet row = g_Connection->select(
             "SELECT INDEX_NAME, CO_CODE FROM INDEXMAS WHERE CO_CODE > 0 ORDER BY INDEX_NAME");
         !row.Eof(); row.MoveNext())
        indices << MarketIndex{row.FieldAsString(0), row.FieldAsString(1)};
    return indices;
}

MarketIndex chosenIndex(const QList<MarketIndex>& indices, const QString& code)
{
    for (const QString& wanted : {code, QString::number(SensexCode)}) {
        for (const MarketIndex& index : indices) {
            if (index.code == wanted)
                return index;
        }
    }
    return {"BSE_SENSEX", QString::number(SensexCode)};
}

TRecordSet readPrices(int company, const Period& period, const PriceChoices& choices,
                      const MarketIndex& index)
{
    QString from = formatDate(choices.dates.first, u"MM/dd/yyyy");
    QString to = formatDate(choices.dates.last, u"MM/dd/yyyy");
    if (period.procedure == QLatin1String("YEARLY_") && g_YearEnd != "C") {
        // Whole financial years. The procedures know them by these texts, the first day written before its
        // month.
        const auto financialYear = [](const QDate& date) { return date.addMonths(-3).year(); };
        from = "01/04/" + QString::number(financialYear(choices.dates.first));
        to = "03/31/" + QString::number(financialYear(choices.dates.last) + 1);
    }
    const Exchange indexExchange = index.name.startsWith('B') ? Exchange::Bse : Exchange::Nse;
    return g_Connection->select(
        "SELECT * FROM " + QString(period.procedure) + priceTable(choices.exchange) + "(?, ?, ?, ?, ?, ?)",
        {company, index.code.toInt(), from, to, priceTable(indexExchange), int(choices.unadjusted)});
}

GridDocument priceGrid(TRecordSet& prices, const Period& period, const QList<ColumnHeading>& headings,
                       const QString& indexName)
{
    const auto columns =
        std::span(PeriodColumns).first(&period == Periods ? DailyColumns : std::size(PeriodColumns));
    const int indexColumn = int(columns.size()) + 1;
    GridDocument grid(indexColumn + 1, prices.RecordCount() + 1);
    grid.setFixedCols(1);
    grid.setFixedRows(1);
    writeHeadings(grid, headings.first(std::min<qsizetype>(headings.size(), indexColumn)));
    grid.setText(indexColumn, 0, indexName);
    grid.setFormat(indexColumn, 0, {.bold = true, .align = Qt::AlignHCenter});
    for (int column = 1; column <= indexColumn; ++column)
        grid.setColumnFormat(column, {.align = Qt::AlignRight});

    const int date = prices.FieldIndex("ODATE");
    const int index = prices.FieldIndex("OLAST_OF_INDEX_CLOSE");
    std::vector<int> fields;
    for (const Column& column : columns)
        fields.push_back(prices.FieldIndex(column.field));
    for (int row = 1; !prices.Eof(); prices.MoveNext(), ++row) {
        const QDate day = prices.FieldAsDate(date);
        grid.setRowData(row, {.period = day.year() * 100 + day.month()});
        grid.setText(0, row,
                     *period.dateFormat ? formatDate(day, QString(period.dateFormat))
                                        : prices.FieldByNameAsString("ODATE_YYYY"));
        for (std::size_t i = 0; i < columns.size(); ++i) {
            const double value = prices.FieldAsFloat(fields[i]) / columns[i].divisor;
            if (prices.FieldIsNull(fields[i]) || (columns[i].emptyWhenZero && value == 0))
                continue;
            grid.setNumber(int(i) + 1, row, value, columns[i].pattern);
        }
        if (prices.FieldIsNull(index))
            grid.setText(indexColumn, row, "NA");
        else
            grid.setNumber(indexColumn, row, prices.FieldAsFloat(index));
    }
    return grid;
}

ScreenResult showPrices(const ScreenRequest& asked, Desk& desk, const Period& period)
{
    auto* window = desk.findWindow<TfrmSharePrice>(asked);
    const PriceChoices choices = priceChoices(asked, window);
    if (!choices.failure.isEmpty())
        return ScreenResult::message(choices.failure);
    const QList<MarketIndex> indices = marketIndices();
    const QVariant wanted = asked.options.contains("index") || !window ? asked.options.value("index")
                                                                       : window->identity().options["index"];
    const MarketIndex index = chosenIndex(indices, wanted.toString());
    TRecordSet prices = readPrices(asked.code.trimmed().toInt(), period, choices, index);
    if (prices.Eof())
        return ScreenResult::noData();
    const GridDocument grid = priceGrid(prices, period, columnHeadings(asked, period.display), index.name);

    ScreenRequest request = asked;
    choices.storeIn(request);
    request.options.insert("period", period.name);
    request.options.insert("index", index.code);
    window = openGrid<TfrmSharePrice>(request, desk, grid);
    window->setViewCaption(" " + window->identity().hParent + "  >>  " + window->identity().hChild + " >> " +
                           exchangeName(choices.exchange) + " >> " + request.coName + " ");
    window->ProfGrid1->setCurrentCell(1, grid.rowCount() - 1); // the latest prices come last

    if (window->cmbPeriod->count() == 0) {
        QStringList periods;
        for (const Period& each : Periods)
            periods << each.name;
        window->cmbPeriod->setEntries(periods);
        QStringList names;
        QStringList codes;
        for (const MarketIndex& each : indices) {
            names << each.name;
            codes << each.code;
        }
        window->cmbTemp2->setEntries(names, codes);
    }
    window->setPriceGo("ShowSharePriceData");
    window->showPriceBar({"cmbPeriod", "cmbTemp2"}, choices.allDates);
    return ScreenResult::window(window);
}

// Prices of a company by day, week, month or year, beside an index. Options: "period", "exchange",
// "prices" ("Adjusted", "Unadjusted"), "index" (its code), "from", "to".
ScreenResult ShowSharePriceData(const ScreenRequest& request, Desk& desk)
{
    QString wanted = request.options.value("period").toString();
    if (const auto* window = desk.findWindow<TfrmSharePrice>(request); window && wanted.isEmpty())
        wanted = window->identity().options["period"].toString();
    for (const Period& period : Periods) {
        if (wanted.compare(QLatin1String(period.name), Qt::CaseInsensitive) == 0)
            return showPrices(request, desk, period);
    }
    return showPrices(request, desk, Periods[0]);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSharePriceData", ShowSharePriceData);
    const auto add = [&registry](const char* routine, const Period& period) {
        registry.add(routine, [&period](const ScreenRequest& request, Desk& desk) {
            return showPrices(request, desk, period);
        });
    };
    add("ShowDailyPriceSeries", Periods[0]);
    add("ShowWeeklyPriceSeries", Periods[1]);
    add("ShowMonthlyPriceSeries", Periods[2]);
    add("ShowYearlyPriceSeries", Periods[3]);
});

} // namespace
