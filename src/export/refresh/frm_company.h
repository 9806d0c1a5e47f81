#pragma once

#include "core/groups/group_list.h"
#include "export/refresh/workbook_refresh.h"

#include <QWidget>

class QLabel;
class QPushButton;
class SearchCombo;

// A small window for a saved workbook: gives the report on its front sheet another company, house or
// industry, or reads all its reports anew.
class TFrmCompany : public QWidget
{
    Q_OBJECT

public:
    TFrmCompany(const Desk& desk, const QString& path, QWidget* parent);

    QLabel* const Label1; // the kind: COMPANY, HOUSE, ...
    SearchCombo* const CmbCompany;
    QPushButton* const BtnUpdateAll;

protected:
    void closeEvent(QCloseEvent* event) override;

private:
    void CmbCompanySelect(int index);
    void refresh(const std::function<QList<WorkbookRefresh::Sheet>(WorkbookFile& book)>& choose);

    const Desk& m_desk;
    const QString m_path;
    GroupList m_list;
    Selection m_shown; // on the front sheet
};

// "Update Saved File...": asks for the workbook.
ScreenResult UpdateSavedFile(const ScreenRequest& request, Desk& desk);
