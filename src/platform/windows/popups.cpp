#include "platform/windows/popups.h"

#include <QPointer>
#include <QWidget>

QList<QWidget*> popupsOf(const QWidget& owner)
{
    QList<QWidget*> popups;
    for (QWidget* child : owner.findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
        if (child->isWindow() && child->isVisible())
            popups << child;
    }
    return popups;
}

bool closePopups(const QWidget& owner)
{
    bool all = true;
    for (const QPointer<QWidget> popup : popupsOf(owner))
        all &= !popup || popup->close();
    return all;
}
