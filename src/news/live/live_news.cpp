#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/live/frm_zelvar.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QUrl>

namespace {

QList<LiveItem> readNews(const QString& table)
{
    QList<LiveItem> items;
    if (!g_Connection->TableExists(table))
        return items;
    for (TRecordSet rows =
             g_Connection->select("SELECT \"DATE\", SUBCAPTION, TEXT FROM " +
                                  sqlName(table.trimmed().toUpper()) + " ORDER BY \"DATE\" DESC, SUBCAPTION");
         !rows.Eof(); rows.MoveNext())
        items << LiveItem{rows.FieldAsDateTime(0), rows.FieldAsString(1), rows.FieldAsString(2)};
    return items;
}

// A category of live news. Options: "table" with its news in the database, "link" to its page on the network
// and "online", which of them to show.
ScreenResult ShowLiveNews(const ScreenRequest& request, Desk& desk)
{
    if (request.hChild.toUpper() == "LIST OF COMPANIES") {
        ScreenRequest companies;
        companies.module = "COMPANY";
        companies.hParent = companies.dParent = "RESEARCH";
        companies.hChild = companies.dChild = "LIST OF COMPANIES";
        return desk.run("OpenResearchTabSheet", companies);
    }
    const bool online = TFrmZelvar::isOnline(request);
    const QString table = request.options.value("table").toString();
    if (!online && table.isEmpty())
        return ScreenResult::message("Not available in offline mode");

    auto* window = TFrmZelvar::windowFor(request, desk);
    const QString title = "HARBOUR LEDGER LIVE NEWS";
    const bool isMain = online || request.hChild.toUpper() == "ZELVAR";
    window->setWindowTitle(isMain ? title : title + " << " + request.hChild);
    window->setCaption(isMain ? title : title + " [" + request.hChild + "]");
    if (online)
        window->showAddress(request.options.value("link").toString(), request.options.contains("online"));
    else
        window->showItems(readNews(table), "dd-MMM-yyyy HH:mm:ss");
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowLiveNews", ShowLiveNews); });

} // namespace
