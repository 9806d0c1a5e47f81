#include "core/session/session.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_reports.h"
#include "reports/windows/list_with_page.h"

#include <QUrl>

namespace {

// The report as printed, from the service that keeps them.
ScreenResult ShowAnnualReportPage(const ScreenRequest& request, Desk& desk)
{
    auto* window = desk.windowFor<TfrmReports>(request);
    getIndHouse(*window);
    const QString address = g_AnnualReportLink.trimmed() + "?cocode=" + request.code.trimmed();
    if (address.startsWith('?'))
        window->texts->showText("<p>The database names no address for annual reports.</p>");
    else
        window->texts->post(address.section('?', 0, 0), address.section('?', 1).toLatin1());
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowAnnualReportPage", ShowAnnualReportPage);
});

} // namespace
