#include "support/routing_desk.h"

#include "platform/grid/prof_grid.h"
#include "reports/navigation/screen_router.h"

RoutingDesk::RoutingDesk()
{
    registry.addAll();
}

ScreenResult RoutingDesk::open(const ScreenRequest& request)
{
    opened << request;
    return ShowScreen(request, *this);
}

ScreenResult RoutingDesk::open(const QString& text)
{
    const ScreenRequest request = requestFrom(text);
    selected = {request.module, request.code, request.coName};
    return open(request);
}

ScreenRequest requestFrom(const QString& text)
{
    const QStringList parts = text.split('|');
    ScreenRequest request;
    request.module = parts.value(0);
    if (QStringList{"COMMODITY", "SECTOR", "BOTH"}.contains(request.module))
        request.package = "8";
    if (request.module == "PRODUCT")
        request.package = "7";
    request.hParent = parts.value(1);
    request.hChild = parts.value(2);
    request.code = parts.value(3);
    request.coName = parts.value(4);
    request.dParent = parts.value(5);
    request.dChild = parts.value(6);
    return request;
}

QString textOf(const ReportWindow& window)
{
    QString text = QString(window.metaObject()->className()) + "\n" + window.windowTitle() + "\n" +
                   window.caption().trimmed() + "\n";
    for (const TProfGrid* grid : window.grids()) {
        if (grid->isVisibleTo(&window))
            text += "\n" + grid->document().dump();
    }
    return text;
}
