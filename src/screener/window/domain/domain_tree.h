#pragma once

#include "platform/controls/nav_tree.h"
#include "screener/model/domain.h"

class TFIBXConnection;

// Kinds of groups, their groups and the companies in them, ticked as far as they are chosen.
class DomainTree : public NavTree
{
    Q_OBJECT

public:
    explicit DomainTree(QWidget* parent = nullptr);

    void open(TFIBXConnection& database, bool aggregate);
    void showTicks(const DomainSelection& selection);

    static const QString Companies; // the first kind, with all and all listed ones
    QStringList kinds() const;
    // The groups of a kind that have the text in their names, from one on; behind the last looked at goes on.
    QList<QTreeWidgetItem*> find(const QString& kind, const QString& text, int& from, bool all);
    void tick(QTreeWidgetItem* node); // as if it was clicked

signals:
    void ticked(const QList<DomainEntry>& items, bool on);

protected:
    bool opensOnClick(const QTreeWidgetItem* node) const override;

private:
    // What a click on a node means.
    enum class Part { Folder, Group, Single };
    Part partOf(const QTreeWidgetItem* node) const;
    void readChildren(QTreeWidgetItem* node);
    void readPeersetsAgain();

    TFIBXConnection* m_database = nullptr;
    bool m_aggregate = false;
    QList<DomainKind> m_kinds;
    DomainSelection m_selection;
};
