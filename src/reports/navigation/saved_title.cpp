#include "reports/navigation/saved_title.h"

#include "reports/desk.h"

ScreenResult show_Module_asper_Note(const QString& title, Desk& desk)
{
    const QStringList parts = QString(title).replace('~', '|').split('|'); // long ago it was "~"
    ScreenRequest request;
    request.module = parts.value(0).trimmed().toUpper();
    request.hParent = parts.value(1);
    request.hChild = parts.value(2);
    request.coName = parts.value(3);
    request.code = parts.value(4);
    request.dParent = parts.value(5);
    request.dChild = parts.value(6);
    if (!QStringList{"COMPANY", "ACTIVE SET", "INDUSTRY", "HOUSE"}.contains(request.module))
        return {};
    if (ReportWindow* open = desk.findWindow(request))
        return ScreenResult::window(open);
    if (request.hParent.contains("FACT SHEET"))
        std::swap(request.hParent,
                  request.hChild); // their windows carry group and screen the other way round
    return desk.open(request);
}
