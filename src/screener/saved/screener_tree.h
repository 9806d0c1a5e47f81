#pragma once

#include "screener/model/saved/screener_store.h"

#include <QHash>
#include <QPointer>
#include <QTimer>

class Desk;
class FolderDialog;
class NavTree;
class QTreeWidgetItem;

// The tree of saved screens, formulas and templates, by kind and folder. A click asks what is to be done with
// an item; items are dragged to other folders of their kind.
class ScreenerTree : public QObject
{
    Q_OBJECT

public:
    ScreenerTree(Desk& desk, NavTree& tree, QObject* parent);

    // What other windows keep, below a node of the tree.
    struct OtherItem
    {
        QString name;
        std::function<void()> open;
    };
    void listOthers(const QString& node, std::function<QList<OtherItem>()> read);

    void show(); // fills it when that is still to be done
    void fill();
    void refillSoon(); // when it is filled: after what goes on now
    void showFolderDialog();
    void drop(QTreeWidgetItem* dragged, QTreeWidgetItem* target);

private:
    struct Node
    {
        const SavedKind* kind = nullptr;
        QString folder;                      // its id
        std::optional<ListedItem> item = {}; // none: the folder itself
    };

    void fillKind(QTreeWidgetItem* parent, const SavedKind& kind, bool hasGeneral);
    void open(QTreeWidgetItem* node);

    Desk& m_desk;
    NavTree& m_tree;
    QHash<const QTreeWidgetItem*, Node> m_nodes;
    QHash<QString, std::function<QList<OtherItem>()>> m_others; // by the name of their node
    QHash<const QTreeWidgetItem*, std::function<void()>> m_otherNodes;
    QTimer m_refill; // what changes the items may come from a node that is gone then
    QPointer<FolderDialog> m_folders;
};
