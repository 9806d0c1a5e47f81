#include "shell/busy_indicator.h"

#include "platform/windows/busy_scope.h"

#include <QPainter>

BusyIndicator::BusyIndicator(QWidget* parent) : QWidget(parent)
{
    setObjectName("Animate1");
    setFixedSize(sizeHint());
    BusyScope::setIndicator([this](bool busy) { setBusy(busy); });
}

BusyIndicator::~BusyIndicator()
{
    BusyScope::setIndicator({});
}

void BusyIndicator::setBusy(bool busy)
{
    if (busy)
        m_timer.start(60, this);
    else
        m_timer.stop();
    repaint();
}

void BusyIndicator::timerEvent(QTimerEvent*)
{
    m_angle = (m_angle + 330) % 360;
    update();
}

void BusyIndicator::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QRectF ring = QRectF(rect()).adjusted(6, 6, -6, -6);
    painter.setPen(QPen(palette().color(QPalette::Midlight), 2.5));
    painter.drawEllipse(ring);
    if (m_timer.isActive()) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 2.5, Qt::SolidLine, Qt::RoundCap));
        painter.drawArc(ring, m_angle * 16, 100 * 16);
    }
}
