#include "shell/commands/window_menu.h"

#include "platform/controls/mdi_area.h"
#include "shell/commands/commands.h"

#include <QMenu>

namespace {

constexpr const char* arrangements[] = {
    "WindowCascadeItem", "WindowTileItem", "WindowTileItem2", "WindowMinimizeItem",
    "WindowArrangeItem", "RestoreAll1",    "Close1"};

}

WindowMenu::WindowMenu(Commands& commands, MdiArea& area, QObject* parent)
    : QObject(parent), m_commands(commands), m_area(area)
{
    commands.on("WindowCascadeItem", &area, &MdiArea::cascade);
    commands.on("WindowTileItem", &area, &MdiArea::tileHorizontally);
    commands.on("WindowTileItem2", &area, &MdiArea::tileVertically);
    commands.on("WindowArrangeItem", &area, &MdiArea::arrange);
    commands.on("RestoreAll1", &area, &MdiArea::restoreAll);
    commands.on("WindowMinimizeItem", &area, &MdiArea::minimiseAll);
    commands.on("Close1", &area, [&area] { area.closeAll(); });

    connect(commands.menu("Window1"), &QMenu::aboutToShow, this, &WindowMenu::fillList);
    connect(&area, &MdiArea::activated, this, &WindowMenu::follow);
    connect(&area, &MdiArea::lastClosed, this, &WindowMenu::follow);
    follow();
}

void WindowMenu::follow()
{
    const bool any = !m_area.windows().isEmpty();
    for (const char* name : arrangements)
        m_commands.action(name)->setEnabled(any);
}

void WindowMenu::fillList()
{
    qDeleteAll(m_list);
    m_list.clear();
    QMenu* menu = m_commands.menu("Window1");
    const QList<QWidget*> windows = m_area.windows(MdiArea::ByCreation);
    if (!windows.isEmpty())
        m_list << menu->addSeparator();
    for (QWidget* window : windows) {
        QAction* entry = menu->addAction(window->windowTitle().replace('&', "&&"));
        entry->setCheckable(true);
        entry->setChecked(window == m_area.activeWindow());
        connect(entry, &QAction::triggered, window, [this, window] { m_area.bringToFront(window); });
        m_list << entry;
    }
}
