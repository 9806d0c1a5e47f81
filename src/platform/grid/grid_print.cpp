#include "platform/grid/grid_print.h"

#include "platform/grid/cell_painter.h"

#include <QPagedPaintDevice>
#include <QPainter>

namespace {

// Paper is white whatever the screen shows.
QPalette paperPalette(const GridScheme& scheme)
{
    QPalette palette;
    palette.setColor(QPalette::Base, Qt::white);
    palette.setColor(QPalette::Text, Qt::black);
    palette.setColor(QPalette::Button, scheme.fixed);
    palette.setColor(QPalette::ButtonText, scheme.fixedText);
    palette.setColor(QPalette::Mid, scheme.mark);
    palette.setColor(QPalette::Highlight, scheme.selectionFrame);
    return palette;
}

// The given columns and rows as one table, each followed by a line of one pixel. Of merged cells, what is on
// this page is drawn as one.
void paintTable(QPainter& painter, const GridDocument& grid, const QList<int>& cols, const QList<int>& rows,
                const GridPrintOptions& options)
{
    const GridLook look = grid.look();
    const bool down = options.lines && look.verticalLines, across = options.lines && look.horizontalLines;
    // Drawn last: between two filled cells a viewer of PDFs would lose them.
    QList<QRect> lines;
    if (down)
        lines << QRect(0, 0, 1, GridPrinter::heightOf(grid, rows));
    if (across)
        lines << QRect(0, 0, GridPrinter::widthOf(grid, cols), 1);

    const CellPainter cells(options.scheme.font, paperPalette(options.scheme));
    int top = 1;
    for (qsizetype r = 0; r < rows.size(); ++r) {
        const int row = rows.at(r);
        int left = 1;
        for (qsizetype c = 0; c < cols.size(); ++c) {
            const int col = cols.at(c);
            const QRect span = grid.span(col, row);
            const bool drawn = (c > 0 && span.contains(cols.at(c - 1), row)) ||
                               (r > 0 && span.contains(col, rows.at(r - 1)));
            if (!drawn) {
                int width = -1, height = -1;
                for (qsizetype i = c; i < cols.size() && span.contains(cols.at(i), row); ++i)
                    width += grid.colWidth(cols.at(i)) + 1;
                for (qsizetype i = r; i < rows.size() && span.contains(col, rows.at(i)); ++i)
                    height += grid.rowHeight(rows.at(i)) + 1;
                cells.paint(painter, {left, top, width + !down, height + !across}, grid, col, row);
                if (down)
                    lines << QRect(left + width, top, 1, height + 1);
                if (across)
                    lines << QRect(left, top + height, width + 1, 1);
            }
            left += grid.colWidth(col) + 1;
        }
        top += grid.rowHeight(row) + 1;
    }
    painter.save();
    painter.setPen(Qt::NoPen);
    painter.setBrush(look.lines.isValid() ? look.lines : options.scheme.fixedLines);
    painter.drawRects(lines);
    painter.restore();
}

} // namespace

SheetFrame GridPrinter::frame(int page, int pages) const
{
    const QStringList footer = m_options.footer ? m_options.footer(page, pages) : QStringList();
    return {m_page, m_options.header, footer, m_options.scheme.font, m_options.footerAlign};
}

void GridPrinter::paintPage(QPainter& painter, int page) const
{
    if (page < 1 || page > pageCount())
        return;
    const QList<int>& cols = m_colPages.at(m_pages.at(page - 1).cols);
    const RowBreaks::Page& body = m_rowPages.pages.at(m_pages.at(page - 1).rows);

    painter.save();
    painter.scale(m_unit, m_unit);
    frame(page, pageCount()).paint(painter);

    painter.translate(m_body.topLeft());
    painter.scale(m_scale, m_scale);
    painter.setClipRect(QRect(0, 0, widthOf(m_grid, cols), m_room));
    const int fixedHeight = m_fixedRows.isEmpty() ? 0 : heightOf(m_grid, m_fixedRows) - 1;
    if (body.skipped > 0) {
        paintTable(painter, m_grid, cols, m_fixedRows, m_options);
        painter.setClipRect(QRect(0, fixedHeight, widthOf(m_grid, cols), m_room - fixedHeight));
        painter.translate(0, fixedHeight - body.skipped);
        paintTable(painter, m_grid, cols, body.rows, m_options);
    } else {
        paintTable(painter, m_grid, cols, m_fixedRows + body.headings + body.rows, m_options);
    }
    painter.restore();
}

bool printGrid(const GridDocument& grid, QPagedPaintDevice& device, const GridPrintOptions& options, int from,
               int to)
{
    const GridPrinter printer(grid, device, options);
    from = std::max(from, 1);
    to = std::min(to, printer.pageCount());
    QPainter painter;
    if (from > to || !painter.begin(&device))
        return false;
    for (int page = from; page <= to; ++page) {
        if (page > from && !device.newPage())
            return false;
        printer.paintPage(painter, page);
    }
    return painter.end();
}

QRect paintGrid(QPainter& painter, const GridDocument& grid, const QRect& area,
                const GridPrintOptions& options)
{
    const QSize page(painter.device()->width(), painter.device()->height());
    const int left = std::max(area.x(), 0), top = std::max(area.y(), 0);
    int right = std::min(area.x() + area.width(), page.width());
    int bottom = std::min(area.y() + area.height(), page.height());
    if (right <= left)
        right = page.width();
    if (bottom <= top)
        bottom = page.height();
    const QRect found(left, top, right - left, bottom - top);

    QList<int> cols, rows;
    for (int col = 0; col < grid.colCount(); ++col) {
        if (grid.colWidth(col) > 0)
            cols.append(col);
    }
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (grid.rowHeight(row) > 0)
            rows.append(row);
    }
    const double scale = std::min({painter.device()->logicalDpiX() / GridPrinter::ScreenDpi,
                                   double(found.width()) / GridPrinter::widthOf(grid, cols),
                                   double(found.height()) / GridPrinter::heightOf(grid, rows)});
    painter.save();
    painter.translate(found.topLeft());
    painter.scale(scale, scale);
    paintTable(painter, grid, cols, rows, options);
    painter.restore();
    return found;
}
