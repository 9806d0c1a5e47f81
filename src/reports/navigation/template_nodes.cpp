#include "reports/navigation/template_nodes.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/tree_nodes.h"

namespace {

struct Kind
{
    const char* name;
    const char* templates; // of a user, with their folders
    const char* folders;
};

const Kind kinds[] = {
    {"USER TEMPLATES",
     "SELECT DISTINCT TMPLNAME, FOLDERNAME FROM TEMPLATES WHERE UPPER(USERID) = UPPER(:USER) ORDER BY TMPLNAME",
     "SELECT FOLDERID, FOLDERNAME FROM SCREENERFOLDERS WHERE UPPER(NODEPARENT) = 'USER TEMPLATES' AND "
     "UPPER(FOLDERNAME) <> 'GENERAL' AND UPPER(USERID) = UPPER(:USER) ORDER BY FOLDERNAME"},
    {"COMMON TEMPLATES", "SELECT DISTINCT TMPLNAME, FOLDERNAME FROM COMMONTEMPLATES ORDER BY TMPLNAME",
     "SELECT FOLDERID, FOLDERNAME FROM SCREENERFOLDERS WHERE UPPER(NODEPARENT) = 'COMMON TEMPLATES' AND "
     "UPPER(FOLDERNAME) <> 'GENERAL' ORDER BY FOLDERNAME"},
};

TRecordSet rowsOf(const char* sql)
{
    SqlValues values;
    if (QLatin1String(sql).contains(QLatin1String(":USER")))
        values.add("USER", g_UserId);
    return g_Connection->select(sql, values);
}

} // namespace

void LoadTemplateNode(NavTree& tree)
{
    QTreeWidgetItem* group = getNode("COMPANY", "|TEMPLATES", tree);
    if (!group)
        return;
    qDeleteAll(group->takeChildren());
    tree.setPicture(group, ClosedFolder);
    for (const Kind& kind : kinds) {
        QTreeWidgetItem* node =
            tree.add(group, kind.name, "COMPANY|TEMPLATES|" + QString(kind.name), ClosedFolder);
        const QString info = "COMPANY|" + QString(kind.name) + "|";
        QTreeWidgetItem* general = tree.add(node, "General", info + "[FOLDER]GENERAL", ClosedFolder);
        QHash<QString, QTreeWidgetItem*> folders;
        for (TRecordSet rows = rowsOf(kind.folders); !rows.Eof(); rows.MoveNext())
            folders.insert(rows.FieldAsString(0).trimmed().toUpper(),
                           tree.add(node, rows.FieldAsString(1), info + "[FOLDER]" + rows.FieldAsString(0),
                                    ClosedFolder));
        // What lies in a folder that is gone is in the general one.
        for (TRecordSet rows = rowsOf(kind.templates); !rows.Eof(); rows.MoveNext())
            tree.add(folders.value(rows.FieldAsString(1).trimmed().toUpper(), general), rows.FieldAsString(0),
                     info + rows.FieldAsString(0), Leaf);
    }
}
