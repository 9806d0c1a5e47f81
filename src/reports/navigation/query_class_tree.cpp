/*
 * Offers the active query classes as a tree and runs Routine for the one that the user picks. The
 * constructor only sets the handler; FillCustomScreenerTree() adds the nodes later. A class
 * travels from one to the other as the caption of its node, which becomes hChild of the request.
 */
#include "reports/navigation/query_class_tree.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"
#include "reports/navigation/node_info.h"

QueryClassTree::QueryClassTree(Desk& desk, NavTree& tree, QObject* parent) : QObject(parent), m_tree(tree)
{
    tree.onChosen(this, [&desk](const QTreeWidgetItem* node) {
        // The root is a heading and stands for no class.
        if (!node->parent())
            return;
        ScreenRequest request;
        request.hChild = node->text(0);
        desk.present(desk.run(Routine, request));
    });
}

void QueryClassTree::FillCustomScreenerTree()
{
    // The root stays even when no class is found, so later calls do not ask the database again.
    if (m_tree.topLevelItemCount() > 0)
        return;
    TRecordSet classes = g_Connection->select(
        "SELECT CLASS FROM PREDEFCLASS C WHERE ACTIVE = 'T' AND EXISTS (SELECT 1 FROM PREDEFQUERIES Q "
        "WHERE Q.CLASS = C.CLASS AND Q.ACTIVE = 'T') ORDER BY \"ORDER\"");
    QTreeWidgetItem* root = m_tree.add(nullptr, "Pick Up Your Stocks", {}, ClosedFolder);
    for (; !classes.Eof(); classes.MoveNext())
        m_tree.add(root, classes.FieldAsString(0), {}, Leaf);
    root->setExpanded(true);
}
