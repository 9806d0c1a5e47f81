#include "company/factsheets/frm_factsheet.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/company_group.h"
#include "reports/tools/market_shares.h"

static const QString Figures = "figures"; // option of the request: one of FigureChoices

TfrmFactsheet::TfrmFactsheet(Desk& desk) : GridWindow(desk)
{
    auto* figures = pnlBottom->get<ListCombo>("scbCombo2");
    figures->setEntries(FigureChoices);
    setGo([this, figures] {
        showFigures(figures->currentText());
        setChosen(Figures, figures->currentText());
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
    auto* figures = pnlBottom->get<ListCombo>("scbCombo2");
    if (figures->selectText(request().options.value(Figures).toString()))
        showFigures(figures->currentText());
    else
        figures->selectText(FigureChoices.first());
    setUsual(Figures, FigureChoices.first());
    pnlBottom->showControls({"scbCombo2", "BtnGo"});
}
