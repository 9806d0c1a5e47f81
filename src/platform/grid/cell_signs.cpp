/*
 * Draws the marks, check boxes and pictures of a cell and works out where they go. markSize gives
 * the size of a mark, alignedIn turns a size into a rectangle, and the draw functions paint into
 * what they are given. They share no state and restore the painter they change; only the arrow
 * helper relies on the pen and brush of its caller.
 */
#include "platform/grid/cell_signs.h"

#include <QPainter>

namespace {

constexpr QSize SortButton(17, 15);
constexpr QSize OtherMark(11, 11);

void drawArrow(QPainter& painter, QPointF tip, double size, int direction)
{
    const QPointF points[] = {tip, tip + QPointF(-size, -direction * size),
                              tip + QPointF(size, -direction * size)};
    painter.drawPolygon(points, 3);
}

} // namespace

// Without flags it stands left and halfway down. QRect::right() is the last column inside, hence
// the + 1: a width of 11 in columns 0 to 99 begins at 88.
QRect alignedIn(const QRect& area, const QSize& size, Qt::Alignment align)
{
    int x = area.left();
    if (align & Qt::AlignRight)
        x = area.right() + 1 - size.width();
    else if (align & Qt::AlignHCenter)
        x = area.left() + (area.width() - size.width()) / 2;
    int y = area.top() + (area.height() - size.height()) / 2;
    if (align & Qt::AlignTop)
        y = area.top();
    else if (align & Qt::AlignBottom)
        y = area.bottom() + 1 - size.height();
    return {QPoint(x, y), size};
}

QSize markSize(CellMark mark)
{
    return mark == CellMark::Sort ? SortButton : OtherMark;
}

void drawMark(QPainter& painter, const QRect& rect, CellMark mark, const QColor& colour)
{
    painter.save();
    if (mark == CellMark::Plus || mark == CellMark::Minus) {
        painter.setPen(colour);
        painter.setBrush(Qt::NoBrush);
        // A one pixel pen draws one pixel beyond the width and height, so the frame would leave
        // `rect` without this.
        painter.drawRect(rect.adjusted(0, 0, -1, -1));
        const QPoint middle = rect.center();
        // An odd side has a true middle: of 11 pixels the bar takes 3 to 7, around 5.
        painter.fillRect(QRect(rect.left() + 3, middle.y(), rect.width() - 6, 1), colour);
        if (mark == CellMark::Plus)
            painter.fillRect(QRect(middle.x(), rect.top() + 3, 1, rect.height() - 6), colour);
    } else {
        painter.setRenderHint(QPainter::Antialiasing);
        const QPointF middle = QRectF(rect).center();
        if (mark == CellMark::Sort) {
            painter.setPen(colour);
            painter.setBrush(Qt::NoBrush);
            // Half a pixel inwards puts the line on pixel centres, which keeps it sharp despite
            // antialiasing.
            painter.drawRoundedRect(QRectF(rect).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
        }
        painter.setPen(Qt::NoPen);
        painter.setBrush(colour);
        if (mark == CellMark::Sort) {
            drawArrow(painter, middle + QPointF(0, -5), 3.2, -1);
            drawArrow(painter, middle + QPointF(0, 5), 3.2, 1);
        } else {
            const int direction = mark == CellMark::SortDown ? 1 : -1;
            drawArrow(painter, middle + QPointF(0, direction * 2.2), 4.4, direction);
        }
    }
    painter.restore();
}

void drawCheck(QPainter& painter, const QRect& rect, bool ticked, const QColor& colour, const QColor& accent)
{
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(ticked ? accent : colour);
    painter.setBrush(ticked ? accent : QColor(Qt::white));
    painter.drawRoundedRect(QRectF(rect).adjusted(0.5, 0.5, -0.5, -0.5), 2.5, 2.5);
    if (ticked) {
        // The tick has fixed offsets that suit CheckSize; it does not grow with `rect`.
        const QPointF corner = rect.topLeft();
        const QPointF tick[] = {corner + QPointF(3.2, 6.8), corner + QPointF(5.6, 9.2),
                                corner + QPointF(9.9, 4.2)};
        painter.setPen(QPen(Qt::white, 1.7, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(tick, 3);
    }
    painter.restore();
}

void drawPicture(QPainter& painter, const QRect& area, const QImage& picture)
{
    // Small pictures are enlarged too. One of 200 x 100 in 50 x 50 becomes 50 x 25, 12 pixels
    // down.
    const QSize size = picture.size().scaled(area.size(), Qt::KeepAspectRatio);
    painter.save();
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(alignedIn(area, size, Qt::AlignCenter), picture);
    painter.restore();
}
