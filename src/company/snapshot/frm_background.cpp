#include "company/snapshot/frm_background.h"

#include "company/snapshot/legend.h"
#include "company/snapshot/news_and_events.h"
#include "core/database/connection.h"
#include "core/figures/company_figures.h"
#include "core/session/session.h"
#include "platform/chart/chart_view.h"
#include "platform/controls/flow_layout.h"
#include "platform/controls/link_label.h"
#include "platform/controls/named.h"
#include "platform/grid/prof_grid.h"
#include "platform/page/page_view.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"

#include <QButtonGroup>
#include <QPushButton>
#include <QRadioButton>
#include <QVBoxLayout>

namespace {

// The series of the chart and their names, by what they show.
const char* const SeriesSql = "SELECT YFIELD, TRIM(YTITLE) FROM GRAPHMASTER WHERE GRAPHID = 14";

QString seriesName(const QString& field)
{
    TRecordSet series = g_Connection->select(SeriesSql);
    const bool isPrice = field.isEmpty(); // any field that is none of the others
    for (; !series.Eof(); series.MoveNext()) {
        const QString stored = suppliedSql(series.FieldAsString(0)).toUpper();
        if (isPrice ? stored != "OAVG_OF_VOLUME" && stored != "EPSHYL" : stored == field)
            return series.FieldAsString(1);
    }
    return {};
}

// A year back, or further for the latest four quarters: until the next results are out, the first of them
// ended more than a year ago.
QDate startOfEarnings(int company)
{
    const QDate yearAgo = today().addDays(-365);
    const int latest = int(
        g_Connection->selectValue("SELECT MAX(YRC) FROM QUARTERLY WHERE CO_CODE = ?", {company}).toInteger());
    if (latest == 0 || periodEnd(latest) < yearAgo)
        return yearAgo;
    constexpr int holidays = 7; // at the end of that quarter
    return std::min(yearAgo, periodEnd(monthsEarlier(latest, 9)).addDays(-holidays));
}

} // namespace

TfrmBackground::TfrmBackground(Desk& desk)
    : PageWindow(desk), GrdQuote(makePart("GrdQuote", {1})), grdFinData(makePart("grdFinData", {1})),
      grdAnnouncements(makePart("grdAnnouncements", {0, 1})), grdevents(makePart("grdevents", {0, 1})),
      DBChart1(named("DBChart1", new ChartView)), lblOldname(named("lblOldname", new QLabel)),
      m_below(new QButtonGroup(this))
{
    lblOldname->setTextFormat(Qt::PlainText);
    auto* market = new QHBoxLayout;
    market->addWidget(GrdQuote, 1, Qt::AlignTop);
    market->addWidget(makeChartPanel(), 1, Qt::AlignTop);
    auto* lists = new QHBoxLayout;
    lists->addWidget(grdAnnouncements, 1, Qt::AlignTop);
    lists->addWidget(grdevents, 1, Qt::AlignTop);
    auto* lines = new QVBoxLayout(page);
    lines->setContentsMargins(6, 2, 6, 6);
    lines->addWidget(lblOldname);
    lines->addLayout(market);
    lines->addWidget(grdFinData);
    lines->addLayout(lists);
    lines->addStretch();
    layout()->addWidget(makeLegend()); // stays in sight while the page is scrolled

    for (TProfGrid* list : {grdAnnouncements, grdevents}) {
        setOpener(
            list,
            [this, list](int, int row) {
                const RowData item = list->document().rowData(row);
                return item.key.isEmpty() ? ScreenResult::nothing()
                                          : this->desk().open(requestFor(item, identity()));
            },
            [list](int, int row) { return !list->document().rowData(row).key.isEmpty(); });
    }
}

QWidget* TfrmBackground::makeChartPanel()
{
    auto* panel = new QWidget;
    auto* buttons = new FlowLayout;
    QFont bold = font();
    bold.setBold(true);
    auto* title = named("lblBackData", new QLabel("One Year Close Price Graph"));
    title->setFont(bold);
    buttons->addWidget(title);
    const std::tuple<const char*, const char*, BelowPrices> choices[] = {
        {"RadioButton1", "Close", BelowPrices::Nothing},
        {"CheckBox1", "Volume", BelowPrices::Volume},
        {"CheckBox2", "EPS", BelowPrices::Eps}};
    for (const auto& [name, text, below] : choices) {
        auto* button = named(name, new QRadioButton(text));
        m_below->addButton(button, int(below));
        buttons->addWidget(button);
    }
    m_below->button(int(BelowPrices::Nothing))->setChecked(true);
    buttons->addWidget(named("lbllegd", new LinkLabel("Click here to View Legend")));
    connectGuarded(m_below, &QButtonGroup::idClicked, this, &TfrmBackground::drawChart);

    constexpr int height = 200;
    DBChart1->setFixedHeight(height);
    DBChart1->setToolTip("Double Click for full size Graph");
    connectGuarded(DBChart1, &ChartView::doubleClicked, this,
                   [this] { act([this] { return openChart(); }); });
    auto* lines = new QVBoxLayout(panel);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(2);
    lines->addLayout(buttons);
    lines->addWidget(DBChart1);
    return panel;
}

QWidget* TfrmBackground::makeLegend()
{
    auto* panel = named("leng_pnl", new QWidget);
    auto* texts = new PageView;
    texts->showPage(snapshotLegend());
    auto* close = named("SpeedButton1", new QPushButton("Close"));
    auto* parts = new QHBoxLayout(panel);
    parts->setContentsMargins(0, 0, 0, 0);
    parts->addWidget(texts);
    parts->addWidget(close, 0, Qt::AlignTop);
    constexpr int height = 220;
    panel->setFixedHeight(height);
    panel->hide();

    connect(findChild<LinkLabel*>("lbllegd"), &LinkLabel::clicked, panel, &QWidget::show);
    connect(close, &QPushButton::clicked, panel, &QWidget::hide);
    return panel;
}

void TfrmBackground::setFormerName(const QString& name)
{
    lblOldname->setText(" Formerly Known as " + name);
    lblOldname->setVisible(!name.isEmpty());
}

void TfrmBackground::drawChart()
{
    m_chart = {};
    m_chart.dates = {today().addDays(-365), today()};
    m_chart.below = BelowPrices(m_below->checkedId());
    if (m_chart.below == BelowPrices::Eps)
        m_chart.dates.first = startOfEarnings(identity().code.toInt());
    m_chart.add({identity().coName, identity().code.toInt()});
    ChartDocument document;
    drawPrices(m_chart, document);
    document.title = document.series.empty() ? "No prices in this year" : "";
    for (ChartSeries& series : document.series) {
        const QString name = seriesName(series.pane == 0                       ? QString()
                                        : m_chart.below == BelowPrices::Volume ? "OAVG_OF_VOLUME"
                                                                               : "EPSHYL");
        series.name = name;
        document.panes[series.pane].left.title = name;
    }
    document.panes[0].share = 1; // so small a chart would leave little to what stands below
    DBChart1->setDocument(document);
}

ScreenResult TfrmBackground::openChart()
{
    ScreenRequest request = identity();
    request.hParent = request.dParent = "SHARE PRICE";
    request.hChild = request.dChild = "CHART";
    if (ReportWindow* open = desk().findWindow(request))
        return open->upToDate();
    request.options = {{"exchange", exchangeName(m_chart.exchange)},
                       {"below", m_below->checkedButton()->text()}};
    return desk().open(request);
}
