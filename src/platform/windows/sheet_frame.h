#pragma once

#include <QFont>
#include <QRectF>
#include <QStringList>

class QPainter;

// Header and footer of a printed sheet, the same around grids, charts and pages. Sizes are in pixels of the
// screen; the painter is scaled.
class SheetFrame
{
public:
    // The first line of the header stands out. Lines too long for the sheet are broken.
    SheetFrame(const QSizeF& sheet, const QStringList& header, const QStringList& footer, const QFont& font,
               Qt::Alignment footerAlign = Qt::AlignLeft);

    const QRectF& body() const { return m_body; } // what header and footer leave free
    void paint(QPainter& painter) const;

private:
    struct Line
    {
        QString text;
        QFont font;
        Qt::Alignment align;
        QRectF place;
    };
    double add(const QString& text, const QFont& font, Qt::Alignment align, double top);

    QList<Line> m_lines;
    QRectF m_body;
};
