#pragma once

#include "reports/report_window.h"

class ListCombo;
class OptionBar;
class QLineEdit;
class QPushButton;
class QTabBar;

// Which companies have research, by its kinds: one list below the tabs. Part of a name finds a company and
// tells which kinds there are of it.
class TFrmTabSheet : public ReportWindow
{
    Q_OBJECT

public:
    explicit TFrmTabSheet(Desk& desk);

    QTabBar* const PageControl1;
    TProfGrid* const ProfGrid_AF;
    OptionBar* const btnPanel;
    QLineEdit* const txtEdit;
    ListCombo* const cmbBox1; // the companies found, in place of the name
    QPushButton* const btnGo;

    void setIdentity(const ScreenRequest& request) override;
    QList<TProfGrid*> grids() const override { return {ProfGrid_AF}; }
    QString GetPrintHeader() const override;

protected:
    ScreenResult readAnew() override;

private:
    void showCompanies(); // with research of the kind chosen
    void search();
    void showKinds(const QString& company, const QString& name);
    void showList(GridDocument list, const QString& subject);
    ScreenResult openResearch(const QString& kind, const QString& company, const QString& name);

    // Whose kinds of research are listed; empty: companies are.
    QString m_company, m_companyName;
};
