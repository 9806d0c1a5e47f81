#include "reports/windows/frm_reports.h"

#include "platform/controls/link_label.h"
#include "platform/grid/prof_grid.h"
#include "platform/page/page_view.h"
#include "reports/grid_sorting.h"

#include <QSplitter>
#include <QVBoxLayout>

TfrmReports::TfrmReports(Desk& desk)
    : ReportWindow(desk), GrdCaptions(makeGrid("GrdCaptions")), WebBrowser1(new PageView(this))
{
    WebBrowser1->setObjectName("WebBrowser1");
    WebBrowser1->setFrameShape(QFrame::NoFrame);
    GrdCaptions->setWholeRows(true);
    GrdCaptions->hide();

    auto* parts = new QSplitter(Qt::Vertical);
    parts->addWidget(GrdCaptions);
    parts->addWidget(WebBrowser1);
    parts->setStretchFactor(1, 1);
    parts->setSizes({120, 480});
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(parts, 1);
    setFocusProxy(WebBrowser1);
}

void TfrmReports::showCaptions()
{
    GrdCaptions->show();
    setFocusProxy(GrdCaptions);
}

void TfrmReports::setIdentity(const ScreenRequest& request, const QString& currencyCaption)
{
    ReportWindow::setIdentity(request, currencyCaption);
    setWindowTitle(request.hParent + " - " + request.hChild + " - " + request.coName);
    GrdCaptions->setSortOnDoubleClick(checkForSorting(request.hChild));
}

PrintObjects TfrmReports::GetPrintObject(bool) const
{
    PrintObjects objects;
    objects.items = {{WebBrowser1, {}, {}, {}}};
    return objects;
}
