#include "platform/controls/tool_button.h"

#include <QPainter>

ToolButton::ToolButton(const QString& name, const QIcon& icon, const QString& hint, QWidget* parent)
    : QToolButton(parent)
{
    setObjectName(name);
    setToolTip(hint);
    setAutoRaise(true);
    setFocusPolicy(Qt::TabFocus);
    setPicture(icon);
}

void ToolButton::setPicture(const QIcon& icon)
{
    QIcon lit = icon;
    for (const QIcon::State state : {QIcon::Off, QIcon::On}) {
        QPixmap picture = icon.pixmap(iconSize(), devicePixelRatio(), QIcon::Normal, state);
        if (picture.isNull())
            continue;
        QPainter painter(&picture);
        painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
        painter.fillRect(picture.rect(), QColor(255, 255, 255, 90));
        painter.end();
        lit.addPixmap(picture, QIcon::Active, state);
    }
    setIcon(lit);
}
