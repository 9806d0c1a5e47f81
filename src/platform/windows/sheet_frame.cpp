#include "platform/windows/sheet_frame.h"

#include <QFontMetricsF>
#include <QPainter>

namespace {

constexpr double Gap = 10; // between header, contents and footer

QFont sized(QFont font, int pixels, bool bold = false)
{
    font.setPixelSize(pixels);
    font.setBold(bold);
    return font;
}

} // namespace

SheetFrame::SheetFrame(const QSizeF& sheet, const QStringList& header, const QStringList& footer,
                       const QFont& font, Qt::Alignment footerAlign)
    : m_body(QPointF(), sheet)
{
    double bottom = 0;
    for (const QString& text : header) {
        const bool first = bottom == 0;
        bottom = add(text, sized(font, first ? 15 : 12, first), Qt::AlignLeft, bottom);
    }
    if (bottom > 0)
        m_body.setTop(bottom + Gap);

    const qsizetype above = m_lines.size();
    bottom = 0;
    for (const QString& text : footer)
        bottom = add(text, sized(font, 10), footerAlign, bottom);
    for (qsizetype i = above; i < m_lines.size(); ++i)
        m_lines[i].place.translate(0, sheet.height() - bottom);
    if (bottom > 0)
        m_body.setBottom(sheet.height() - bottom - Gap);
}

double SheetFrame::add(const QString& text, const QFont& font, Qt::Alignment align, double top)
{
    const QFontMetricsF metrics(font);
    const QRectF room(0, 0, m_body.width(), m_body.height());
    const double height =
        std::max(metrics.boundingRect(room, Qt::TextWordWrap, text).height(), metrics.height());
    m_lines.append({text, font, align, QRectF(0, top, room.width(), height)});
    return top + height;
}

void SheetFrame::paint(QPainter& painter) const
{
    painter.save();
    for (const Line& line : m_lines) {
        painter.setFont(line.font);
        painter.setPen(line.font.bold() ? Qt::black : QColor(0x444444));
        painter.drawText(line.place, int(line.align | Qt::TextWordWrap), line.text);
    }
    painter.restore();
}
