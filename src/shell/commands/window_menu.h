#pragma once

#include <QList>
#include <QObject>

class Commands;
class MdiArea;
class QAction;

// Arranging the report windows, closing them all, and their list in the Window menu, the oldest first.
class WindowMenu : public QObject
{
    Q_OBJECT

public:
    WindowMenu(Commands& commands, MdiArea& area, QObject* parent);

private:
    void fillList();
    void follow(); // commands that need a window

    Commands& m_commands;
    MdiArea& m_area;
    QList<QAction*> m_list;
};
