#include "export/quiet_desk.h"

#include "reports/navigation/screen_router.h"

void QuietDesk::closeAll()
{
    qDeleteAll(windows());
}

void QuietDesk::bringToFront(ReportWindow* window)
{
    m_windows.removeAll(window);
    m_windows.prepend(window);
}

QList<ReportWindow*> QuietDesk::windows() const
{
    QList<ReportWindow*> open;
    for (const QPointer<ReportWindow>& window : m_windows) {
        if (window)
            open << window;
    }
    return open;
}

ScreenResult QuietDesk::open(const ScreenRequest& request)
{
    m_selection = request.entry.module.isEmpty() ? Selection{request.module, request.code, request.coName}
                                                 : request.entry;
    return ShowScreen(request, *this);
}
