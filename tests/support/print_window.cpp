#include "support/print_window.h"

#include "platform/chart/chart_drawing.h"
#include "platform/grid/grid_print.h"
#include "platform/page/page_view.h"
#include "reports/report_window.h"

#include <QPrinter>

namespace {

class Sheets
{
public:
    Sheets(QPrinter& printer, const ReportWindow& window)
        : m_printer(printer), m_painter(&printer), m_header(window.GetPrintHeader().split("\r\n"))
    {
    }

    bool isOpen() const { return m_painter.isActive(); }
    void add(const GridDocument* grid)
    {
        const GridPrinter pages(*grid, m_printer, {.header = m_header});
        for (int page = 1; page <= pages.pageCount(); ++page) {
            newPage();
            pages.paintPage(m_painter, page);
        }
    }
    void add(const ChartDocument* chart)
    {
        newPage();
        drawChart(m_painter, m_painter.viewport(), *chart, m_printer.resolution() / 96.0);
    }
    void add(const PageView*) {} // fills sheets of its own

    void addTogether(const QList<Printable>& items)
    {
        newPage();
        const QSizeF paper = m_painter.viewport().size();
        for (const Printable& item : items) {
            const QRectF place(item.place.x() * paper.width(), item.place.y() * paper.height(),
                               item.place.width() * paper.width(), item.place.height() * paper.height());
            if (const auto* grid = std::get_if<const GridDocument*>(&item.content))
                paintGrid(m_painter, **grid, place.toRect());
            else if (const auto* chart = std::get_if<const ChartDocument*>(&item.content))
                drawChart(m_painter, place, **chart, m_printer.resolution() / 96.0);
        }
    }

private:
    void newPage()
    {
        if (m_pages++ > 0)
            m_printer.newPage();
    }

    QPrinter& m_printer;
    QPainter m_painter;
    QStringList m_header;
    int m_pages = 0;
};

} // namespace

bool printWindow(const ReportWindow& window, const QString& pdfFile)
{
    const PrintObjects objects = window.GetPrintObject();
    if (objects.items.isEmpty())
        return false;
    QPrinter printer(QPrinter::HighResolution);
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(pdfFile);
    printer.setPageOrientation(objects.orientation.value_or(QPageLayout::Portrait));
    if (const auto* page = std::get_if<const PageView*>(&objects.items.first().content))
        return (*page)->print(printer, window.GetPrintHeader(), "%page%");

    Sheets sheets(printer, window);
    if (!sheets.isOpen())
        return false;
    if (objects.onePage) {
        sheets.addTogether(objects.items);
    } else {
        for (const Printable& item : objects.items)
            std::visit([&](const auto* content) { sheets.add(content); }, item.content);
    }
    return true;
}
