#pragma once

#include "platform/grid/prof_grid.h"

#include <QObject>
#include <QPointer>

class Commands;
class Desk;
class QMenu;
class ReportWindow;

// The menu that a right click on any grid opens. A profile of the database, chosen by the window and the
// screen that it shows, says which commands it offers; those that nobody has given anything to do are left
// out.
class GridMenu : public QObject
{
    Q_OBJECT

public:
    GridMenu(Commands& commands, const Desk& desk, QObject* parent);

    void popup(TProfGrid* grid, const QPoint& globalPosition);
    TProfGrid* grid() const { return m_grid; } // on which the menu was opened last
    ReportWindow* window() const;              // that holds it; null: none, as for the notes

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void prepare();
    int profile() const;
    QStringList offered(int profile) const; // captions in capitals; empty: everything

    Commands& m_commands;
    const Desk& m_desk;
    QMenu* const m_menu;
    QPointer<TProfGrid> m_grid;
    int m_column = -1; // that was clicked
};
