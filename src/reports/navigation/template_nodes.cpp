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
    const char* templates; // in a folder, of a user
    const char* folders;
};

const Kind kinds[] = {
    {"USER TEMPLATES",
     "SELECT DISTINCT TMPLNAME FROM TEMPLATES WHERE UPPER(FOLDERNAME) = UPPER(:FOLDER) AND "
     "UPPER(USERID) = UPPER(:USER) ORDER BY TMPLNAME",
     "SELECT FOLDERID, FOLDERNAME FROM SCREENERFOLDERS WHERE UPPER(NODEPARENT) = :KIND AND "
     "UPPER(FOLDERNAME) <> 'GENERAL' AND UPPER(USERID) = UPPER(:USER) ORDER BY FOLDERNAME"},
    {"COMMON TEMPLATES",
     "SELECT DISTINCT TMPLNAME FROM COMMONTEMPLATES WHERE UPPER(FOLDERNAME) = UPPER(:FOLDER) "
     "ORDER BY TMPLNAME",
     "SELECT FOLDERID, FOLDERNAME FROM SCREENERFOLDERS WHERE UPPER(NODEPARENT) = :KIND AND "
     "UPPER(FOLDERNAME) <> 'GENERAL' ORDER BY FOLDERNAME"},
};

SqlValues valuesOf(const char* sql, const QString& name, const QString& value)
{
    SqlValues values{{name, value}};
    if (QLatin1String(sql).contains(QLatin1String(":USER")))
        values.add("USER", g_UserId);
    return values;
}

void addFolder(NavTree& tree, QTreeWidgetItem* parent, const Kind& kind, const QString& id,
               const QString& caption)
{
    const QString info = "COMPANY|" + QString(kind.name) + "|";
    QTreeWidgetItem* folder = tree.add(parent, caption, info + "[FOLDER]" + id, ClosedFolder);
    TRecordSet templates = g_Connection->select(kind.templates, valuesOf(kind.templates, "FOLDER", id));
    for (; !templates.Eof(); templates.MoveNext())
        tree.add(folder, templates.FieldAsString(0), info + templates.FieldAsString(0), Leaf);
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
        addFolder(tree, node, kind, "GENERAL", "General");
        TRecordSet folders = g_Connection->select(kind.folders, valuesOf(kind.folders, "KIND", kind.name));
        for (; !folders.Eof(); folders.MoveNext())
            addFolder(tree, node, kind, folders.FieldAsString(0), folders.FieldAsString(1));
    }
}
