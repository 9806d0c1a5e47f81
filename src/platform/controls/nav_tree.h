#pragma once

#include "platform/windows/guard.h"

#include <QTreeWidget>

// A navigation tree. Each node has a caption, an info text and a picture by number.
//
// Choosing a node is what opens a screen: a click (also on the node that is selected already), Enter, or
// select() from code. The arrow keys, typing the first letters and everything else that moves the selection
// do not open anything. Folders are opened by this class alone.
class NavTree : public QTreeWidget
{
    Q_OBJECT

public:
    enum Place { OnText, OnPicture, BesideNode, BelowNodes };

    explicit NavTree(QWidget* parent = nullptr);
    ~NavTree() override;

    QTreeWidgetItem* add(QTreeWidgetItem* parent, const QString& caption, const QString& info = {},
                         int picture = -1);

    static QString info(const QTreeWidgetItem* node);
    static void setInfo(QTreeWidgetItem* node, const QString& info);

    void setPictures(const QList<QIcon>& pictures);
    void setFolderPictures(int closed, int open); // shown by nodes that are collapsed and expanded
    void setDisabledPicture(int picture);         // a node with it cannot be selected, by nobody
    int picture(const QTreeWidgetItem* node) const;
    void setPicture(QTreeWidgetItem* node, int picture);

    // Faint, with the reason under the mouse; it can still be chosen. An empty reason takes that back.
    void setMuted(QTreeWidgetItem* node, const QString& reason);
    static bool isMuted(const QTreeWidgetItem* node);

    // Positions count all nodes from the top, each before those below it; -1 and null mean none.
    const QList<QTreeWidgetItem*>& nodes() const;
    int indexOf(QTreeWidgetItem* node) const;
    QTreeWidgetItem* at(int index) const { return nodes().value(index); }
    int find(int from, const std::function<bool(const QTreeWidgetItem*)>& matches) const;

    // What follows when a node is chosen. A handler may refill the tree; the next ones hear nothing of a node
    // that is gone by then.
    template <class Context, class F>
    void onChosen(Context* context, F handler)
    {
        connect(this, &NavTree::chosen, context,
                [this,
                 handler = guarded(context, std::move(handler))](const QPersistentModelIndex& node) mutable {
                    if (QTreeWidgetItem* item = itemFromIndex(node))
                        handler(item);
                });
    }
    bool select(QTreeWidgetItem* node); // reveals and chooses it; false for a disabled node
    void click(QTreeWidgetItem* node);  // as the mouse does
    void expandAll(QTreeWidgetItem* node);
    void collapseAll(QTreeWidgetItem* node);

    // Its children are asked for when it is opened the first time.
    void setLazy(QTreeWidgetItem* node);

    // Lets the user change the caption. The function may alter the text or refuse it.
    void rename(QTreeWidgetItem* node);
    std::function<bool(QTreeWidgetItem* node, QString& text)> acceptName;

    // The marked nodes, from the top. What lies in a marked folder goes with it.
    QList<QTreeWidgetItem*> markedNodes() const;

    // Nodes are dragged once this is set; it moves what it wants moved, and is called for each marked node.
    void setDropHandler(
        std::function<void(QTreeWidgetItem* dragged, QTreeWidgetItem* target, Place place)> handler);

signals:
    void childrenWanted(QTreeWidgetItem* node);

protected:
    // Folders that open and close on a single click; the others do on a double click.
    virtual bool opensOnClick(const QTreeWidgetItem*) const { return false; }

    bool viewportEvent(QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    Q_SIGNAL void chosen(const QPersistentModelIndex& node); // see onChosen()

    void choose(QTreeWidgetItem* node);
    void opened(QTreeWidgetItem* node);
    void closed(QTreeWidgetItem* node);
    bool onlyTrembles(const QMouseEvent& event) const;
    Place placeAt(const QPoint& point, QTreeWidgetItem* target) const;

    QList<QIcon> m_pictures;
    int m_closedPicture = -1;
    int m_openPicture = -1;
    int m_disabledPicture = -1;
    QPersistentModelIndex m_pressed; // under the mouse when it was pressed last
    QPointF m_pressedAt;
    mutable QList<QTreeWidgetItem*> m_nodes; // empty: to be gathered again
    std::function<void(QTreeWidgetItem*, QTreeWidgetItem*, Place)> m_dropHandler;
};
