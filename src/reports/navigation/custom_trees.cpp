#include "reports/navigation/custom_trees.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"

TreeNames GetDefaultTree()
{
    TreeNames names;
    names.all << names.chosen;
    TFBQuery trees;
    if (!g_Connection->OpenQuery(
            trees, "SELECT TREENAME, \"DEFAULT\" FROM CUSTOMTREEMAS WHERE USERID = ? ORDER BY TREENAME",
            {g_UserId.toUpper()}))
        return names;
    for (; !trees.Eof(); trees.Next()) {
        names.all << trees.FieldAsString(0);
        if (trees.FieldAsString(1) == "T")
            names.chosen = names.all.last();
    }
    return names;
}

void OpenCustTree(const QString& treeName, NavTree& tree)
{
    tree.clear();
    QTreeWidgetItem* root = tree.add(nullptr, g_MsgCaption, g_MsgCaption);
    TFBQuery rows;
    if (!g_Connection->OpenQuery(
            rows,
            "SELECT D.NODENAME, D.PARENT, D.ORIGINFO, D.HAS_CHILD FROM CUSTOMTREEDETAILS D "
            "JOIN CUSTOMTREEMAS M ON M.TREEID = D.TREEID "
            "WHERE UPPER(M.TREENAME) = ? AND M.USERID = ? ORDER BY D.NODE_ORDER",
            {treeName.toUpper(), g_UserId.toUpper()}))
        return;

    // Folders are named by their captions and stand before what is in them: the latest one is meant.
    QHash<QString, QTreeWidgetItem*> latest = {{g_MsgCaption.toUpper(), root}};
    for (; !rows.Eof(); rows.Next()) {
        const QString caption = rows.FieldAsString(0);
        QTreeWidgetItem* parent = latest.value(rows.FieldAsString(1).toUpper());
        QTreeWidgetItem* node = parent ? tree.add(parent, caption, rows.FieldAsString(2)) : nullptr;
        if (node && rows.FieldAsString(3) == "T")
            latest.insert(caption.toUpper(), node);
    }
    root->setExpanded(true);
    for (int i = 0; i < root->childCount(); ++i)
        root->child(i)->setExpanded(true);
}
