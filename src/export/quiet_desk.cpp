#include "export/quiet_desk.h"

#include "reports/navigation/screen_router.h"

Selection entryOf(const ScreenRequest& screen)
{
    return screen.entry.module.isEmpty() ? Selection{screen.module, screen.code, screen.coName}
                                         : screen.entry;
}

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
    m_selection = entryOf(request);
    return ShowScreen(request, *this);
}
