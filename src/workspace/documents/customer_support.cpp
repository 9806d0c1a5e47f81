#include "core/database/connection.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QUrlQuery>

namespace {

const char* const LiveNews = "TFrmZelvar"; // the window that shows the page

// The page knows customer and user by their ids; it is never told a password.
ScreenResult TlBtnMailtoClick(const ScreenRequest&, Desk& desk)
{
    if (g_PackageId == "9")
        return {};
    const QString host = GetRegistryValue("SupportHost").trimmed();
    if (host.isEmpty())
        return ScreenResult::message("The settings name no address for customer support (SupportHost).");
    QUrl page(host.contains("://") ? host : "https://" + host);
    page.setPath("/support/index.asp");
    const Value package = g_Connection->selectValue("SELECT FIRST 1 PACKAGEID FROM PACKAGEMAS");
    QUrlQuery query;
    query.addQueryItem("packid", package.toString().trimmed());
    query.addQueryItem("uid", QUrl::toPercentEncoding(g_UserId));
    page.setQuery(query);
    ScreenRequest request;
    request.hChild = request.dChild = "QUORINDALE CUSTOMER SUPPORT";
    request.options = {{"page", page}};
    return desk.run(LiveNews, request);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("TlBtnMailtoClick", TlBtnMailtoClick,
                 [](const ScreenRequest&) { return QString(LiveNews); });
});

} // namespace
