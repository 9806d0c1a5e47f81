#pragma once

#include "reports/report_window.h"
#include "reports/screen_result.h"

#include <QList>
#include <QPoint>

class ScreenRegistry;

// An entry of the company selector.
struct Selection
{
    QString module; // text of the module list, in capitals: COMPANY, INDUSTRY, ...
    QString code;
    QString name;
};

// What a screen may ask of the main window.
class Desk
{
public:
    virtual ~Desk() = default;

    // Report windows
    virtual void show(ReportWindow* window) = 0; // maximised, in front; the desk owns it from now on
    virtual void bringToFront(ReportWindow* window) = 0;
    virtual ReportWindow* activeWindow() const = 0;   // stays the same while a dialog has the focus
    virtual QList<ReportWindow*> windows() const = 0; // the front one first

    // The open window of a request, when it is a T: findWindow<TfrmChild>(request)
    template <class T = ReportWindow>
    T* findWindow(const ScreenRequest& request) const
    {
        for (ReportWindow* window : windows()) {
            if (T* found = dynamic_cast<T*>(window); found && window->identity().sameWindow(request))
                return found;
        }
        return nullptr;
    }
    // The front window of a class, whatever it shows.
    template <class T>
    T* firstWindow() const
    {
        for (ReportWindow* window : windows()) {
            if (T* found = dynamic_cast<T*>(window))
                return found;
        }
        return nullptr;
    }

    // Screens
    virtual ScreenResult open(const ScreenRequest& request) = 0; // as if its tree node had been chosen
    virtual const ScreenRegistry& screens() const = 0;
    ScreenResult run(const QString& routine,
                     const ScreenRequest& request); // an opening routine of any folder

    // Company selector
    virtual Selection selection() const = 0; // code and name are empty when the text is no entry
    virtual void SelectCompany(const Selection& company) = 0;
    virtual void SelectCompanies(const QString& module, const QStringList& names,
                                 const QStringList& codes) = 0;
    virtual void setDefaultComboMode(const QString& module) = 0; // another kind: INDUSTRY, PEERSET, ...

    // Navigation tree
    virtual QString treeCaption() const = 0; // of the selected node
    virtual void selectTreeNode(const QString& module, const QString& parent, const QString& node) = 0;

    // Surroundings of a window
    virtual void showStatus(const QString& text) = 0;
    virtual void setBusy(bool busy) = 0; // use BusyScope
    virtual void showGridMenu(TProfGrid* grid, const QPoint& globalPos) = 0;
    virtual void updateToolButtons() = 0; // notes, graph and statistics, for the active window
};
