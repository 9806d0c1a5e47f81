#include "shell/settings/trees/tree_pair.h"

#include "core/colours/colour_scheme.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/tool_button.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/tree_loader.h"
#include "reports/navigation/tree_nodes.h"

namespace {

bool isSame(const QString& a, const QString& b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

bool isBelow(const QTreeWidgetItem* node, const QTreeWidgetItem* folder)
{
    while (node && node != folder)
        node = node->parent();
    return node;
}

QTreeWidgetItem* folderOf(const NavTree& tree, const QTreeWidgetItem* node)
{
    return node->parent() ? node->parent() : tree.invisibleRootItem();
}

// With all that is in it, open or closed and marked as it was. Nothing goes into itself.
void moveNode(NavTree& tree, QTreeWidgetItem* node, QTreeWidgetItem* folder,
              const QTreeWidgetItem* next = nullptr)
{
    if (node == next || isBelow(folder, node))
        return;
    const bool isMarked = node->isSelected();
    QList<QTreeWidgetItem*> open;
    for (QTreeWidgetItem* each : tree.nodes()) {
        if (each->isExpanded() && isBelow(each, node))
            open << each;
    }
    folderOf(tree, node)->removeChild(node);
    const int place = next ? folder->indexOfChild(const_cast<QTreeWidgetItem*>(next)) : folder->childCount();
    folder->insertChild(place, node);
    node->setSelected(isMarked);
    for (QTreeWidgetItem* each : open)
        each->setExpanded(true);
}

} // namespace

TreePair::TreePair(const QString& module, QWidget* parent)
    : QWidget(parent), m_module(module), m_system(new NavTree(this)), m_own(new NavTree(this))
{
    setObjectName(module);
    m_system->setObjectName("TvwSys" + module);
    m_own->setObjectName("TvwCust" + module);
    for (NavTree* tree : {m_system, m_own}) {
        loadTreePictures(*tree);
        tree->setStyleSheet("QTreeView { background: " + userColours().colour("ACTULDETAIL_BG").name() +
                            "; }");
        tree->setHeaderHidden(false);
        tree->setSelectionMode(QAbstractItemView::ExtendedSelection);
    }
    m_system->setHeaderLabel("System Tree");
    m_own->setHeaderLabel("My Tree");
    m_system->setExpandsOnDoubleClick(false);
    layOut();
    addCommands();

    connectGuarded(m_system, &QTreeWidget::itemDoubleClicked, this, &TreePair::copySelected);
    m_own->acceptName = [this](const QTreeWidgetItem* node, const QString& caption) {
        const QTreeWidgetItem* folder = folderOf(*m_own, node);
        for (int i = 0; i < folder->childCount(); ++i) {
            if (folder->child(i) != node && isSame(folder->child(i)->text(0), caption)) {
                Messages::show(caption + " Already exist");
                return false;
            }
        }
        return !caption.trimmed().isEmpty();
    };
    m_own->setDropHandler([this](QTreeWidgetItem* dragged, QTreeWidgetItem* target, NavTree::Place) {
        if (target)
            moveNode(*m_own, dragged, folderOf(*m_own, target), target);
    });
}

void TreePair::layOut()
{
    const auto button = [this](const char* name, const char* picture, const char* hint, auto handler) {
        auto* made = new ToolButton(name, icon(picture), hint, this);
        connectGuarded(made, &QToolButton::clicked, this, handler);
        return made;
    };
    auto* between = new QVBoxLayout;
    between->addStretch();
    between->addWidget(button("BtnRight", "next", "Shift Right (Ctrl+Right)", &TreePair::copySelected));
    between->addStretch();
    auto* beside = new QVBoxLayout;
    beside->addStretch();
    beside->addWidget(button("BtnUp", "up", "Move Up (Ctrl+U)", [this] { moveSelected(true); }));
    beside->addWidget(button("BtnDown", "down", "Move Down (Ctrl+D)", [this] { moveSelected(false); }));
    beside->addStretch();
    auto* parts = new QHBoxLayout(this);
    parts->setContentsMargins(0, 6, 0, 0);
    parts->addWidget(m_system, 1);
    parts->addLayout(between);
    parts->addWidget(m_own, 1);
    parts->addLayout(beside);
}

void TreePair::addCommands()
{
    const auto add = [this](NavTree* tree, const QString& text, const char* keys, auto handler) {
        auto* command = new QAction(text, tree);
        command->setShortcut(QKeySequence(keys));
        command->setShortcutContext(Qt::WidgetShortcut);
        connectGuarded(command, &QAction::triggered, this, handler);
        tree->addAction(command);
        return command;
    };
    const auto removeSelected = [this] { qDeleteAll(m_own->markedNodes()); };
    auto* menu = new QMenu(this);
    menu->addAction(add(m_own, "&Delete", "Ctrl+X", [=, this] {
        if (!m_own->markedNodes().isEmpty() && Messages::confirm("Do You really Want to Delete?"))
            removeSelected();
    }));
    menu->addAction(add(m_own, "&New Group", "Ctrl+N", &TreePair::addNewGroup));
    menu->addAction(add(m_own, "&Move To", "Ctrl+M", &TreePair::moveToGroup));
    menu->addAction(add(m_own, "&Rename", "Ctrl+R", [this] {
        if (QTreeWidgetItem* node = m_own->currentItem())
            m_own->rename(node);
    }));
    menu->addAction(add(m_own, "&Clear", "Ctrl+C", [this] {
        if (Messages::confirm("Are you sure to clear the tree without saving?"))
            m_own->clear();
    }));
    menu->addAction(add(m_own, "Clear &All", "Ctrl+Alt+C", &TreePair::clearAllWanted));
    m_own->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(m_own, &QWidget::customContextMenuRequested, menu,
            [this, menu](const QPoint& place) { menu->popup(m_own->viewport()->mapToGlobal(place)); });

    add(m_system, {}, "Ctrl+Right", &TreePair::copySelected);
    add(m_own, {}, "Ctrl+U", [this] { moveSelected(true); });
    add(m_own, {}, "Ctrl+D", [this] { moveSelected(false); });
    add(m_own, {}, "Del", [=, this] {
        if (!m_own->markedNodes().isEmpty() &&
            Messages::show("Are you sure to delete selected nodes", {}, Messages::Question,
                           QMessageBox::Ok | QMessageBox::Cancel, QMessageBox::Cancel) == QMessageBox::Ok)
            removeSelected();
    });
}

void TreePair::loadSystemTree()
{
    m_system->clear();
    LoadSysTree(nullptr, *m_system, m_module);
    const QTreeWidgetItem* root = m_system->topLevelItem(0);
    for (int i = root ? root->childCount() - 1 : -1; i >= 0; --i) {
        // Folders that only the main tree fills, such as that of the templates.
        const bool isGroup = GetNodeData(root->child(i)).section('|', 1, 1) == m_module;
        if (isGroup && root->child(i)->childCount() == 0)
            delete root->child(i);
    }
    setEntireTreeImage(*m_system);
}

void TreePair::copySelected()
{
    const QList<QTreeWidgetItem*> selected = m_system->markedNodes();
    if (!selected.isEmpty() && !selected.first()->parent()) { // the whole branch
        if (m_own->topLevelItemCount() > 0 &&
            !Messages::confirm("Are you sure to clear the tree without saving?"))
            return;
        m_own->clear();
        for (int i = 0; i < selected.first()->childCount(); ++i)
            m_own->addTopLevelItem(selected.first()->child(i)->clone());
        return;
    }
    for (const QTreeWidgetItem* node : selected) {
        const QTreeWidgetItem* there = m_own->at(m_own->find(
            0, [node](const QTreeWidgetItem* own) { return isSame(GetNodeData(own), GetNodeData(node)); }));
        if (there && !Messages::confirm("You have already " + node->text(0) + " as name of " +
                                        there->text(0) + ". Do you want to overwrite?"))
            continue;
        delete there;
        m_own->addTopLevelItem(node->clone());
    }
}

QTreeWidgetItem* TreePair::addGroup(const QString& caption)
{
    const QString info = QString(caption).replace('|', ' '); // which only screens have
    return m_own->add(nullptr, caption, info, ClosedFolder);
}

void TreePair::addNewGroup()
{
    QString caption = "New Group1";
    for (int number = 2; SearchNode(caption, *m_own, -1) >= 0; ++number)
        caption = "New Group" + QString::number(number);
    m_own->setCurrentItem(addGroup(caption), 0,
                          QItemSelectionModel::ClearAndSelect); // whatever keys are held
}

void TreePair::moveToGroup()
{
    const QList<QTreeWidgetItem*> selected = m_own->markedNodes();
    if (selected.isEmpty())
        return;
    const QString unchosen = "Select";
    QStringList groups;
    for (const QTreeWidgetItem* node : m_own->nodes()) {
        if (!GetNodeData(node).contains('|'))
            groups << node->text(0);
    }
    const QString name =
        Dialogs::item("Select Group", "Group Name : ", groups, unchosen, true).value_or("").trimmed();
    if (name.isEmpty() || name == unchosen)
        return;
    QTreeWidgetItem* group = m_own->at(m_own->find(
        0, [&name](const QTreeWidgetItem* node) { return isFolder(node) && isSame(node->text(0), name); }));
    if (!group) {
        if (Messages::show("Group " + name + " does not exist, Would you like to create?", {},
                           Messages::Question, QMessageBox::Ok | QMessageBox::Cancel) != QMessageBox::Ok)
            return;
        group = addGroup(name);
    }
    for (QTreeWidgetItem* node : selected)
        moveNode(*m_own, node, group);
    group->setExpanded(true);
}

// Line by line, as one sees the tree.
void TreePair::moveSelected(bool up)
{
    const QList<QTreeWidgetItem*> selected = m_own->markedNodes();
    if (selected.size() != 1)
        return;
    QTreeWidgetItem* node = selected.first();
    QTreeWidgetItem* next = up ? m_own->itemAbove(node) : m_own->itemBelow(node);
    while (!up && next && isBelow(next, node))
        next = m_own->itemBelow(next);
    if (!next)
        return;
    QTreeWidgetItem* after = up ? next : m_own->itemBelow(next);
    moveNode(*m_own, node, folderOf(*m_own, after ? after : next), after);
    m_own->setCurrentItem(node, 0, QItemSelectionModel::ClearAndSelect); // whatever keys are held
}
