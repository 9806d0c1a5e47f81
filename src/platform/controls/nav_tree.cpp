#include "platform/controls/nav_tree.h"

#include <QApplication>
#include <QDropEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QStyledItemDelegate>
#include <QToolTip>

namespace {

enum Role { InfoRole = Qt::UserRole, PictureRole, LazyRole, MutedRole };

class NameDelegate : public QStyledItemDelegate
{
public:
    explicit NameDelegate(NavTree* tree) : QStyledItemDelegate(tree), m_tree(tree) {}

    void setModelData(QWidget* editor, QAbstractItemModel* model, const QModelIndex& index) const override
    {
        QString text = qobject_cast<QLineEdit*>(editor)->text();
        QTreeWidgetItem* node = m_tree->itemFromIndex(index);
        if (text != node->text(0) && (!m_tree->acceptName || m_tree->acceptName(node, text)))
            model->setData(index, text);
    }

private:
    NavTree* m_tree;
};

} // namespace

NavTree::NavTree(QWidget* parent) : QTreeWidget(parent)
{
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setEditTriggers(NoEditTriggers);
    setItemDelegate(new NameDelegate(this));
    setIndentation(16);
    setIconSize({16, 16});

    const auto forget = [this] { m_nodes.clear(); };
    connect(model(), &QAbstractItemModel::rowsInserted, this, forget);
    connect(model(), &QAbstractItemModel::rowsAboutToBeRemoved, this, forget);
    connect(model(), &QAbstractItemModel::rowsRemoved, this, forget);
    connect(model(), &QAbstractItemModel::modelReset, this, forget);
    connect(this, &QTreeWidget::itemExpanded, this, &NavTree::opened);
    connect(this, &QTreeWidget::itemCollapsed, this, &NavTree::closed);
    connect(this, &QTreeWidget::itemClicked, this, &NavTree::click);
}

NavTree::~NavTree()
{
    model()->disconnect(this); // it still removes the nodes when this class is gone
}

QTreeWidgetItem* NavTree::add(QTreeWidgetItem* parent, const QString& caption, const QString& info,
                              int picture)
{
    auto* node = new QTreeWidgetItem({caption});
    setInfo(node, info);
    setPicture(node, picture);
    if (parent)
        parent->addChild(node);
    else
        addTopLevelItem(node);
    return node;
}

QString NavTree::info(const QTreeWidgetItem* node)
{
    return node ? node->data(0, InfoRole).toString() : QString();
}

void NavTree::setInfo(QTreeWidgetItem* node, const QString& info)
{
    node->setData(0, InfoRole, info);
}

void NavTree::setPictures(const QList<QIcon>& pictures)
{
    m_pictures = pictures;
    for (QTreeWidgetItem* node : nodes())
        setPicture(node, picture(node));
}

void NavTree::setFolderPictures(int closed, int open)
{
    m_closedPicture = closed;
    m_openPicture = open;
}

void NavTree::setDisabledPicture(int picture)
{
    m_disabledPicture = picture;
}

int NavTree::picture(const QTreeWidgetItem* node) const
{
    const QVariant number = node->data(0, PictureRole);
    return number.isNull() ? -1 : number.toInt();
}

void NavTree::setPicture(QTreeWidgetItem* node, int picture)
{
    node->setData(0, PictureRole, picture);
    node->setIcon(0, m_pictures.value(picture));
    const bool disabled = picture >= 0 && picture == m_disabledPicture;
    if (node->isDisabled() != disabled)
        node->setDisabled(disabled);
}

void NavTree::setMuted(QTreeWidgetItem* node, const QString& reason)
{
    const bool isFaint = !reason.isEmpty();
    if (isMuted(node) == isFaint)
        return;
    node->setData(0, MutedRole, isFaint);
    node->setData(0, Qt::ForegroundRole,
                  isFaint ? QVariant(palette().brush(QPalette::PlaceholderText)) : QVariant());
    node->setData(0, Qt::ToolTipRole, isFaint ? QVariant(node->text(0) + "\n" + reason) : QVariant());
}

