#include "charts/price_chart/chart_events.h"

#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"
#include "reports/list/event_details.h"
#include "reports/tools/column_widths.h"
#include "reports/windows/frm_popup.h"

#include <QPushButton>
#include <QVBoxLayout>

#include <algorithm>

namespace {

constexpr int LongText = 50; // characters; in a list of many events, more open by themselves
constexpr int DetailWidth = 320;
const QString Detail = "Detail....";

// One section of the list: a title over the details of an event.
void addSection(GridDocument& grid, const ChartEvent& event, const GridDocument& details, bool shorten)
{
    const int last = std::max(grid.colCount(), details.colCount()) - 1;
    grid.setColCount(last + 1);
    const int title = grid.appendRow({event.name});
    grid.setFormat(0, title, {.bold = true, .colour = QColor(Qt::darkRed)});
    grid.merge(0, title, last, title);
    if (details.rowCount() <= details.fixedRows()) {
        const int row = grid.appendRow({"No Data Found"});
        grid.setFormat(0, row, {.bold = true, .colour = QColor(Qt::red), .align = Qt::AlignHCenter});
        grid.merge(0, row, last, row);
        return;
    }
    for (int from = 0; from < details.rowCount(); ++from) {
        const int row = grid.appendRow();
        grid.copyRow(details, from, row);
        for (int column = 0; from >= details.fixedRows() && column < details.colCount(); ++column) {
            const QString text = details.text(column, from);
            if (text.size() <= LongText)
                continue;
            if (!shorten) {
                grid.setColWidth(column, DetailWidth);
                grid.setFormat(column, row, {.wrap = true});
                continue;
            }
            grid.setText(column, row, Detail);
            grid.setColour(column, row, Qt::blue);
            grid.setValue(column, row, text);
        }
    }
}

} // namespace

std::vector<ChartEvent> readEvents(int company, Exchange exchange, const DateRange& dates)
{
    std::vector<ChartEvent> events;
    for (TRecordSet row = g_Connection->select(
             "SELECT E.SRDT, M.MARKCODE, TRIM(M.MARKNAME), TRIM(M.SHORTNAME) FROM SEBI E JOIN MARK M ON "
             "M.MARKCODE = "
             "E.MARK WHERE E.CO_CODE = ? AND E.SRDT BETWEEN ? AND ? AND E.S_CODE = ? AND M.MARKCODE IN "
             "(12, 14, 15, 39, 4, 45, 43) ORDER BY E.SRDT DESC, M.MARKCODE DESC",
             {company, dates.first, dates.last, exchangeCode(exchange)});
         !row.Eof(); row.MoveNext())
        events.push_back(
            {row.FieldAsDate(0), row.FieldAsInteger(1), row.FieldAsString(2), row.FieldAsString(3)});
    return events;
}

void markEvents(ChartDocument& chart, std::vector<ChartEvent>& events)
{
    chart.marks.clear();
    const std::vector<ChartPoint>& prices = chart.series.front().points;
    std::erase_if(events, [&](const ChartEvent& event) {
        const double day = chartX(event.date);
        const auto price = std::lower_bound(prices.begin(), prices.end(), day,
                                            [](const ChartPoint& point, double x) { return point.x < x; });
        if (price == prices.end() || price->x != day)
            return true;
        chart.marks.push_back({.x = day, .value = price->y, .text = event.shortName});
        return false;
    });
}

EventsDialog::EventsDialog(Desk& desk, QWidget* window, const Shown& shown, bool areAll) : QDialog(window)
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(areAll ? "All Events" : shown.events.front().name.left(20) + " ...");
    resize(880, areAll ? 360 : 255);
    auto* grid = new TProfGrid;
    grid->setObjectName("EventsGrid");
    grid->setScheme(userColours().gridScheme());
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(grid, 1);
    if (!areAll) {
        auto* all = new QPushButton("Show All");
        connect(all, &QPushButton::clicked, this, &EventsDialog::allAsked);
        lines->addWidget(all, 0, Qt::AlignRight);
    }

    GridDocument list;
    for (const ChartEvent& event : shown.events)
        addSection(list, event,
                   eventDetails({event.mark, shown.company, {event.date, event.date}, shown.exchange}),
                   areAll);
    fitColumns(list, grid->scheme().font);
    grid->setDocument(list);
    grid->fitRows();
    const auto isLong = [grid](int column, int row) { return grid->document().value(column, row).isValid(); };
    grid->setLinkTest(isLong);
    connectGuarded(grid, &TProfGrid::cellActivated, this, [this, &desk, grid, isLong](int column, int row) {
        if (!isLong(column, row))
            return;
        const QString text = grid->document().value(column, row).toString();
        TFrmPopup::open(desk, *this, text.left(20) + " ...", text);
    });
}
