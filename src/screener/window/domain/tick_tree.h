#pragma once

#include "platform/controls/nav_tree.h"
#include "platform/controls/tick_box.h"
#include "platform/windows/guard.h"

#include <QShortcut>

// Trees whose nodes are ticked by a click anywhere on them, or by the space bar.

inline bool isTicked(const QTreeWidgetItem* node)
{
    return node->checkState(0) == Qt::Checked;
}

// The box takes no clicks of its own: the node's would take them back.
inline void showTick(QTreeWidgetItem* node, Qt::CheckState state)
{
    if (node->flags() & Qt::ItemIsUserCheckable)
        node->setFlags(node->flags() & ~Qt::ItemIsUserCheckable);
    if (node->data(0, Qt::CheckStateRole) != QVariant(state))
        node->setData(0, Qt::CheckStateRole, state);
}

template <class Context, class F>
void onTick(NavTree* tree, Context* context, F handler)
{
    clickBoxesSingly(*tree);
    tree->onChosen(context, handler);
    auto* space = new QShortcut(QKeySequence(Qt::Key_Space), tree, nullptr, nullptr, Qt::WidgetShortcut);
    QObject::connect(space, &QShortcut::activated, tree, [tree] {
        if (tree->currentItem())
            tree->click(tree->currentItem());
    });
}