bool NavTree::isMuted(const QTreeWidgetItem* node)
{
    return node->data(0, MutedRole).toBool();
}

const QList<QTreeWidgetItem*>& NavTree::nodes() const
{
    if (m_nodes.isEmpty()) {
        for (QTreeWidgetItemIterator it(const_cast<NavTree*>(this)); *it; ++it)
            m_nodes << *it;
    }
    return m_nodes;
}

int NavTree::indexOf(QTreeWidgetItem* node) const
{
    return int(nodes().indexOf(node));
}

int NavTree::find(int from, const std::function<bool(const QTreeWidgetItem*)>& matches) const
{
    for (int index = qMax(from, 0); index < nodes().size(); ++index) {
        if (matches(nodes().at(index)))
            return index;
    }
    return -1;
}

bool NavTree::select(QTreeWidgetItem* node)
{
    if (!node || node->isDisabled())
        return false;
    setCurrentItem(node);
    scrollToItem(node);
    choose(node);
    return true;
}

void NavTree::click(QTreeWidgetItem* node)
{
    if (node->isDisabled())
        return;
    if (opensOnClick(node))
        node->setExpanded(!node->isExpanded());
    choose(node);
}

void NavTree::choose(QTreeWidgetItem* node)
{
    emit chosen(indexFromItem(node));
}

void NavTree::expandAll(QTreeWidgetItem* node)
{
    node->setExpanded(true);
    for (int i = 0; i < node->childCount(); ++i) {
        if (node->child(i)->childCount() > 0)
            expandAll(node->child(i));
    }
}

void NavTree::collapseAll(QTreeWidgetItem* node)
{
    for (int i = 0; i < node->childCount(); ++i)
        collapseAll(node->child(i));
    node->setExpanded(false);
}

void NavTree::setLazy(QTreeWidgetItem* node)
{
    node->setData(0, LazyRole, true);
    node->setChildIndicatorPolicy(QTreeWidgetItem::ShowIndicator);
}

void NavTree::rename(QTreeWidgetItem* node)
{
    // It stays so: a change of the node would write its name into the editor once more, no longer marked.
    node->setFlags(node->flags() | Qt::ItemIsEditable);
    editItem(node);
}

QList<QTreeWidgetItem*> NavTree::markedNodes() const
{
    QList<QTreeWidgetItem*> marked;
    for (QTreeWidgetItem* node : nodes()) {
        bool counts = node->isSelected();
        for (const QTreeWidgetItem* folder = node->parent(); folder; folder = folder->parent())
            counts = counts && folder->isExpanded() && !folder->isSelected();
        if (counts)
            marked << node;
    }
    return marked;
}

void NavTree::setDropHandler(std::function<void(QTreeWidgetItem*, QTreeWidgetItem*, Place)> handler)
{
    m_dropHandler = std::move(handler);
    setDragDropMode(m_dropHandler ? InternalMove : NoDragDrop);
    setDropIndicatorShown(false);
}

bool NavTree::viewportEvent(QEvent* event)
{
    if (event->type() != QEvent::ToolTip)
        return QTreeWidget::viewportEvent(event);
    auto* help = static_cast<QHelpEvent*>(event);
    const QModelIndex index = indexAt(help->pos());
    const bool isCut = sizeHintForIndex(index).width() > visualRect(index).width();
    if (!index.isValid() || !isCut || index.data(Qt::ToolTipRole).isValid())
        return QTreeWidget::viewportEvent(event);
    QToolTip::showText(help->globalPos(), index.data().toString(), viewport(), visualRect(index));
    return true;
}

// Rows that were measured before the window had its style would change their height at the next tick.
void NavTree::showEvent(QShowEvent* event)
{
    scheduleDelayedItemsLayout();
    QTreeWidget::showEvent(event);
}

