#include "reports/windows/frm_reports.h"

#include "platform/controls/link_label.h"
#include "platform/grid/prof_grid.h"
#include "reports/grid_sorting.h"
#include "reports/navigation/company_group.h"
#include "reports/windows/list_with_page.h"

#include <QVBoxLayout>

TfrmReports::TfrmReports(Desk& desk)
    : ReportWindow(desk), texts(new ListWithPage(makeGrid("GrdCaptions"))), GrdCaptions(texts->GrdCaptions),
      WebBrowser1(texts->WebBrowser1)
{
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(texts, 1);
    setFocusProxy(texts);
    connect(texts, &ListWithPage::posted, this, &ReportWindow::hasRead);
}

bool TfrmReports::isReading() const
{
    return texts->isPosting();
}

void TfrmReports::setIdentity(const ScreenRequest& request)
{
    ReportWindow::setIdentity(request);
    setWindowTitle(request.hParent + " - " + request.hChild + " - " + shownName(request));
    GrdCaptions->setSortOnDoubleClick(checkForSorting(request));
}

PrintObjects TfrmReports::GetPrintObject(bool) const
{
    PrintObjects objects;
    objects.items = {texts->printable()};
    return objects;
}

void TfrmReports::changeColours(const std::function<QColor(const QColor&)>& change)
{
    ReportWindow::changeColours(change);
    texts->showAgain();
}

// The text that the user reads stays, unless it was the first one: then there may be a newer one.
ScreenResult TfrmReports::readAnew()
{
    const auto rowOf = [this](const QString& key) {
        const GridDocument& list = GrdCaptions->document();
        int row = list.fixedRows();
        while (row < list.rowCount() && list.rowData(row).key != key)
            ++row;
        return row;
    };
    const int first = GrdCaptions->document().fixedRows();
    const QString key = texts->key();
    const bool isChosen = !key.isEmpty() && rowOf(key) != first;
    const ScreenResult result = ReportWindow::readAnew();
    if (result.window() != this)
        return result;
    const int row = isChosen ? rowOf(key) : first;
    const QString shown = GrdCaptions->document().rowData(row).key;
    if (!shown.isEmpty() && !texts->key().isEmpty() && texts->key() != shown)
        texts->showRow(row);
    return result;
}
