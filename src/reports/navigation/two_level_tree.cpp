#include "reports/navigation/two_level_tree.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/screen_router.h"

namespace {

QString info(const QString& module, const QString& parent, const QString& node)
{
    return module + "|" + parent + "|" + node + "||$00700000"; // dark blue
}

} // namespace

void makeTPCTree(NavTree& tree, const QString& rootText, const QString& tablePrefix)
{
    const QString parents = tablePrefix + "PARENTTREE", children = tablePrefix + "CHILDTREE";
    TRecordSet topRows = g_Connection->select("SELECT PARENT_ID, NODENAME, DISPLAYNODETEXT FROM " + parents +
                                              " WHERE ACTIVE = 'T' ORDER BY NODE_ORDER");
    TRecordSet rows = g_Connection->select(
        "SELECT C.PARENT_ID, C.CHILDNAME, C.DISPLAYCHILDTEXT, C.CHILD_INFO, C.PARENT FROM " + children +
        " C JOIN " + parents +
        " P ON P.PARENT_ID = C.PARENT_ID WHERE C.ACTIVE = 'T' AND P.ACTIVE = 'T' "
        "ORDER BY P.NODE_ORDER, C.NODE_ORDER");
    tree.clear();
    QTreeWidgetItem* root = tree.add(nullptr, rootText, info(rootText, rootText, rootText), ClosedFolder);

    QHash<int, QTreeWidgetItem*> tops;
    for (; !topRows.Eof(); topRows.MoveNext())
        tops.insert(topRows.FieldAsInteger(0),
                    tree.add(root, topRows.FieldAsString(2),
                             info(rootText, rootText, topRows.FieldAsString(1)), Leaf));

    QHash<QString, QTreeWidgetItem*> groups; // by top node and name
    for (; !rows.Eof(); rows.MoveNext()) {
        QTreeWidgetItem* top = tops.value(rows.FieldAsInteger(0));
        const QString of = rows.FieldAsString(0) + "|";
        const QString group = rows.FieldAsString(4).trimmed();
        QTreeWidgetItem* parent = group == "-1" ? top : groups.value(of + group.toUpper());
        if (!parent)
            continue;
        const QString name = rows.FieldAsString(1).trimmed();
        QTreeWidgetItem* node =
            tree.add(parent, rows.FieldAsString(2),
                     info(top->text(0), group == "-1" ? GetNodeInfo(top, "NODE") : group, name), Leaf);
        if (rows.FieldAsString(3).trimmed().toUpper() == "HAS_CHILD")
            groups.insert(of + name.toUpper(), node);
    }
    for (QTreeWidgetItem* node : tree.nodes()) {
        if (node->childCount() > 0)
            tree.setPicture(node, ClosedFolder);
    }
    root->setExpanded(true);
}

void muteMissingScreens(NavTree& tree, const ScreenRegistry& screens)
{
    for (QTreeWidgetItem* node : tree.nodes()) {
        if (node->childCount() == 0)
            tree.setMuted(node, hasScreen(requestOf(node), screens) ? QString() : NoScreen);
    }
}
