#include "reports/windows/frm_template.h"

#include "platform/grid/prof_grid.h"

TfrmTemplate::TfrmTemplate(Desk& desk) : GridWindow(desk)
{
    // Other report windows keep their first row and column; here only headings stay.
    const auto allowTyping = [this] { ProfGrid1->setEditable(true); };
    connect(ProfGrid1, &TProfGrid::selectionChanged, this, allowTyping);
    allowTyping();
    connect(ProfGrid1, &TProfGrid::cellTextChanged, this, [this](int column, int row) {
        if (const QString text = document().text(column, row); text.startsWith('='))
            document().setFormula(column, row, text);
    });
}

void TfrmTemplate::setIdentity(const ScreenRequest& request)
{
    GridWindow::setIdentity(request);
    storeIdentity(request);
    const QString text =
        QStringList{"TEMPLATES", request.hParent, request.dParent, request.dChild, request.coName}.join(
            " >> ");
    setWindowTitle(text);
    setCaption(" " + text);
}
