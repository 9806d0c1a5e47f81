#include "company/page_window.h"

#include "platform/chart/chart_view.h"
#include "platform/controls/link_label.h"
#include "platform/grid/prof_grid.h"

#include <QResizeEvent>
#include <QScrollArea>
#include <QVBoxLayout>

#include <numeric>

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

TProfGrid* PageWindow::makePart(const QString& name, const QList<int>& widths)
{
    TProfGrid* grid = makeGrid(name);
    grid->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid->viewport()->installEventFilter(this);
    m_grids << grid;
    m_widths.insert(grid, widths);
    return grid;
}

void PageWindow::fillPart(TProfGrid* grid, GridDocument document)
{
    GridLook look = document.look();
    look.isPlaced = true;
    document.setLook(look);
    grid->setDocument(document);
    layOut(grid);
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

void PageWindow::layOut(TProfGrid* grid)
{
    GridDocument& document = grid->document();
    QList<int> widths = m_widths.value(grid);
    while (widths.size() < document.colCount())
        widths << widths.last();
    widths.resize(document.colCount());
    const int whole = std::accumulate(widths.cbegin(), widths.cend(), 0);
    const int lines = (document.colCount() + 1) * GridGeometry::Line;
    int height = GridGeometry::Line + 2 * grid->frameWidth();
    {
        const GridDocument::Batch batch(document);
        for (int column = 0; column < document.colCount(); ++column)
            document.setColWidth(column, (grid->viewport()->width() - lines) * widths.at(column) / whole);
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
            {corner.x() / width, corner.y() / height, part->width() / width, part->height() / height}};
    };
    for (const TProfGrid* grid : m_grids)
        add(grid, &grid->document());
    for (const ChartView* chart : page->findChildren<ChartView*>())
        add(chart, &chart->document());
    return objects;
}
