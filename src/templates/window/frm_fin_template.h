#pragma once

#include "reports/windows/grid_window.h"
#include "templates/engine/report_header.h"

class QMenu;
class QToolButton;

// The window of all reports that templates lay out.
class TfrmFinTemplate : public GridWindow
{
    Q_OBJECT

public:
    explicit TfrmFinTemplate(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 20, .endsToday = false}; }

    QToolButton* const btnMail;
    QMenu* const GlancePopup; // of the logo

    // Logo and message above the report, which the user may change there.
    void setHeader(const ReportHeader& header, const HeaderPlace& place);
    const ReportHeader& header() const { return m_header; }
    bool hasOwnHeader() const { return m_hasOwnHeader; } // given to this report alone
    bool hasOwnWork() const override { return m_hasOwnHeader || GridWindow::hasOwnWork(); }

    void setIdentity(const ScreenRequest& request) override;
    // A node of the tree parts the name of its template by "~".
    bool shows(const ScreenRequest& request) const override;
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

protected:
    void showMenu(TProfGrid* grid, const QPoint& cell, const QPoint& position) override;

private:
    void askForHeader();
    void restoreHeader();
    void showInAll();

    ReportHeader m_header;
    HeaderPlace m_place;
    bool m_hasOwnHeader = false;
};
