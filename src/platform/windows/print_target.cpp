#include "platform/windows/print_target.h"

#include <QPdfWriter>

PrintTarget::PrintTarget(QPrinter& printer) : m_printer(printer), m_device(&printer)
{
    if (m_printer.outputFormat() != QPrinter::PdfFormat)
        return;
    // Written by itself, because a printer that writes files hides that the disk is full.
    m_file.setFileName(m_printer.outputFileName());
    m_file.open(QIODevice::WriteOnly);
    m_pdf = std::make_unique<QPdfWriter>(&m_file);
    m_pdf->setPageLayout(m_printer.pageLayout());
    m_pdf->setResolution(m_printer.resolution());
    m_pdf->setTitle(m_printer.docName());
    m_pdf->setCreator(m_printer.creator());
    m_device = m_pdf.get();
}

PrintTarget::~PrintTarget()
{
    if (!m_painter.isActive())
        return;
    if (!m_pdf)
        m_printer.abort();
    m_painter.end();
    m_file.cancelWriting();
}

void PrintTarget::turn(QPageLayout::Orientation orientation)
{
    if (m_device->pageLayout().orientation() == orientation)
        return;
    if (!m_pdf && m_painter.isActive()) // printers turn their paper between two jobs only
        m_painter.end();
    m_device->setPageOrientation(orientation);
}

QString PrintTarget::beginSheet()
{
    if (m_pdf && (!m_file.isOpen() || m_file.error() != QFileDevice::NoError))
        return m_file.finish();
    const bool begun = m_painter.isActive() ? m_device->newPage() : m_painter.begin(m_device);
    return begun ? QString() : refused();
}

QString PrintTarget::finish()
{
    const bool ended = !m_painter.isActive() || m_painter.end(); // turning the paper may have ended it
    if (m_pdf)
        return m_file.finish();
    return ended ? QString() : refused();
}

QString PrintTarget::refused() const
{
    return QString("The printer \"%1\" did not take the report.").arg(m_printer.printerName());
}
