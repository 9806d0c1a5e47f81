#include "platform/windows/popups.h"

#include <QApplication>
#include <QCloseEvent>
#include <QMainWindow>
#include <QPointer>
#include <QWindow>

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

bool mayClosePopups(const QWidget& owner)
{
    for (const QPointer<QWidget> popup : popupsOf(owner)) {
        if (!popup)
            continue;
        const bool goesWhenClosed = popup->testAttribute(Qt::WA_DeleteOnClose);
        popup->setAttribute(Qt::WA_DeleteOnClose, false);
        QCloseEvent question;
        QApplication::sendEvent(popup, &question);
        if (popup) {
            popup->setAttribute(Qt::WA_DeleteOnClose, goesWhenClosed);
            popup->show(); // dialogs close when they are asked
        }
        if (!question.isAccepted())
            return false;
    }
    return true;
}

QWidget* mainWindow()
{
    for (QWidget* window : QApplication::topLevelWidgets()) {
        if (qobject_cast<QMainWindow*>(window) && window->isVisible())
            return window;
    }
    return nullptr;
}

QWidget* dialogOwner()
{
    QWidget* active = QApplication::activeWindow();
    return active && !(active->windowFlags() & Qt::WindowDoesNotAcceptFocus) ? active : mainWindow();
}

void keepBeforeMainWindow(QWidget& window)
{
    if (const QWidget* main = mainWindow()) {
        window.winId(); // makes the handle
        window.windowHandle()->setTransientParent(main->windowHandle());
    }
}
