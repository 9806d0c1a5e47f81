#include "company/page_window.h"

#include "platform/chart/chart_view.h"
#include "platform/controls/link_label.h"
#include "platform/grid/grid_fit.h"
#include "platform/grid/prof_grid.h"
#include "reports/tools/filled_columns.h"

#include <QResizeEvent>
#include <QScrollArea>
#include <QVBoxLayout>

PageWindow::PageWindow(Desk& desk) : ReportWindow(desk), page(new QWidget)
{
    auto* scrolled = new QScrollArea;
    scrolled->setFrameShape(QFrame::NoFrame);
    scrolled->setWidgetResizable(true);
    scrolled->setWidget(page);
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(scrolled, 1);
}

TProfGrid* PageWindow::makePart(const QString& name, const QList<int>& shares)
{
    TProfGrid* grid = makeGrid(name);
    grid->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid->viewport()->installEventFilter(this);
    if (m_grids.isEmpty())
        setFocusProxy(grid);
    m_grids << grid;
    m_widths.insert(grid, {shares, {}});
    return grid;
}

void PageWindow::fillPart(TProfGrid* grid, GridDocument document)
{
    GridLook look = document.look();
    look.isPlaced = true;
    document.setLook(look);
    noteColumns(document);
    grid->setDocument(document);
    measure(grid);
}

bool PageWindow::followMoney(const MoneyView& money)
{
    const bool follows = ReportWindow::followMoney(money);
    for (TProfGrid* grid : std::as_const(m_grids))
        measure(grid);
    return follows;
}

bool PageWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Resize) {
        const auto* resized = static_cast<QResizeEvent*>(event);
        auto* grid = qobject_cast<TProfGrid*>(watched->parent());
        if (grid && resized->size().width() != resized->oldSize().width())
            layOut(grid);
    }
    return ReportWindow::eventFilter(watched, event);
}

// The least widths. Texts that may be broken need only some of theirs.
void PageWindow::measure(TProfGrid* grid)
{
    constexpr int brokenText = 120;
    Widths& widths = m_widths[grid];
    GridDocument document = grid->document();
    widths.needed.clear();
    int least = 2 * grid->frameWidth() + GridGeometry::Line;
    for (int column = 0; column < document.colCount(); ++column) {
        fitColumn(document, column, grid->scheme().font);
        const bool isBroken = document.style(column, document.rowCount() - 1).wrap;
        widths.needed << (isBroken ? std::min(brokenText, document.colWidth(column))
                                   : document.colWidth(column));
        least += widths.needed.last() + GridGeometry::Line;
    }
    while (widths.shares.size() < document.colCount())
        widths.shares << widths.shares.last();
    grid->setMinimumWidth(least);
    layOut(grid);
}

void PageWindow::layOut(TProfGrid* grid)
{
    const Widths& widths = m_widths[grid];
    GridDocument& document = grid->document();
    int left = grid->viewport()->width() - GridGeometry::Line;
    int shares = 0;
    for (int column = 0; column < widths.needed.size(); ++column) {
        left -= widths.needed.at(column) + GridGeometry::Line;
        shares += widths.shares.at(column);
    }
    int height = GridGeometry::Line + 2 * grid->frameWidth();
    {
        const GridDocument::Batch batch(document);
        for (int column = 0; column < widths.needed.size(); ++column) {
            const int share = std::max(0, left) * widths.shares.at(column) / std::max(1, shares);
            document.setColWidth(column, widths.needed.at(column) + share);
        }
        grid->fitRows();
        for (int row = 0; row < document.rowCount(); ++row)
            height += document.rowHeight(row) + GridGeometry::Line;
    }
    grid->setFixedHeight(height);
}

PrintObjects PageWindow::GetPrintObject(bool) const
{
    PrintObjects objects;
    objects.onePage = true;
    const double width = page->width(), height = page->height();
    const auto add = [&](const QWidget* part, auto* content) {
        if (!part->isVisibleTo(this))
            return;
        const QPointF corner = part->mapTo(page, QPointF());
        objects.items << Printable{
            content,
            {},
            {},
            {corner.x() / width, corner.y() / height, part->width() / width, part->height() / height},
            part->size()};
    };
    for (const TProfGrid* grid : m_grids)
        add(grid, &grid->document());
    for (const ChartView* chart : page->findChildren<ChartView*>())
        add(chart, &chart->document());
    return objects;
}
