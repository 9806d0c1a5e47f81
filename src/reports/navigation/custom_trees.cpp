/*
 * Stores the user's own trees as one row for each node and builds them again from these rows. A
 * row names its folder by caption alone, so writing and reading both go through Folders and depend
 * on the same order, that of NODE_ORDER. TreeWriter looks up a folder before it writes below it,
 * just as readCustTree() will, and so notices a caption that would lead elsewhere.
 */
#include "reports/navigation/custom_trees.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"

namespace {

// Stored nodes name the folder they are in by its caption. Folders stand before what is in them: the latest
// one of that caption is meant.
template <class Node>
class Folders
{
public:
    // Trimmed and in capitals here as in find(), so "Banks " and "BANKS" are the same folder.
    void add(const QString& caption, Node* folder) { m_latest.insert(caption.trimmed().toUpper(), folder); }
    // Null for a caption that no folder has had so far.
    Node* find(const QString& caption) const { return m_latest.value(caption.trimmed().toUpper()); }

private:
    // Does not own the nodes; they have to live as long as the lookup.
    QHash<QString, Node*> m_latest;
};

// After a problem it still walks the remaining nodes but writes no more rows, so problem() tells
// of the last clash met.
class TreeWriter
{
public:
    explicit TreeWriter(const Value& treeId) : m_treeId(treeId) { m_folders.add(g_MsgCaption, &m_root); }

    // A section without nodes leaves no row at all, not even its own.
    void addSection(const QString& caption, const QString& info, const QTreeWidgetItem& nodes)
    {
        if (nodes.childCount() == 0)
            return;
        // A folder in an earlier section may bear the root's caption; this section would then be
        // read back into that folder.
        check(g_MsgCaption, m_root);
        addRow(caption, info, true, g_MsgCaption);
        m_folders.add(caption, &nodes);
        addNodes(nodes, caption);
    }

    const QString& problem() const { return m_problem; }

private:
    // Goes depth first, which puts each folder's row before those of its content: x, a folder B
    // with y, and z become the rows x, B, y, z.
    void addNodes(const QTreeWidgetItem& folder, const QString& caption)
    {
        for (int i = 0; i < folder.childCount(); ++i) {
            const QTreeWidgetItem& node = *folder.child(i);
            const bool isFolder = node.childCount() > 0;
            // Asked anew for each node, since the one before may have changed the answer: once
            // "Banks" has an inner folder "Banks", a further screen of the outer one would be read
            // into the inner.
            check(caption, folder);
            addRow(node.text(0), NavTree::info(&node), isFolder, caption);
            if (isFolder)
                m_folders.add(node.text(0), &node);
            addNodes(node, node.text(0));
        }
    }

    void check(const QString& caption, const QTreeWidgetItem& folder)
    {
        // Compares the nodes themselves, as their captions are equal in just the case that
        // matters.
        if (m_folders.find(caption) != &folder)
            m_problem =
                QString("Please rename the inner folder \"%1\". It lies in one of the same name, whose "
                        "other screens would end up in it.")
                    .arg(caption);
    }

    void addRow(const QString& caption, const QString& info, bool hasChildren, const QString& parent)
    {
        if (m_problem.isEmpty())
            g_Connection->execute("INSERT INTO CUSTOMTREEDETAILS (TREEID, NODENAME, NODE_ORDER, HAS_CHILD, "
                                  "PARENT, ORIGINFO) VALUES (?, ?, ?, ?, ?, ?)",
                                  {m_treeId, caption, m_next++, hasChildren ? "T" : "F", parent, info});
    }

    const Value m_treeId;
    int m_next = 0;
    // Stays empty: its address alone stands for the root in the lookup.
    const QTreeWidgetItem m_root;
    Folders<const QTreeWidgetItem> m_folders;
    QString m_problem;
};

// Null when the user has no tree of that name, by which saveCustTree() tells a new tree from an
// older one.
Value treeId(const QString& treeName)
{
    return g_Connection->selectValue(
        "SELECT TREEID FROM CUSTOMTREEMAS WHERE UPPER(TREENAME) = UPPER(?) AND USERID = ?",
        {treeName, g_UserId.toUpper()});
}

} // namespace

