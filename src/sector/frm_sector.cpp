#include "sector/frm_sector.h"

#include "platform/chart/chart_view.h"
#include "platform/controls/link_label.h"
#include "platform/controls/tool_button.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/title_case.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "reports/desk.h"

#include <QBoxLayout>
#include <QSplitter>

namespace {

// Its rows have an order of their own.
bool isStatement(const ScreenRequest& screen)
{
    static const QStringList statements = {"BALANCE SHEET", "P & L", "KEY RATIOS", "CASH FLOW"};
    return statements.contains(screen.hChild);
}

} // namespace

TISectorForm::TISectorForm(Desk& desk)
    : GridWindow(desk), Grd(ProfGrid1), DBChart1(new ChartView), panel(new InputPanel(*this)),
      sbChartChk(new ToolButton("sbChartChk", icon("chart")))
{
    Grd->setObjectName("Grd");
    DBChart1->setObjectName("DBChart1");
    DBChart1->hide();
    sbChartChk->hide();

    auto* lines = static_cast<QBoxLayout*>(layout());
    auto* parts = new QSplitter;
    delete lines->replaceWidget(Grd, parts);
    parts->addWidget(Grd);
    parts->addWidget(DBChart1);
    parts->setSizes({1000, 1000}); // half of the window each
    auto* caption = new QHBoxLayout;
    lines->removeWidget(captionBar());
    lines->insertLayout(0, caption);
    caption->addWidget(captionBar());
    caption->addStretch();
    caption->addWidget(sbChartChk);
    connectGuarded(sbChartChk, &ToolButton::clicked, this, [this] {
        showParts(m_parts == Parts::Both ? Parts::Grid : m_parts == Parts::Grid ? Parts::Chart : Parts::Both);
    });
}

void TISectorForm::setIdentity(const ScreenRequest& request)
{
    GridWindow::setIdentity(request);
    Grd->setSortOnDoubleClick(!isStatement(request));
    const QString series = request.options.value("subName").toString();
    QStringList names{request.dParent, request.dChild};
    if ((!request.coName.isEmpty() && request.coName.toUpper() != "MORE...") ||
        request.dChild == "COMMODITY PRICE")
        names << request.coName;
    if (names.size() > 2 && !series.isEmpty() &&
        request.subCode.compare(request.code, Qt::CaseInsensitive) != 0)
        names << series;
    const QString allCommodities = "ALL COMMODITIES ";
    if (names.size() > 3)
        setProperty("tabText", series + "\n" + TitleCase(request.dChild));
    else if (request.dChild.startsWith(allCommodities, Qt::CaseInsensitive))
        setProperty("tabText", TitleCase(allCommodities.trimmed()) + "\n" +
                                   TitleCase(request.dChild.mid(allCommodities.size())));
    setWindowTitle(names.join(" - ")); // which writes the tab
    setCaption("  " + names.join(" >> "));
}

QStringList TISectorForm::unavailableCommands(const TProfGrid*) const
{
    return isStatement(request())
               ? QStringList{"SortAscending1", "SortDescending1", "AdvanceSort1", "Subtotal"}
               : QStringList();
}

void TISectorForm::setChart(ChartDocument chart)
{
    const bool isThere = !chart.isEmpty();
    if (isThere) {
        chart.backgroundEnd = Qt::white;
        chart.background = desk().gridScheme().fixed;
        DBChart1->setDocument(chart);
    }
    sbChartChk->setVisible(isThere);
    showParts(isThere ? m_parts : Parts::Both);
    DBChart1->setVisible(isThere && m_parts != Parts::Grid);
}

void TISectorForm::changeColours(const std::function<QColor(const QColor&)>& change)
{
    GridWindow::changeColours(change);
    ChartDocument chart = DBChart1->document();
    if (chart.isEmpty())
        return;
    chart.background = desk().gridScheme().fixed;
    DBChart1->updateDocument(chart);
}

void TISectorForm::showParts(Parts parts)
{
    m_parts = parts;
    Grd->setVisible(parts != Parts::Chart);
    DBChart1->setVisible(parts != Parts::Grid);
    sbChartChk->setToolTip(parts == Parts::Grid    ? "Display Chart Only"
                           : parts == Parts::Chart ? "Display Grid & Chart "
                                                   : "Display Grid Only");
}

PrintObjects TISectorForm::GetPrintObject(bool) const
{
    constexpr int readableRows = 60; // beside a chart
    const QRect cells = Grd->selection().bounds();
    m_printed = DBChart1->shownDocument();
    const Printable grid{&Grd->document(), {}, cells, {0, 0, 0.49, 1}};
    const Printable chart{.content = &m_printed, .place = {0.51, 0, 0.49, 1}, .size = DBChart1->shownSize()};
    PrintObjects objects;
    if (!Grd->isHidden())
        objects.items << grid;
    if (!DBChart1->isHidden())
        objects.items << chart;
    objects.onePage = objects.items.size() > 1 && Grd->document().rowCount() <= readableRows;
    return objects;
}
