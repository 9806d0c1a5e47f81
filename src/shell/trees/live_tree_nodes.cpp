#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "shell/trees/live_trees.h"

namespace {

const char* const NewsGroupsSql =
    "SELECT NODENAME, DISPLAYNODETEXT, DBFILENAME, LINK FROM ZELVARPARENTTREE WHERE ZELVARACTIVE = 'T' "
    "ORDER BY NODE_ORDER";
const char* const NewsEntriesSql =
    "SELECT UPPER(P.NODENAME), P.NODE_ORDER, TRIM(C.CHILDNAME), TRIM(C.CHILD_INFO), TRIM(C.PARENT), "
    "C.DBFILENAME, C.LINK FROM ZELVARPARENTTREE P JOIN ZELVARCHILDTREE C ON C.PARENT_ID = P.PARENT_ID "
    "WHERE C.ZELVARACTIVE = 'T' AND P.ZELVARACTIVE = 'T' ORDER BY P.NODE_ORDER, C.NODE_ORDER";

const char* const EventNodesSql =
    "SELECT P.NODENAME, P.DISPLAYNODETEXT, TRIM(C.CHILDNAME), C.DISPLAYNAME FROM CORPORATEPARENTTREE P "
    "JOIN CORPORATECHILDTREE C ON C.PARENT_ID = P.PARENT_ID WHERE P.ACTIVE = 'T' AND C.ACTIVE = 'T' "
    "ORDER BY P.NODE_ORDER, C.NODE_ORDER";
const char* const CompaniesSql = "SELECT CO_CODE, CO_NAME FROM MASTER JOIN (SELECT DISTINCT COCODE FROM "
                                 "CORPORATEACTIONS) ON COCODE = CO_CODE ORDER BY CO_NAME";

// A database without live news still has its other trees.
TRecordSet readNodes(const char* sql)
{
    TRecordSet rows;
    g_Connection->OpenRecordSet(rows, sql, {}, LetterCase::AsWritten);
    return rows;
}

QString newsInfo(const QString& parent, const QString& node, const QString& table, const QString& link)
{
    return QStringList{"ZELVAR", parent, node, table, link}.join('|');
}

void setFolders(NavTree& tree)
{
    for (QTreeWidgetItem* node : tree.nodes())
        tree.setPicture(node, node->childCount() > 0 ? ClosedFolder : Leaf);
    for (int i = 0; i < tree.topLevelItemCount(); ++i)
        tree.expandAll(tree.topLevelItem(i));
}

} // namespace

void makeZelvarTree(NavTree& tree)
{
    tree.clear();
    QTreeWidgetItem* root = tree.add(nullptr, "QX News", "QX News");
    QList<QTreeWidgetItem*> groups; // of entries; the first ones by their order
    for (TRecordSet rows = readNodes(NewsGroupsSql); !rows.Eof(); rows.MoveNext())
        groups << tree.add(
            root, rows.FieldAsString(1),
            newsInfo("QUORINDALE", rows.FieldAsString(0), rows.FieldAsString(2), rows.FieldAsString(3)));

    for (TRecordSet rows = readNodes(NewsEntriesSql); !rows.Eof(); rows.MoveNext()) {
        const QString name = rows.FieldAsString(2), above = rows.FieldAsString(4);
        const bool isGroup = rows.FieldAsString(3) == "Has_child";
        QTreeWidgetItem* parent = groups.value(rows.FieldAsInteger(1));
        QString parentName = rows.FieldAsString(0);
        if (isGroup && above != "-1") {
            const auto found = std::find_if(groups.begin(), groups.end(), [&](const QTreeWidgetItem* group) {
                return group->text(0).trimmed() == above;
            });
            parent = found == groups.end() ? nullptr : *found;
            parentName = above.toUpper();
        }
        if (!parent)
            continue;
        QTreeWidgetItem* node =
            tree.add(parent, name, newsInfo(parentName, name, rows.FieldAsString(5), rows.FieldAsString(6)));
        if (isGroup)
            groups << node;
    }
    setFolders(tree);
}

void LoadCorporateActionTree(NavTree& tree)
{
    tree.clear();
    QTreeWidgetItem* group = nullptr;
    QTreeWidgetItem* announcements = nullptr;
    QString groupName;
    for (TRecordSet rows = readNodes(EventNodesSql); !rows.Eof(); rows.MoveNext()) {
        if (!group || rows.FieldAsString(0) != groupName)
            group = tree.add(nullptr, rows.FieldAsString(1));
        groupName = rows.FieldAsString(0);
        const QString name = rows.FieldAsString(3);
        QTreeWidgetItem* node = tree.add(group, name, "Corporate Action|" + name + "|" + name);
        if (rows.FieldAsString(2).toUpper() == "CHECKANNOUNCEMENT")
            announcements = node;
    }
    if (announcements) {
        for (TRecordSet rows = readNodes(CompaniesSql); !rows.Eof(); rows.MoveNext())
            tree.add(announcements, rows.FieldAsString(1),
                     "Corporate Action|" + announcements->text(0) + "|" + rows.FieldAsString(1) + "|" +
                         rows.FieldAsString(0));
    }
    setFolders(tree);
}