TreeNames GetDefaultTree()
{
    TreeNames names;
    // Added before the query, so "System" is offered even when that fails.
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
    // takeChildren() releases the nodes from the temporary root, which would otherwise delete them
    // at the end of this statement.
    root->addChildren(readCustTree(treeName)->takeChildren());
    root->setExpanded(true);
    // Done once the nodes are in the tree, because an item without a view cannot be expanded.
    for (int i = 0; i < root->childCount(); ++i)
        root->child(i)->setExpanded(true);
}

std::unique_ptr<QTreeWidgetItem> readCustTree(const QString& treeName)
{
    auto root = std::make_unique<QTreeWidgetItem>();
    TFBQuery rows;
    if (!g_Connection->OpenQuery(
            rows,
            "SELECT D.NODENAME, D.PARENT, D.ORIGINFO, D.HAS_CHILD FROM CUSTOMTREEDETAILS D "
            "JOIN CUSTOMTREEMAS M ON M.TREEID = D.TREEID "
            "WHERE UPPER(M.TREENAME) = ? AND M.USERID = ? ORDER BY D.NODE_ORDER",
            {treeName.toUpper(), g_UserId.toUpper()}))
        return root;
    Folders<QTreeWidgetItem> folders;
    folders.add(g_MsgCaption, root.get());
    for (; !rows.Eof(); rows.Next()) {
        QTreeWidgetItem* parent = folders.find(rows.FieldAsString(1));
        // A row whose folder is unknown is left out, and it does not become a folder for later
        // rows either.
        if (!parent)
            continue;
        // The constructor appends the node to its parent, which owns it from then on.
        auto* node = new QTreeWidgetItem(parent, {rows.FieldAsString(0)});
        AssignInfo(node, rows.FieldAsString(2));
        if (rows.FieldAsString(3) == "T")
            folders.add(node->text(0), node);
    }
    return root;
}

QString saveCustTree(const QString& treeName, bool isDefault, const QTreeWidgetItem& company,
                     const QTreeWidgetItem& industry, const QTreeWidgetItem& house)
{
    // Spans all steps below, so the older tree is replaced as a whole or not at all.
    Transaction save(*g_Connection);
    const QString user = g_UserId.toUpper();
    // Takes the mark from all of the user's trees first, so that the one saved here is alone in
    // having it.
    if (isDefault)
        g_Connection->execute("UPDATE CUSTOMTREEMAS SET \"DEFAULT\" = 'F' WHERE USERID = ?", {user});
    Value id = treeId(treeName);
    if (id.isNull()) {
        g_Connection->execute("INSERT INTO CUSTOMTREEMAS (TREENAME, USERID, \"DEFAULT\") VALUES (?, ?, ?)",
                              {treeName, user, isDefault ? "T" : "F"});
        // The insert hands back no id, so it is looked up by the name just stored.
        id = treeId(treeName);
    } else {
        g_Connection->execute("UPDATE CUSTOMTREEMAS SET \"DEFAULT\" = ? WHERE TREEID = ?",
                              {isDefault ? "T" : "F", id});
        g_Connection->execute("DELETE FROM CUSTOMTREEDETAILS WHERE TREEID = ?", {id});
    }
    TreeWriter writer(id);
    writer.addSection("Company", "Company", company);
    writer.addSection("INDUSTRY", "INDUSTRY", industry);
    writer.addSection("HOUSE", "House", house);
    // With a problem nothing is committed: the older nodes and the former default remain.
    if (writer.problem().isEmpty())
        save.commit();
    return writer.problem();
}

void deleteCustTree(const QString& treeName)
{
    Transaction remove(*g_Connection);
    // An unknown name gives Null, and as "TREEID = NULL" holds for no row, nothing is deleted
    // then.
    const Value id = treeId(treeName);
    g_Connection->execute("DELETE FROM CUSTOMTREEDETAILS WHERE TREEID = ?", {id});
    g_Connection->execute("DELETE FROM CUSTOMTREEMAS WHERE TREEID = ?", {id});
    remove.commit();
}
