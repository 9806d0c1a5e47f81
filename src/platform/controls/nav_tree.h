#pragma once

#include <QTreeWidget>

#include <functional>

// A navigation tree. Each node has a caption, an info text and a picture by number.
//
// chosen() is what opens a screen: a click (also on the node that is selected already), Enter, or select()
// from code. The arrow keys, typing the first letters and everything else that moves the selection do not
// open anything.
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

    bool select(QTreeWidgetItem* node); // reveals it and runs chosen(); false for a disabled node
    void expandAll(QTreeWidgetItem* node);
    void collapseAll(QTreeWidgetItem* node);

    // Its children are asked for when it is opened the first time.
    void setLazy(QTreeWidgetItem* node);

    // Lets the user change the caption. The function may alter the text or refuse it.
    void rename(QTreeWidgetItem* node);
    std::function<bool(QTreeWidgetItem* node, QString& text)> acceptName;

    // Nodes are dragged once this is set; it moves what it wants moved.
    void setDropHandler(
        std::function<void(QTreeWidgetItem* dragged, QTreeWidgetItem* target, Place place)> handler);

signals:
    void chosen(QTreeWidgetItem* node);
    void childrenWanted(QTreeWidgetItem* node);

protected:
    bool viewportEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    void opened(QTreeWidgetItem* node);
    void closed(QTreeWidgetItem* node);
    Place placeAt(const QPoint& point, QTreeWidgetItem* target) const;

    QList<QIcon> m_pictures;
    int m_closedPicture = -1;
    int m_openPicture = -1;
    int m_disabledPicture = -1;
    mutable QList<QTreeWidgetItem*> m_nodes; // empty: to be gathered again
    std::function<void(QTreeWidgetItem*, QTreeWidgetItem*, Place)> m_dropHandler;
};
