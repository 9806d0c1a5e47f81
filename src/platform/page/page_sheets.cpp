#include "platform/page/page_sheets.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QTextDocument>
#include <QTextFrame>

PageSheets::PageSheets(const QTextDocument& document, const QSizeF& sheet)
    : m_document(document.clone()), m_sheet(sheet)
{
    QTextFrameFormat format = m_document->rootFrame()->frameFormat();
    format.clearBackground();
    format.setMargin(0);
    m_document->rootFrame()->setFrameFormat(format);
    m_document->setUseDesignMetrics(true); // letters stand as on paper, not as on the screen's pixels
    m_document->setPageSize(sheet);
}

PageSheets::~PageSheets() = default;

int PageSheets::count() const
{
    return m_document->pageCount();
}

void PageSheets::draw(QPainter& painter, int sheet) const
{
    const QRectF part(0, sheet * m_sheet.height(), m_sheet.width(), m_sheet.height());
    painter.save();
    painter.translate(0, -part.top());
    painter.setClipRect(part, Qt::IntersectClip);
    QAbstractTextDocumentLayout::PaintContext context;
    context.clip = part;
    context.palette.setColor(QPalette::Text, Qt::black);
    m_document->documentLayout()->draw(&painter, context);
    painter.restore();
}
