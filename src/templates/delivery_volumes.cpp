#include "core/database/connection.h"
#include "core/figures/per_share.h"
#include "core/prices/prices.h"
#include "core/session/session.h"
#include "platform/controls/date_picker.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/text/today.h"
#include "platform/windows/guard.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "templates/window/frm_fin_template.h"

namespace {

// How many of the shares traded on a day were delivered. A day without trade has no average price.
const QString Sql =
    "SELECT D.*, P.\"CLOSE\" CLOSE_PRICE, P.NET_TURNOV / NULLIF(P.VOLUME * " + shareFactorSql("P") +
    ", 0) AVERAGE_PRICE "
    "FROM $EXCHANGE_DELIVERY D JOIN $PRICES P ON P.CO_CODE = D.CO_CODE AND P.\"DATE\" = D.$DATE "
    "WHERE D.CO_CODE = :CODE AND P.\"DATE\" BETWEEN :FROM AND :TO ORDER BY P.\"DATE\" DESC";

ListScreen deliveryList(Exchange exchange)
{
    ListScreen list;
    const QString date = exchange == Exchange::Bse ? "\"DATE\"" : "TR_DATE";
    list.sql = QString(Sql)
                   .replace("$EXCHANGE", exchangeName(exchange))
                   .replace("$PRICES", priceTable(exchange))
                   .replace("$DATE", date);
    list.periodField = QString(date).remove('"');
    for (TRecordSet row =
             g_Connection->select("SELECT FIELDNAME, DISPLAYNAME, CURROPT, FIELDTYPE FROM " +
                                  exchangeName(exchange) + "_DEL_VOL_DISP_FMT WHERE DISPLAY_DETAILED = 'T'");
         !row.Eof(); row.MoveNext()) {
        const QString column = suppliedSql(row.FieldAsString(0)).remove('"').toUpper();
        const bool isText = row.FieldAsString(3).trimmed().toUpper() == "C";
        list.fields << ListField{.heading = row.FieldAsString(1),
                                 .column = column,
                                 .pattern = column == list.periodField ? "dd/MM/yyyy"
                                            : column == "CHANGE_PER"   ? "0.00"
                                                                       : "",
                                 .currOpt = row.FieldAsString(2).trimmed().toUpper(),
                                 .align = isText ? Qt::AlignLeft : Qt::AlignRight};
    }
    list.fields << ListField{"Close Price", "CLOSE_PRICE", "0.00", "S"}
                << ListField{"Avg Close Price", "AVERAGE_PRICE", "0.00", "S"};
    return list;
}

void showBar(TfrmFinTemplate& window, const DateRange& allDates)
{
    OptionBar& bar = *window.pnlBottom;
    const bool isNew = !bar.control("cmbadjustbsense");
    auto* exchange = bar.get<ListCombo>("cmbadjustbsense");
    auto* from = bar.get<DatePicker>("DateTimePfrom");
    auto* to = bar.get<DatePicker>("Datetimepto");
    if (isNew) {
        exchange->setEntries({exchangeName(Exchange::Bse), exchangeName(Exchange::Nse)});
        bar.addLabel("Label2", "From");
        bar.addLabel("Label3", "To");
        connectGuarded(to, &DatePicker::chosen, from, [from, to](const QDate& last) {
            to->setLimits(to->minimumDate(), today());
            from->setLimits(from->minimumDate(), last);
        });
    }
    window.setUsualDays(allDates.lastYear());
    const QVariantMap& shown = window.request().options;
    exchange->selectText(shown["exchange"].toString());
    from->setLimits(allDates.first, allDates.last);
    to->setLimits(allDates.first, allDates.last);
    from->setDate(shown["from"].toDate());
    to->setDate(shown["to"].toDate());
    window.setGo(
        [&window, exchange, from, to] {
            return window.openAgain(
                {{"exchange", exchange->currentText()}, {"from", from->date()}, {"to", to->date()}});
        },
        "btnbsensego");
    bar.showControls({"cmbadjustbsense", "Label2", "DateTimePfrom", "Label3", "Datetimepto", "btnbsensego"});
}

ScreenResult DisplayCustomScreendelivery(const ScreenRequest& asked, Desk& desk)
{
    if (!asked.hChild.contains('~'))
        return ScreenResult::nothing();
    ScreenRequest request = asked;
    request.hChild = asked.hChild.section('~', 0, 0).trimmed() + asked.hChild.section('~', 1).trimmed();
    auto* open = desk.findWindow<TfrmFinTemplate>(request);
    if (open && !request.rebuild && request.options.isEmpty())
        return open->upToDate();
    QVariantMap chosen = open ? open->request().options : QVariantMap();
    chosen.insert(request.options);

    const int company = request.code.trimmed().toInt();
    const Exchange exchange = exchangeNamed(chosen["exchange"].toString())
                                  .value_or(GetStockExchange(company).value_or(Exchange::Bse));
    const DateRange allDates = priceDates(exchange, company);
    const DateRange dates = chosenDays(chosen, allDates.lastYear(), open);
    request.options.insert({{"exchange", exchangeName(exchange)}, {"from", dates.first}, {"to", dates.last}});

    const ListScreen list = deliveryList(exchange);
    const TRecordSet records = readList(list.sql, request);
    GridDocument grid = listGrid(list, request, records);
    if (records.RecordCount() == 0) {
        const int row = grid.appendRow({"No  Data  Found"});
        grid.merge(0, row, grid.colCount() - 1, row);
        grid.setFormat(0, row, {.bold = true, .align = Qt::AlignHCenter});
    }
    auto* window = openGrid<TfrmFinTemplate>(request, desk, std::move(grid));
    showBar(*window, allDates);
    return ScreenResult::window(window);
}

ScreenResult open(const ScreenRequest& request, Desk& desk)
{
    try {
        return DisplayCustomScreendelivery(request, desk);
    } catch (const DatabaseError& error) {
        return ScreenResult::message("Error is " + error.message() +
                                     " in DisplayCustomScreendelivery function in Fintemplate unit");
    }
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("DisplayCustomScreendelivery", open); });

} // namespace
