#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/system/desktop.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

// Opens a company's pages in the user's browser.
ScreenResult ShowCompanyWebsite(const ScreenRequest& request, Desk&)
{
    const QString address =
        g_Connection->selectValue("SELECT INTERNET FROM COMPDATA WHERE CO_CODE = ?", {request.code.trimmed()})
            .toString()
            .trimmed();
    if (address.isEmpty())
        return ScreenResult::message("No Website Available");
    const QString problem = openAddress(address);
    return problem.isEmpty() ? ScreenResult::nothing() : ScreenResult::message(problem);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyWebsite", ShowCompanyWebsite);
});

} // namespace
