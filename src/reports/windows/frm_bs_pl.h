#pragma once

#include "platform/controls/list_combo.h"
#include "reports/windows/grid_window.h"

// The window of all statements, results and ratios: a grid and below it the choices that Go applies.
class TFrmBsPL : public GridWindow
{
    Q_OBJECT

public:
    explicit TFrmBsPL(Desk& desk);
    WindowTraits traits() const override { return {.hasStatistics = true}; }

    QString DisplayType = "GEN"; // of the company or group: which layout rows it has

    // The lists of the option bar by their names: CmbDetail, CmbAnnual, CmbCommonsize, CmbBase, CmbBase1,
    // cmbcond, cmbfrmyr, cmbtoyr, ... Made when first asked for.
    ListCombo* list(const QString& name);
    QString choice(const QString& name) const; // the text selected; empty for a list that was never made
    // New entries keep the selection where they can; else the first one is selected.
    ListCombo* setEntries(const QString& name, const QStringList& texts, const QStringList& codes = {});
    void showLists(QStringList names);                              // in this order, Go after them
    void onChoice(std::function<void(const QString& list)> chosen); // the user took another entry of a list

    void setIdentity(const ScreenRequest& request) override;
    // The view that the window shows becomes part of its captions: "Balance Sheet - Common Size".
    void setViewCaption(const QString& view);

private:
    QString m_view;
    std::function<void(const QString&)> m_chosen;
};
