#include "core/database/connection.h"
#include "core/prices/price_periods.h"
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

struct PeriodLayout
{
    const char* headings;   // type of the display format
    const char* dateFormat; // of the first column; empty: the procedure names the year
};
const PeriodLayout Layouts[] = {{"D", "dd/MM/yyyy"}, {"W", "dd/MM/yyyy"}, {"W", "yyyyMM"}, {"W", ""}};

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

GridDocument priceGrid(TRecordSet& prices, PricePeriod period, const QList<ColumnHeading>& headings,
                       const QString& indexName)
{
    const QString dateFormat = Layouts[int(period)].dateFormat;
    const auto columns = std::span(PeriodColumns)
                             .first(period == PricePeriod::Daily ? DailyColumns : std::size(PeriodColumns));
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
                     dateFormat.isEmpty() ? prices.FieldByNameAsString("ODATE_YYYY")
                                          : formatDate(day, dateFormat));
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

ScreenResult showPrices(const ScreenRequest& asked, Desk& desk, PricePeriod period)
{
    auto* window = desk.findWindow<TfrmSharePrice>(asked);
    const PriceChoices choices = priceChoices(asked, window);
    if (!choices.failure.isEmpty())
        return ScreenResult::message(choices.failure);
    const QList<MarketIndex> indices = marketIndices();
    const QVariant wanted = asked.options.contains("index") || !window ? asked.options.value("index")
                                                                       : window->identity().options["index"];
    const MarketIndex index = chosenIndex(indices, wanted.toString());
    const bool isBseIndex = index.name.startsWith('B');
    TRecordSet prices = readPeriods(period, {.company = asked.code.trimmed().toInt(),
                                             .exchange = choices.exchange,
                                             .dates = choices.dates,
                                             .index = index.code.toInt(),
                                             .indexExchange = isBseIndex ? Exchange::Bse : Exchange::Nse,
                                             .unadjusted = choices.unadjusted});
    if (prices.Eof())
        return ScreenResult::noData();
    const GridDocument grid =
        priceGrid(prices, period, columnHeadings(asked, Layouts[int(period)].headings), index.name);

    ScreenRequest request = asked;
    choices.storeIn(request);
    request.options.insert("period", periodName(period));
    request.options.insert("index", index.code);
    window = openGrid<TfrmSharePrice>(request, desk, grid);
    window->setViewCaption(" " + window->identity().hParent + "  >>  " + window->identity().hChild + " >> " +
                           exchangeName(choices.exchange) + " >> " + request.coName + " ");
    window->ProfGrid1->setCurrentCell(1, grid.rowCount() - 1); // the latest prices come last

    if (window->cmbPeriod->count() == 0) {
        window->cmbPeriod->setEntries(periodNames());
        QStringList names;
        QStringList codes;
        for (const MarketIndex& each : indices) {
            names << each.name;
            codes << each.code;
        }
        window->cmbTemp2->setEntries(names, codes);
    }
    window->setPriceGo("ShowSharePriceData");
    window->showPriceBar({"cmbFrom", "cmbPeriod", "cmbTemp2"}, choices);
    return ScreenResult::window(window);
}

// Prices of a company by day, week, month or year, beside an index. Options: "period", "exchange",
// "prices" ("Adjusted", "Unadjusted"), "index" (its code), "from", "to".
ScreenResult ShowSharePriceData(const ScreenRequest& request, Desk& desk)
{
    QString wanted = request.options.value("period").toString();
    if (const auto* window = desk.findWindow<TfrmSharePrice>(request); window && wanted.isEmpty())
        wanted = window->identity().options["period"].toString();
    return showPrices(request, desk, periodNamed(wanted).value_or(PricePeriod::Daily));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSharePriceData", ShowSharePriceData);
    const auto add = [&registry](const char* routine, PricePeriod period) {
        registry.add(routine, [period](const ScreenRequest& request, Desk& desk) {
            return showPrices(request, desk, period);
        });
    };
    add("ShowDailyPriceSeries", PricePeriod::Daily);
    add("ShowWeeklyPriceSeries", PricePeriod::Weekly);
    add("ShowMonthlyPriceSeries", PricePeriod::Monthly);
    add("ShowYearlyPriceSeries", PricePeriod::Yearly);
});

} // namespace
