#include "core/database/connection.h"
#include "core/groups/company_groups.h"
#include "core/session/session.h"
#include "news/live/frm_zelvar.h"
#include "platform/text/today.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QUrl>

namespace {

const char* const EventsSql = "SELECT NEWSDATE, NEWSSUB, NEWSBODY FROM CORPORATEACTIONS %1 "
                              "AND NEWSDATE BETWEEN :DAYFROM AND :DAYTO ORDER BY NEWSDATE DESC, NEWSSUB";
const char* const DaysSql = "SELECT MIN(NEWSDATE), MAX(NEWSDATE) FROM CORPORATEACTIONS %1";
const char* const ScripsSql = "SELECT DISTINCT TRIM(SC_CODE) FROM MASTER M JOIN %1 G "
                              "ON G.CO_CODE = M.CO_CODE WHERE TRIM(SC_CODE) <> '' ORDER BY 1";
const char* const LinkSql =
    "SELECT LINK FROM CORPORATECHILDTREE WHERE UPPER(TRIM(CHILDNAME)) = 'CHECKANNOUNCEMENT'";

struct Events
{
    QString which; // a condition, or what they are joined with
    SqlValues values;
};

Events eventsOf(const Selection& entry)
{
    if (entry.code.isEmpty())
        return {"WHERE 1 = 1", {}};
    if (entry.module == "INDUSTRY" && entry.code.startsWith("6-")) // the level that events name
        return {"WHERE INDCODE = :INDUSTRY", {{"INDUSTRY", entry.code.section('-', 1)}}};
    const CompanyCodes companies = GetCoCodeList(entry.module, entry.code);
    return {companies.isEmpty() ? "WHERE 1 = 0" : "JOIN " + companies.table() + " ON CO_CODE = COCODE",
            companies.values};
}

// Where the exchange publishes them; it knows companies by their scrip codes.
QUrl addressFor(const Selection& entry)
{
    const QString link = g_Connection->selectValue(LinkSql).toString().trimmed();
    if (entry.code.isEmpty())
        return link + "?Sc_code=ALL";
    QStringList scrips;
    const CompanyCodes companies = GetCoCodeList(entry.module, entry.code);
    if (!companies.isEmpty()) {
        for (TRecordSet rows =
                 g_Connection->select(QString(ScripsSql).arg(companies.table()), companies.values);
             !rows.Eof(); rows.MoveNext())
            scrips << rows.FieldAsString(0);
    }
    return link + "?SC_Code=" + (scrips.isEmpty() ? "All" : scrips.join(','));
}

// All that there are of a company or group; of all companies those of the last week.
DateRange daysOf(const Events& events, const ScreenRequest& request)
{
    if (request.options.contains("from"))
        return {request.options.value("from").toDate(), request.options.value("to").toDate()};
    if (request.entry.code.isEmpty())
        return {today().addDays(-7), today()};
    const TRecordSet days = g_Connection->select(QString(DaysSql).arg(events.which), events.values);
    return {days.FieldAsDate(0), days.FieldAsDate(1)};
}

// What companies announced. Options: "online" for the exchange's own page, else "from" and "to".
ScreenResult ShowCorporateEvents(const ScreenRequest& request, Desk& desk)
{
    if (TFrmZelvar::isOnline(request)) {
        auto* window = TFrmZelvar::windowFor(request, desk);
        window->showAddress(addressFor(request.entry), request.options.contains("online"));
        return ScreenResult::window(window);
    }
    const Events events = eventsOf(request.entry);
    const DateRange days = daysOf(events, request);
    SqlValues values = events.values;
    values.add("DAYFROM", days.first);
    values.add("DAYTO", days.last);
    QList<LiveItem> items;
    for (TRecordSet rows = g_Connection->select(QString(EventsSql).arg(events.which), values); !rows.Eof();
         rows.MoveNext())
        items << LiveItem{rows.FieldAsDateTime(0), rows.FieldAsString(1), rows.FieldAsString(2)};
    if (items.isEmpty() && !request.entry.code.isEmpty())
        return ScreenResult::noData();

    auto* window = TFrmZelvar::windowFor(request, desk);
    window->showItems(items, "dd/MM/yyyy");
    window->showRange(days);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCorporateEvents", ShowCorporateEvents);
});

} // namespace