void NavTree::keyPressEvent(QKeyEvent* event)
{
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!enter || !currentItem() || state() == EditingState)
        return QTreeWidget::keyPressEvent(event);
    if (currentItem()->childCount() > 0 || opensOnClick(currentItem()))
        currentItem()->setExpanded(!currentItem()->isExpanded());
    choose(currentItem());
}

void NavTree::mousePressEvent(QMouseEvent* event)
{
    m_pressedAt = event->position();
    m_pressed = indexAt(m_pressedAt.toPoint());
    QTreeWidget::mousePressEvent(event);
}

// At the edge of a node, a hand that trembles is on the next one before the button is up.
bool NavTree::onlyTrembles(const QMouseEvent& event) const
{
    return (event.position() - m_pressedAt).manhattanLength() < QApplication::startDragDistance();
}

void NavTree::mouseMoveEvent(QMouseEvent* event)
{
    if (event->buttons() == Qt::NoButton || !onlyTrembles(*event))
        QTreeWidget::mouseMoveEvent(event);
}

void NavTree::mouseReleaseEvent(QMouseEvent* event)
{
    if (!onlyTrembles(*event))
        return QTreeWidget::mouseReleaseEvent(event);
    QMouseEvent still(event->type(), m_pressedAt, event->globalPosition(), event->button(), event->buttons(),
                      event->modifiers());
    QTreeWidget::mouseReleaseEvent(&still);
}

void NavTree::mouseDoubleClickEvent(QMouseEvent* event)
{
    // The first click may have removed its node: the second one was not meant for what stands there now.
    m_pressedAt = event->position();
    const QModelIndex node = indexAt(m_pressedAt.toPoint());
    if (node != m_pressed)
        return;
    const bool expands = expandsOnDoubleClick();
    const bool hasOpened = node.isValid() && opensOnClick(itemFromIndex(node));
    setExpandsOnDoubleClick(expands && !hasOpened);
    QTreeWidget::mouseDoubleClickEvent(event);
    setExpandsOnDoubleClick(expands);
}

void NavTree::dragMoveEvent(QDragMoveEvent* event)
{
    QTreeWidget::dragMoveEvent(event); // scrolls at the edges
    event->setAccepted(event->source() == this);
}

void NavTree::dropEvent(QDropEvent* event)
{
    // The handler moves the nodes. Told of a move, Qt would remove them; a copy would count as a move,
    // because none is offered.
    event->setDropAction(Qt::IgnoreAction);
    event->accept();
    const QPoint point = event->position().toPoint();
    QTreeWidgetItem* target = itemAt(point);
    if (!m_dropHandler || (target && target->isSelected())) // onto itself: a click with a trembling hand
        return;
    const Place place = placeAt(point, target);
    for (QTreeWidgetItem* node : markedNodes())
        m_dropHandler(node, target, place);
}

void NavTree::opened(QTreeWidgetItem* node)
{
    const bool isLazy = node->data(0, LazyRole).toBool();
    if (m_openPicture >= 0 && (isLazy || node->childCount() > 0)) // the key * opens screens too
        setPicture(node, m_openPicture);
    if (isLazy) {
        node->setData(0, LazyRole, {});
        node->setChildIndicatorPolicy(QTreeWidgetItem::DontShowIndicatorWhenChildless);
        emit childrenWanted(node);
    }
}

void NavTree::closed(QTreeWidgetItem* node)
{
    if (m_closedPicture >= 0 && node->childCount() > 0)
        setPicture(node, m_closedPicture);
}

NavTree::Place NavTree::placeAt(const QPoint& point, QTreeWidgetItem* target) const
{
    if (!target)
        return BelowNodes;
    const QRect cell = visualItemRect(target); // begins right of the indent
    const int picture = target->icon(0).isNull() ? 0 : iconSize().width() + 4;
    const int textEnd = cell.left() + picture + fontMetrics().horizontalAdvance(target->text(0)) + 6;
    if (point.x() < cell.left() || point.x() > textEnd)
        return BesideNode;
    return point.x() < cell.left() + picture ? OnPicture : OnText;
}
