#include "core/database/connection.h"
#include "core/database/select_statement.h"
#include "core/session/session.h"
#include "platform/system/log.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

namespace {

// Each exchange has a layout of its own for either screen. Its first column is the date.
struct Layout
{
    QString table;
    ListScreen list;
};

Layout readLayout(const QString& name)
{
    Layout layout;
    for (TRecordSet row = g_Connection->select("SELECT * FROM " + name + " WHERE DISPLAY_DETAILED = 'T'");
         !row.Eof(); row.MoveNext()) {
        const auto text = [&row](const char* column) { return row.FieldByNameAsString(column).trimmed(); };
        if (layout.table.isEmpty())
            layout.table = suppliedSql(text("FIELDFROM"));
        layout.list.fields << ListField{.heading = text("DISPLAYNAME"),
                                        .column = suppliedSql(text("FIELDNAME")).remove('"'),
                                        .currOpt = text("CURROPT"),
                                        .align = text("FIELDTYPE") == "C" ? Qt::AlignLeft : Qt::AlignRight};
    }
    if (!layout.list.fields.isEmpty())
        layout.list.periodField = layout.list.fields.first().column;
    return layout;
}

TRecordSet readRows(const Layout& layout, int company, const DateRange& dates)
{
    SelectStatement select(*g_Connection);
    select.from(layout.table);
    select.distinct();
    for (const ListField& field : layout.list.fields)
        select.addFromData('"' + field.column + '"', field.column);
    const QString date = '"' + layout.list.periodField + '"';
    select.where("CO_CODE = ?", {company});
    select.where(date + " BETWEEN ? AND ?", {dates.first, dates.last});
    if (layout.table.contains("DELIVERY", Qt::CaseInsensitive))
        select.orderBy(date, true);
    return g_Connection->select(select.sql(), select.values());
}

// Large trades that the exchange has reported, or how much of the traded volume was delivered. Options:
// "exchange", "from", "to".
ScreenResult ShowDealScreen(const ScreenRequest& asked, Desk& desk)
{
    const PriceChoices choices = priceChoices(asked, desk.findWindow<TfrmSharePrice>(asked));
    if (!choices.failure.isEmpty())
        return ScreenResult::message(choices.failure);
    const bool areDeals = asked.hChild.compare("BULK DEALS", Qt::CaseInsensitive) == 0;
    Layout layout =
        readLayout(exchangeName(choices.exchange) + (areDeals ? "_BULK_DISP_FMT" : "_DEL_VOL_DISP_FMT"));
    TRecordSet rows;
    try {
        rows = readRows(layout, asked.code.trimmed().toInt(), choices.dates);
    } catch (const DatabaseError& error) {
        if (error.kind() != DatabaseError::Kind::Usage)
            throw;
        qCWarning(sqlLog).noquote() << "The layout of" << asked.hChild << "is wrong:" << error.message();
    }
    if (rows.RecordCount() == 0)
        return ScreenResult::noData();
    for (ListField& field : layout.list.fields) {
        const FieldCategory type = rows.FieldType(rows.FieldIndex(field.column));
        field.pattern = type == ftFloat ? "0.00" : type == ftDateTime ? "dd/MM/yyyy" : "";
    }

    ScreenRequest request = asked;
    choices.storeIn(request);
    request.options.remove("prices"); // as they were paid
    auto* window = openGrid<TfrmSharePrice>(request, desk, listGrid(layout.list, request, rows));
    window->setViewCaption(" " + window->identity().hParent + "  >>  " + window->identity().hChild + " >> " +
                           request.coName + " ");
    window->setPriceGo("ShowDealScreen");
    window->showPriceBar({}, choices);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowDealScreen", ShowDealScreen); });

} // namespace
