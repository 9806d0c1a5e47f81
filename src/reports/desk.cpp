#include "reports/desk.h"

#include "platform/windows/messages.h"
#include "reports/screen_registry.h"

void Desk::present(const ScreenResult& result)
{
    if (ReportWindow* window = result.window())
        show(window);
    if (!result.message().isEmpty())
        Messages::show(result.message());
}

ScreenResult Desk::run(const QString& routine, const ScreenRequest& request)
{
    const int fills = ReportWindow::fills();
    const ScreenResult result = screens().open(routine, request, *this);
    if (ReportWindow* window = result.window())
        window->setOpening(routine, request, fills);
    return result;
}
