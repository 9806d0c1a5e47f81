#pragma once

#include "platform/grid/grid_scheme.h"
#include "reports/report_window.h"
#include "reports/screen_result.h"

#include <QList>
#include <QPoint>

class ScreenRegistry;
class TProfGrid;

// What a screen may ask of the main window.
//
// An opening routine reads its data, fills its window (windowFor) and returns it, not shown yet. Whoever was
// the first to act on what the user did passes the result to present(), which shows the window or the
// message. Hourglass and busy indicator: BusyScope. Message boxes: Messages.
class Desk
{
public:
    virtual ~Desk() = default;

    // Report windows
    virtual void show(ReportWindow* window) = 0; // maximised, in front; the desk owns it from now on
    virtual void bringToFront(ReportWindow* window) = 0;
    virtual ReportWindow* activeWindow() const = 0;   // stays the same while a dialog has the focus
    virtual QList<ReportWindow*> windows() const = 0; // the front one first
    // What the user has open, also while screens open for a file or a printer, unseen.
    virtual QList<ReportWindow*> userWindows() const { return windows(); }
    void present(const ScreenResult& result);

    // The open window of a request, when it is a T: findWindow<TfrmChild>(request)
    template <class T = ReportWindow>
    T* findWindow(const ScreenRequest& request) const
    {
        for (ReportWindow* window : windows()) {
            if (T* found = dynamic_cast<T*>(window); found && window->shows(request))
                return found;
        }
        return nullptr;
    }
    // The same, or a new one. Its identity and captions are those of the request in either case.
    template <class T>
    T* windowFor(const ScreenRequest& request)
    {
        T* window = findWindow<T>(request);
        if (!window)
            window = new T(*this);
        window->setIdentity(request);
        return window;
    }
    // The front window of a class that the user has open, whatever it shows.
    template <class T>
    T* firstWindow() const
    {
        for (ReportWindow* window : userWindows()) {
            if (T* found = dynamic_cast<T*>(window))
                return found;
        }
        return nullptr;
    }

    // Screens
    virtual ScreenResult open(const ScreenRequest& request) = 0; // the screen of a tree node
    virtual const ScreenRegistry& screens() const = 0;
    ScreenResult run(const QString& routine,
                     const ScreenRequest& request); // an opening routine of any folder

    // Company selector
    virtual Selection selection() const = 0; // code and name are empty when the text is no entry
    virtual void SelectCompany(const Selection& company) = 0; // opens nothing
    virtual void SelectCompanies(const QString& module, const QStringList& names,
                                 const QStringList& codes) = 0;
    virtual void setDefaultComboMode(const QString& module) = 0; // another kind: INDUSTRY, PEERSET, ...
    // As if the user had picked it there: the screen that he is on opens for it.
    virtual void chooseCompany(const Selection& company) { SelectCompany(company); }

    // Navigation tree
    virtual QString treeCaption() const = 0; // of the selected node
    // Opens its screen, too.
    virtual void selectTreeNode(const QString& module, const QString& parent, const QString& node) = 0;

    virtual void showPackage(const QString&) {} // by its id, with its tree; nothing happens when it is shown

    // Surroundings of a window. Tool buttons and menus follow ReportWindow::identityChanged() by themselves.
    virtual void showStatus(const QString& text) = 0;
    virtual void showGridMenu(TProfGrid* grid, const QPoint& globalPos) = 0;
    virtual GridScheme gridScheme() const = 0; // the user's colours and fonts
    virtual void chooseCurrency() {}           // lets the user choose one for the window in front
};
