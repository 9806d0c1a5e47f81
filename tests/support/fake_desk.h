#pragma once

#include "reports/desk.h"
#include "reports/screen_registry.h"

// A desk without a main window, for tests of screens: what a screen asked for stays to be looked at.
class FakeDesk : public Desk
{
public:
    ~FakeDesk() override { qDeleteAll(windows()); }

    ScreenRegistry registry;     // routines that the screen under test may run
    QList<ScreenRequest> opened; // requests passed to open()
    ScreenResult openResult;     // its answer
    Selection selected;          // the selector
    QStringList listNames;       // what SelectCompanies put there
    QStringList listCodes;
    QString treeNode; // "MODULE|PARENT|NODE" selected last
    QStringList statusTexts;

    void show(ReportWindow* window) override
    {
        bringToFront(window);
        window->show();
    }
    void bringToFront(ReportWindow* window) override
    {
        m_windows.removeAll(window);
        m_windows.prepend(window);
        window->activated();
    }
    ReportWindow* activeWindow() const override { return windows().value(0); }
    QList<ReportWindow*> windows() const override
    {
        QList<ReportWindow*> open;
        for (const QPointer<ReportWindow>& window : m_windows) {
            if (window)
                open << window;
        }
        return open;
    }

    ScreenResult open(const ScreenRequest& request) override
    {
        opened << request;
        return openResult;
    }
    const ScreenRegistry& screens() const override { return registry; }

    Selection selection() const override { return selected; }
    void SelectCompany(const Selection& company) override { selected = company; }
    void SelectCompanies(const QString& module, const QStringList& names, const QStringList& codes) override
    {
        selected = {module, {}, {}};
        listNames = names;
        listCodes = codes;
    }
    void setDefaultComboMode(const QString& module) override { selected = {module, {}, {}}; }

    QString treeCaption() const override { return treeNode.section('|', -1); }
    void selectTreeNode(const QString& module, const QString& parent, const QString& node) override
    {
        treeNode = module + "|" + parent + "|" + node;
    }

    void showStatus(const QString& text) override { statusTexts << text; }
    void showGridMenu(TProfGrid*, const QPoint&) override {}
    GridScheme gridScheme() const override { return {}; }

private:
    QList<QPointer<ReportWindow>> m_windows;
};
