#include "company/factsheets/frm_factsheet.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/company_group.h"
#include "reports/tools/market_shares.h"

TfrmFactsheet::TfrmFactsheet(Desk& desk) : GridWindow(desk)
{
    auto* figures = pnlBottom->get<ListCombo>("scbCombo2");
    figures->setEntries(FigureChoices);
    setGo([this, figures] {
        showFigures(figures->currentText());
        return ScreenResult::nothing();
    });
}

void TfrmFactsheet::setCaptions(const QString& title, const QString& caption)
{
    setProperty("tabText", shownName(request()).remove("Fact Sheet - ") + "\nFact Sheet");
    setTitles(title, caption);
}

void TfrmFactsheet::showFigureChoice()
{
    keepView();
    ProfGrid1->setSortOnDoubleClick(true);
    pnlBottom->get<ListCombo>("scbCombo2")->selectText(FigureChoices.first());
    pnlBottom->showControls({"scbCombo2", "BtnGo"});
}
