#include "reports/navigation/tree_nodes.h"

#include "core/session/data_edition.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"

namespace {

bool isSame(const QString& a, const QString& b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

// Two folders may hold nodes with the same data.
QString pathOf(const QTreeWidgetItem* node)
{
    QString path;
    for (; node; node = node->parent())
        path += GetNodeData(node) + "\n";
    return path;
}

} // namespace

int SearchNode(const QString& caption, const NavTree& tree, int start)
{
    const QString wanted = start == 0 ? caption.trimmed() : caption;
    return tree.find(start + 1, [&](const QTreeWidgetItem* node) {
        return isSame(start == 0 ? node->text(0).trimmed() : node->text(0), wanted);
    });
}

int SearchNodebyNodeInfo(const QString& text, const NavTree& tree, int start)
{
    const QString wanted = start == 0 ? "|" + text + "|" : text;
    return tree.find(start + 1, [&](const QTreeWidgetItem* node) {
        return GetNodeData(node).contains(wanted, Qt::CaseInsensitive);
    });
}

int SearchChildNode(const QString& caption, const NavTree& tree, int index)
{
    if (index == 0)
        return SearchNode(caption, tree);
    const QTreeWidgetItem* parent = tree.at(index);
    const int found = tree.find(index + 1, [&](const QTreeWidgetItem* node) {
        return node->parent() == parent && isSame(node->text(0), caption);
    });
    return found < 0 ? -1 : found - index;
}

QTreeWidgetItem* getNode(const QString& module, const QString& rest, const NavTree& tree)
{
    const QString wanted = (module + "|" + rest).toUpper();
    return tree.at(tree.find(
        0, [&](const QTreeWidgetItem* node) { return (GetNodeInfo(node) + "|").startsWith(wanted + "|"); }));
}

QTreeWidgetItem* nodeOf(const ScreenRequest& screen, const NavTree& tree)
{
    QTreeWidgetItem* first = getNode(screen.module, screen.hParent + "|" + screen.hChild, tree);
    if (!first || !screen.isTemplate())
        return first;
    const int own = tree.find(0, [&](const QTreeWidgetItem* node) {
        return GetNodeInfo(node) == GetNodeInfo(first) && isSame(node->parent()->text(0), screen.dParent);
    });
    return own < 0 ? first : tree.at(own);
}

void refill(NavTree& tree, const std::function<void()>& fill)
{
    QSet<QString> open;
    for (const QTreeWidgetItem* node : tree.nodes()) {
        if (node->isExpanded())
            open << pathOf(node);
    }
    const QString selected = pathOf(tree.currentItem());
    fill();
    for (QTreeWidgetItem* node : tree.nodes()) {
        const QString path = pathOf(node);
        if (node->childCount() > 0 && open.contains(path))
            node->setExpanded(true);
        if (path == selected)
            tree.setCurrentItem(node);
    }
}

void followData(NavTree& tree, const std::function<void()>& fill)
{
    const int edition = dataEdition();
    if (tree.property("edition") == edition)
        return;
    // "One week" ends with another day by then.
    const auto placeOf = [](const QTreeWidgetItem* node) {
        return node ? node->text(0) + "\n" + pathOf(node->parent()) : QString();
    };
    const QString selected = placeOf(tree.currentItem());
    refill(tree, fill);
    if (placeOf(tree.currentItem()) != selected)
        tree.setCurrentItem(
            tree.at(tree.find(0, [&](const QTreeWidgetItem* node) { return placeOf(node) == selected; })));
    if (tree.topLevelItemCount() > 0) // else there was no database to read
        tree.setProperty("edition", edition);
}
