#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/page/markup.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_reports.h"
#include "reports/windows/list_with_page.h"

namespace {

// How a company came about.
ScreenResult ShowCompanyHistory(const ScreenRequest& request, Desk& desk)
{
    const QString history =
        g_Connection->selectValue("SELECT MEMO FROM BIODATA WHERE CO_CODE = ?", {request.code}).toString();
    if (history.isEmpty())
        return ScreenResult::noData();
    auto* window = desk.windowFor<TfrmReports>(request);
    getIndHouse(*window);
    window->texts->showText("<link rel=\"stylesheet\" type=\"text/css\" href=\"style.css\">" +
                            FormatStr(history));
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyHistory", ShowCompanyHistory);
});

} // namespace
