#pragma once

#include <QDropEvent>
#include <QMimeData>
#include <QTest>
#include <QTreeWidget>

// Clicks as a hand makes them: they go through the window, with a press and a release each, to whatever lies
// there by then. QTest's own double click of a widget lacks the first click and the last release.

inline void clickAt(QWidget& widget, const QPoint& point)
{
    QTest::mouseClick(widget.window()->windowHandle(), Qt::LeftButton, {},
                      widget.mapTo(widget.window(), point));
}

inline void doubleClickAt(QWidget& widget, const QPoint& point)
{
    QTest::mouseDClick(widget.window()->windowHandle(), Qt::LeftButton, {},
                       widget.mapTo(widget.window(), point));
}

inline void click(QTreeWidget& tree, const QTreeWidgetItem* node)
{
    tree.scrollToItem(node);
    clickAt(*tree.viewport(), tree.visualItemRect(node).center());
}

inline void doubleClick(QTreeWidget& tree, const QTreeWidgetItem* node)
{
    tree.scrollToItem(node);
    doubleClickAt(*tree.viewport(), tree.visualItemRect(node).center());
}

// Drops the marked nodes, as far as a tree sees it, and gives its answer: without a screen nothing is
// dragged.
inline Qt::DropAction dropAt(QTreeWidget& tree, const QPointF& point)
{
    struct Opened : QTreeWidget
    {
        using QTreeWidget::dropEvent;
    };
    QMimeData data;
    QDropEvent event(point, Qt::MoveAction, &data, Qt::LeftButton, {});
    (tree.*(&Opened::dropEvent))(&event);
    return event.dropAction();
}
