/*
 * Handles the text that a navigation node carries and derives from it what the node is and which
 * screen it asks for. NavTree keeps the text, GetNodeInfo() splits it at "|", and the tests for
 * folders and screens build on these parts.
 */
#include "reports/navigation/node_info.h"

#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "platform/text/tokenizer.h"

namespace {

const QString PeersetNode = "PEERSET|SET NAMES|";

}

void AssignInfo(QTreeWidgetItem* node, const QString& text)
{
    NavTree::setInfo(node, text);
}

QString GetNodeData(const QTreeWidgetItem* node)
{
    return NavTree::info(node);
}

QString GetNodeInfo(const QTreeWidgetItem* node, const QString& part)
{
    const QString text = GetNodeData(node);
    // A top node counts as the root only while its text equals its caption.
    const bool isRoot = node && !node->parent() && text == node->text(0);
    if (text.isEmpty() || isRoot)
        return {};
    if (part.isEmpty())
        return text.trimmed().toUpper();
    static const QStringList parts = {"MODULE", "PARENT", "NODE", "DESCRIPTION"};
    // Of "Company|Ratings|List", the part "node" has index 2 and gives "LIST". An unknown part has
    // index -1 and gives an empty text.
    const qsizetype index = parts.indexOf(part.toUpper());
    return index < 0 ? QString() : StringTokenizer(text, "|").value(index).toUpper();
}

QString peersetOf(const QTreeWidgetItem* node)
{
    // Its parts would do for most: but a name may hold "|", and capitals make another one of "straße".
    const QString text = GetNodeData(node);
    // Cuts off the prefix alone: "PEERSET|SET NAMES|A|b" gives "A|b".
    return text.startsWith(PeersetNode, Qt::CaseInsensitive) ? text.mid(PeersetNode.size()) : QString();
}

QString infoOfPeerset(const QString& name)
{
    return PeersetNode + name;
}

ScreenRequest requestOf(const QTreeWidgetItem* node, const QString& package)
{
    ScreenRequest request;
    request.package = package.isEmpty() ? g_PackageId : package;
    request.module = GetNodeInfo(node, "MODULE");
    request.hParent = GetNodeInfo(node, "PARENT");
    request.hChild = GetNodeInfo(node, "NODE");
    // The node must not be null here, unlike its parent, which a top node lacks.
    request.dParent = node->parent() ? node->parent()->text(0).toUpper() : QString();
    request.nodeText = node->text(0);
    request.dChild = request.nodeText.toUpper();
    return request;
}

bool isFolder(const QTreeWidgetItem* node)
{
    // A folder without children is still known by its missing PARENT or by the mark in NODE.
    return node->childCount() > 0 || GetNodeInfo(node, "PARENT").isEmpty() ||
           GetNodeInfo(node, "NODE").startsWith("[FOLDER]");
}

bool isScreen(const QTreeWidgetItem* node)
{
    // A peer set has "SET NAMES" as its PARENT and can pass for a screen, hence the test of its
    // own.
    return !isFolder(node) && !node->isDisabled() && !NavTree::isMuted(node) && peersetOf(node).isEmpty();
}
