#include "shell/commands/commands.h"

#include "platform/windows/icon.h"
#include "shell/commands/command_table.h"
#include "shell/commands/shortcut_text.h"

#include <QMainWindow>
#include <QMenu>
#include <QMenuBar>
#include <QToolBar>
#include <QToolButton>

Commands::Commands(QMainWindow* window) : QObject(window), m_window(window)
{
    for (const char* name : {"ToolBar2", "companyBar", "TlBrfeatures", "ToolBar1", "TlBarMynotes"}) {
        auto* bar = new QToolBar(window);
        bar->setObjectName(name);
        bar->setMovable(false);
        bar->setIconSize({20, 20});
        m_toolBars.insert(name, bar);
    }
    for (const char* name :
         {"mainPopupmenu", "Menu_SaveExel", "PopMenuBook", "PopupZelvar", "PopupScreener", "Mybookpopup"}) {
        auto* menu = new QMenu(window);
        menu->setObjectName(name);
        m_menus.insert(name, menu);
    }
    for (const CommandRow& row : commandTable())
        add(row);
    for (const CommandAlias& alias : commandAliases())
        follow(action(alias.name), action(alias.target));
}

void Commands::add(const CommandRow& row)
{
    const QString place = row.place;
    auto* action = new QAction(m_window);
    const bool separator = qstrcmp(row.name, "-") == 0;
    action->setSeparator(separator); // a tool bar asks for it when the action comes in
    if (QMenu* menu = m_menus.value(place)) {
        menu->addAction(action);
    } else if (QToolBar* bar = m_toolBars.value(place)) {
        bar->addAction(action);
    } else if (place == "MainMenu") {
        m_window->menuBar()->addAction(action);
    } else {
        m_window->addAction(action);
        action->setData(place);
        m_shortcuts << action;
    }
    if (separator)
        return;
    Q_ASSERT_X(!m_actions.contains(row.name), "Commands", row.name);
    action->setObjectName(row.name);
    action->setText(row.text);
    if (*row.icon)
        action->setIcon(icon(row.icon));
    if (*row.hint)
        action->setToolTip(row.hint);
    action->setShortcut(QKeySequence(row.keys));
    action->setCheckable(row.traits & CommandRow::Check);
    action->setVisible(!(row.traits & CommandRow::Hidden));
    m_actions.insert(row.name, action);
    if (row.traits & CommandRow::Menu) {
        auto* menu = new QMenu(m_window);
        menu->setObjectName(row.name);
        action->setMenu(menu);
        m_menus.insert(row.name, menu);
    } else {
        action->setEnabled(false);
        const QString hint = action->toolTip();
        action->setToolTip(hint + " (not available)");
        connect(
            action, &QAction::enabledChanged, action, [action, hint] { action->setToolTip(hint); },
            Qt::SingleShotConnection); // once something answers to it
    }
    if (QToolButton* made = button(row.name))
        made->setObjectName(row.name);
}

QAction* Commands::action(const QString& name) const
{
    QAction* found = m_actions.value(name);
    Q_ASSERT_X(found, "Commands", qPrintable(name));
    return found;
}

void Commands::withhold(const QString& name)
{
    QAction* command = action(name);
    command->setVisible(false);
    connect(command, &QAction::visibleChanged, command, [command] { command->setVisible(false); });
}

QMenu* Commands::menu(const QString& name) const
{
    return m_menus.value(name);
}

QToolBar* Commands::toolBar(const QString& name) const
{
    return m_toolBars.value(name);
}

QToolButton* Commands::button(const QString& name) const
{
    for (const QToolBar* bar : m_toolBars) {
        if (auto* found = qobject_cast<QToolButton*>(bar->widgetForAction(action(name))))
            return found;
    }
    return nullptr;
}

void Commands::follow(QAction* command, QAction* target)
{
    connect(command, &QAction::triggered, target, [target] {
        if (target->isVisible())
            target->trigger();
    });
    connect(target, &QAction::enabledChanged, command, &QAction::setEnabled);
    command->setEnabled(target->isEnabled());
}

void Commands::LoadKeyMap(const QString& map)
{
    for (const QString& entry : map.split(',', Qt::SkipEmptyParts)) {
        const QString name = entry.section('=', 0, 0).trimmed();
        const auto chosen =
            std::find_if(m_shortcuts.begin(), m_shortcuts.end(), [&name](const QAction* command) {
                return command->objectName().compare(name, Qt::CaseInsensitive) == 0;
            });
        if (chosen == m_shortcuts.end())
            continue;
        (*chosen)->setShortcut({});
        const QKeySequence keys = TextToShortCut(entry.section('=', 1));
        QAction* before = commandOf(keys);
        if (before && !m_shortcuts.contains(before))
            continue;
        if (before)
            before->setShortcut({}); // the later one has it
        (*chosen)->setShortcut(keys);
    }
}

QString Commands::keyMap() const
{
    QString map;
    for (const QAction* command : m_shortcuts)
        map += command->objectName() + '=' + ShortCutToText(command->shortcut()) + ',';
    return map;
}

QAction* Commands::commandOf(const QKeySequence& keys) const
{
    if (keys.isEmpty())
        return nullptr;
    const QList<QAction*> menus = m_window->menuBar()->actions();
    for (QAction* command : m_actions) {
        const bool opensMenu = menus.contains(command) && QKeySequence::mnemonic(command->text()) == keys;
        if (opensMenu || command->shortcut() == keys)
            return command;
    }
    return nullptr;
}
