#include "reports/windows/frm_template.h"

#include "platform/grid/prof_grid.h"

TfrmTemplate::TfrmTemplate(Desk& desk) : GridWindow(desk)
{
    // Other report windows keep their first row and column; here only headings stay.
    const auto allowTyping = [this] { ProfGrid1->setEditable(true); };
    connect(ProfGrid1, &TProfGrid::selectionChanged, this, allowTyping);
    allowTyping();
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
