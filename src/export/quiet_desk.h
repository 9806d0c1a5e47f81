#pragma once

#include "reports/desk.h"

// What a screen is about, as the company list has it.
Selection entryOf(const ScreenRequest& screen);

// Where screens open that go into files or to a printer: nothing is shown, and the user's windows, company
// list and tree stay as they are.
class QuietDesk : public Desk
{
public:
    explicit QuietDesk(const Desk& user);
    ~QuietDesk() override { closeAll(); }

    void closeAll();

    void show(ReportWindow* window) override;
    void bringToFront(ReportWindow* window) override;
    ReportWindow* activeWindow() const override { return windows().value(0); }
    QList<ReportWindow*> windows() const override;
    QList<ReportWindow*> userWindows() const override { return m_user.userWindows(); }

    ScreenResult open(const ScreenRequest& request) override;
    const ScreenRegistry& screens() const override { return m_user.screens(); }

    Selection selection() const override { return m_selection; }
    void SelectCompany(const Selection& company) override { m_selection = company; }
    void SelectCompanies(const QString& module, const QStringList&, const QStringList&) override
    {
        m_selection = {module, {}, {}};
    }
    void setDefaultComboMode(const QString& module) override { m_selection = {module, {}, {}}; }

    QString treeCaption() const override { return {}; }
    void selectTreeNode(const QString&, const QString&, const QString&) override {}
    void showStatus(const QString&) override {}
    void showGridMenu(TProfGrid*, const QPoint&) override {}
    GridScheme gridScheme() const override { return m_user.gridScheme(); }

private:
    const Desk& m_user;
    QWidget m_stage{nullptr, Qt::Tool};      // another window would close the menus that the user has open
    QList<QPointer<ReportWindow>> m_windows; // the front one first
    Selection m_selection;
};
